import { LoadMgr, LoadPriority_Preload } from '#engine/loader/loadMgr';
import { JXLAYOUT_C } from '#engine/ui/base/layoutComponent';
import { PanelLayer } from '#engine/ui/base/panelEnums';
import { UIRes } from '#engine/ui/base/uiRes';
import type { Widget } from '#engine/ui/base/widget';
import { TimerUtil } from '#engine/utils/timerUtil';
import { UIUtil } from '#engine/utils/uiUtil';
import { EnterGameMgr } from '#game/main/enterGameMgr';
import { Mgr } from '#game/main/mgr';
import { DengLuPanel } from '#game/ui/login';
import { ChannelUtil } from '#game/ways/channelUtil';
import { director } from '#platform/director';
import { events } from '#platform/events';
import { onKey } from '#platform/keyboard';
import type { Node } from '#platform/node';
import { storage, windowStorage } from '#platform/storage';
import { safeArea } from '#platform/winSize';
import { EnumLoginType, GameConfig, type ServerRecord } from '../../../gameConfig';
import { installedGame, LookForUpdate } from '../../../hotUpdatePanel';
import { AnimationUrl, firstCharacterId } from './choiceFigure';
import { StateDotUrl } from './serverListExt';

const loginPauseMs = 3000;
/** Pause between attempts to restart for a newer version while a message is open. */
const updateRetryMs = 1000;
/** Milliseconds between two frames while loading: drawing would slow down the loading. */
const loadingFrameMs = 100;
const slowLoadingFrameMs = 400;
const slowFramesAfterMs = 1500;
/** After so long with failed files, a text tells the player. */
const stuckAfterMs = 10_000;
/** After so long, the player can choose to start again. */
const askAfterMs = 45_000;
const restartQuestion = '文件还没有到齐，要返回登录重新开始吗？';
/** Each frame the bar moves by this share: of the way that it lags behind, or of the rest while no step is reported. */
const catchUpShare = 0.18;
const idleProgressShare = 0.004;

/** Lines of poems. Each loading screen shows the next one. */
const poemLines = [
  '桃李春风一杯酒，江湖夜雨十年灯',
  '小楼一夜听春雨，深巷明朝卖杏花',
  '莫听穿林打叶声，何妨吟啸且徐行',
  '十步杀一人，千里不留行',
  '竹杖芒鞋轻胜马，一蓑烟雨任平生',
];

/** Storage key of the last chosen server, one for each account of the publisher's channel. */
const ServerKey = () => `${GameConfig.u8login?.sdkUserID ?? ''}sever`;

/** The account of the last login. */
const SavedName = () => windowStorage.getItem('username') ?? storage.getItem('username');

/** Returns the saved server, otherwise the newest, otherwise the first. */
export function DefaultServer(list: readonly ServerRecord[], savedId: string | null): ServerRecord {
  const savedServer = list.find(({ SERVER_ID }) => String(SERVER_ID) === savedId);
  if (savedServer) return savedServer;
  let newestServer: ServerRecord | undefined;
  for (const server of list)
    if (server.OPEN_TIME && server.OPEN_TIME >= (newestServer?.OPEN_TIME ?? 0)) newestServer = server;
  return newestServer ?? list[0];
}

/** The login screen with server, account and password. It is also the loading screen with its progress bar. */
export class DengLuPanelExt extends DengLuPanel {
  override showLayerType: number = PanelLayer.TOP;
  loginTime = 0;
  currentProgress = 0;
  totalProgress = 1;
  virtualProgress = 0;
  progressTimeId = 0;
  /** When the progress bar appeared, and how many files had failed to load until then. */
  private _loadingStart = { time: 0, failures: 0 };
  private _poemIndex = 0;
  private _isStuck = false;
  private _isRestartOffered = false;
  private _loginParts: Widget[] = [];
  private _hiddenNodes: Node[] = [];
  private _windowEdgeParts: [part: Widget, isAcross: boolean][] = [];

  override Init(): void {
    super.Init();
    this.layoutCom.layoutType = JXLAYOUT_C;
    this.z = 999;
    // Each loading screen needs these pictures at once.
    for (const atlas of this.GetResList()) UIRes.LoadOtherRes(atlas);
    const { img2, imgPas, imgUser, labBanBen, labEngine, btn1, imgJiaZai1 } = this;
    this._loginParts = [this.imgLogo, img2, imgPas, imgUser, labBanBen, labEngine, btn1, this.labLunTai];
    this._windowEdgeParts = [
      [labBanBen, true],
      [labEngine, true],
      [imgJiaZai1, false],
    ];
    imgJiaZai1.visible = false;
    const name = SavedName();
    if (name) this.editName.SetText(name);
    // A new player will soon create a role: its first animation is loaded now.
    else LoadMgr.LoadAnimation(`${AnimationUrl(firstCharacterId)}/enter/enter`, this, LoadPriority_Preload);
    for (const label of [this.labSpeed1, this.labNum1, labBanBen, labEngine]) label.EnableOutline();
    btn1.OnClick(() => this._LogIn());
    this._AddKeyHandlers();
    for (const field of [this.editName, this.editPassward]) field.setPlaceHolder('');
    this.editName.JoinLoginForm('username');
    this.editPassward.JoinLoginForm('current-password');
    img2.OnClick(() =>
      Mgr.uiMgr.ShowPanelByType('ChooseServerPanelExt', PanelLayer.TOP).UpdateSever(GameConfig.serverList),
    );
    this.labLunTai.OnClick(() => director.openUrl(GameConfig.WEB_SITE));
    events.on('resize', () => this.InitPosition(), this);
    events.on('foreground', () => this._UpdateGame(), this);
  }

  /** Enter and Tab lead from the name to the password. Enter in the password, or outside both fields, logs in. */
  private _AddKeyHandlers(): void {
    const { editName, editPassward } = this;
    editName.SetEnterKey('next');
    editPassward.SetEnterKey('go');
    const OpenNameField = () => editName.Open();
    const OpenPasswordField = () => editPassward.Open();
    editName.setDelegate({ editBoxReturned: OpenPasswordField, editBoxTabbed: OpenPasswordField });
    editPassward.setDelegate({ editBoxReturned: () => this._LogIn(), editBoxTabbed: OpenNameField });
    onKey(this, {
      down: (key) => {
        if (!this.btn1.isVisibleInScene || Mgr.uiMgr.IsPanelShowByName('AlertExt')) return;
        if (key === 'Enter') this._LogIn();
        else if (key === 'Tab') OpenNameField();
      },
    });
  }

  private _LogIn(): void {
    const now = TimerUtil.GetTimer();
    const { current } = GameConfig;
    if (!current) return;
    if (now < this.loginTime) {
      Mgr.tips.ShowNotice('请稍候再试');
      return;
    }
    const typedName = this.editName.GetText();
    // Phones' keyboards add a space behind a suggested word. An account that already has one keeps it.
    const name = typedName === SavedName() ? typedName : typedName.trim();
    if (this.imgUser.visible && !name) {
      Mgr.tips.ShowMessage('请输入账号', () => this.editName.Open());
      return;
    }
    this.loginTime = now + loginPauseMs;
    current.USER_NAME = name;
    current.PASSWORD = this.editPassward.GetText();
    for (const store of [windowStorage, storage]) store.setItem('username', current.USER_NAME);
    storage.setItem(ServerKey(), String(current.SERVER_ID));
    EnterGameMgr.ConnectServer();
  }

  override OnShow(): void {
    super.OnShow();
    this.labVerse.SetString(poemLines[this._poemIndex++ % poemLines.length]);
    Mgr.login.MoveBackgroundInto(this);
    this.InitPosition();
    UIUtil.ConnectLabelText(this.labBanBen, [installedGame.version]);
    this.labEngine.SetString(GameConfig.engineVersion);
    // While a map loads, the player's server stays the current one: another window may have saved another.
    if (!Mgr.msgMgr.IsLoggedIn()) this.ShowDeluUI();
    // The start itself has looked for an update before the first login.
    if (this.loginTime) this._UpdateGame();
  }

  override OnHide(): void {
    super.OnHide();
    this._StopProgress();
  }

  /** The layout may be larger than the window: these widgets keep their distance from the window's edges. */
  InitPosition(): void {
    for (const [part, isAcross] of this._windowEdgeParts)
      part.setPosition(isAcross ? part.initX - this.x + safeArea.left : part.initX, part.initY - this.y);
  }

  /** Restarts the game if there is a newer version, unless the player is logging in already. */
  private _UpdateGame(): void {
    const IsIdle = () => this.btn1.isVisibleInScene && Mgr.msgMgr.state === 'away';
    const RestartIfIdle = () => {
      if (!IsIdle()) return;
      // The message may say why the player was logged out.
      if (Mgr.uiMgr.IsPanelShowByName('AlertExt')) TimerUtil.SetTimeout(this, RestartIfIdle, updateRetryMs);
      else director.restart();
    };
    if (IsIdle()) LookForUpdate(RestartIfIdle);
  }

  /** Shows the login screen. */
  ShowDeluUI(): void {
    this._StopProgress();
    this.imgJiaZai1.visible = false;
    const { serverList } = GameConfig;
    for (const part of this._loginParts) part.visible = serverList.length > 0;
    // Without servers the publisher's channel shows its own login, and only the logo names the game.
    this.imgLogo.visible = true;
    this.labLunTai.visible = !!GameConfig.WEB_SITE;
    // A new list changes nothing about a login that is still unanswered.
    if (serverList.length && Mgr.msgMgr.state === 'away')
      this.OnCurrentServerChanged(DefaultServer(serverList, storage.getItem(ServerKey())));
  }

  /** Chooses another server, and ends a login that is still unanswered. */
  ChangeSever(_button: unknown, server: ServerRecord): void {
    Mgr.msgMgr.CloseSocket(false);
    this.OnCurrentServerChanged(server);
  }

  OnCurrentServerChanged(server: ServerRecord): void {
    this.labName.SetString(server.NAME);
    this.imgPoint.SetImage(StateDotUrl(server));
    GameConfig.current = server;
    ChannelUtil.OnGame_ServerSelected();
    this.imgUser.visible = this.imgPas.visible = server.LOGIN_TYPE !== EnumLoginType.App;
  }

  ShowProgress(total: number): void {
    for (const part of this._loginParts) part.visible = false;
    // Notices that are still on screen disappear.
    Mgr.tips.ClearRisingNotices();
    this.imgJiaZai1.visible = true;
    this.currentProgress = 0;
    this.totalProgress = total;
    this.virtualProgress = 0;
    this._loadingStart = { time: TimerUtil.GetTimer(), failures: LoadMgr.failureCount };
    this._StopProgress();
    director.minFrameMs = loadingFrameMs;
    this._HideCoveredNodes();
    this.progressTimeId = TimerUtil.TimeUpdate(this.ProgressUpdate, this);
    this._ShowPercent();
  }

  SetProgress(value?: number): void {
    this.currentProgress += value || 1;
  }

  ProgressUpdate(): void {
    const { virtualProgress: shownSteps, currentProgress: doneSteps, totalProgress: allSteps } = this;
    this.virtualProgress +=
      shownSteps < doneSteps ? catchUpShare : Math.max(allSteps - shownSteps, 0) * idleProgressShare;
    this._ShowPercent();
  }

  private _ShowPercent(): void {
    const percent = Math.min((this.virtualProgress * 100) / this.totalProgress, 100);
    this.prog1.setPercent(percent);
    UIUtil.ConnectLabelText(this.labNum1, [percent.toFixed(2)]);
    const { time, failures } = this._loadingStart;
    const waitedMs = TimerUtil.GetTimer() - time;
    if (waitedMs > slowFramesAfterMs && director.minFrameMs) director.minFrameMs = slowLoadingFrameMs;
    const isStuck = LoadMgr.failureCount > failures && waitedMs > stuckAfterMs;
    if (isStuck && waitedMs > askAfterMs && !this._isRestartOffered) {
      this._isRestartOffered = true;
      Mgr.tips.AskPlayer(restartQuestion, () => director.restart());
    }
    if (isStuck === this._isStuck) return;
    this._isStuck = isStuck;
    this.labNum1.visible = !isStuck;
    this.labSpeed1.SetString(isStuck ? '文件没有到齐，正在重试' : '正在进入江湖');
  }

  /** Stops drawing what the loading screen covers: that makes loading faster. */
  private _HideCoveredNodes(): void {
    for (let node: Node = this; node.parent; node = node.parent)
      for (const nodeBelow of node.parent.children.slice(0, node.parent.children.indexOf(node)))
        if (nodeBelow.isDrawn) {
          nodeBelow.isDrawn = false;
          this._hiddenNodes.push(nodeBelow);
        }
  }

  private _StopProgress(): void {
    director.minFrameMs = 0;
    for (const node of this._hiddenNodes.splice(0)) node.isDrawn = true;
    if (this.progressTimeId) TimerUtil.ClearTimeUpdate(this.progressTimeId);
    this.progressTimeId = 0;
    // Loading has succeeded in the end.
    if (this._isRestartOffered) Mgr.tips.WithdrawDialog(restartQuestion);
    this._isRestartOffered = false;
  }
}
