/*
 * Brings the installed files up to date before the program is loaded, and shows the status and
 * progress of both. On entering the scene the panel may ask a gateway for addresses, then creates
 * an `AssetsManager` that compares the local list of files with the server's. Its events go to
 * `CheckCallback` until an update starts and to `UpdateCallback` from then on. A finished update
 * restarts the client; the other ways out lead to `UpdateFinish`, which calls back so that the
 * scene can load the program and report to `LoadProgress`. `LookForUpdate` makes the same check
 * for a game that is already running, without downloading anything.
 */
import { call, curves, delay, ease, forever, rotateTo, sequence } from '#platform/action';
import { post } from '#platform/callbackQueue';
import { director } from '#platform/director';
import { events } from '#platform/events';
import { files, isInside } from '#platform/files';
import { httpGet } from '#platform/http';
import { crashReporter, log, logError } from '#platform/log';
import { NineSlice } from '#platform/nineSlice';
import { Node } from '#platform/node';
import { Sprite } from '#platform/sprite';
import { storage } from '#platform/storage';
import { Text } from '#platform/text';
import { webPage } from '#platform/webPage';
import { AssetsManager, tempFolder, type UpdateEvent } from './assetsManager';
import type { BootPictures } from './bootPictures';
import { GameConfig } from './gameConfig';

/** Dark letters with a light outline, readable on any background. */
const textStyle = { font: 'res/font/dfpyuanw7.ttf', color: 0x2b2622, outline: { color: 0xf3ead7, width: 2 } };
/**
 * The frame of the bar. The fill is 12 pixels shorter, which leaves a margin of 6 at each end.
 */
const barWidthPx = 858;
const fillWidthPx = 846;
/** The bar moves by this share of the remaining distance per second. */
const barSharePerSecond = 5;
/**
 * Failed rounds, including the first, before the player is asked to touch the screen.
 */
const maxFailures = 5;
const channel = 'Sorv';

const healthNotice =
  '抵制不良游戏，拒绝盗版游戏。注意自我保护，谨防上当受骗。适度游戏宜脑，沉迷游戏伤身。合理安排时间，享受健康生活。';

/** The installed version, which the login screen shows. */
export const installedGame = { version: '2017.08.01.070707' };

/**
 * Folder and file names are appended to addresses directly, so the slash has to be there.
 */
const AddFinalSlash = (url: string) => (url.endsWith('/') ? url : `${url}/`);

/**
 * Returns the folder of the updated files; null if the setting is empty or unsafe, since deleting it would delete
 * everything.
 */
function StorageFolder(): string | null {
  // `update/` becomes `update`, while `/` becomes empty and is refused below like an empty
  // setting.
  const folder = GameConfig.storagePath.replace(/\/+$/, '');
  if (isInside(folder)) return folder;
  logError(`"${GameConfig.storagePath}" cannot be the folder for updates.`);
  return null;
}

/**
 * Does nothing but log if the setting is refused.
 */
function DeleteUpdates(): void {
  const folder = StorageFolder();
  if (folder) files.removeFolder(folder);
}

/**
 * After these events nothing is known about the server's version. Such a check neither proves the
 * running version nor stops the start.
 */
const IsListMissing = ({ kind }: UpdateEvent) => kind === 'manifestDownloadFailed' || kind === 'manifestParseFailed';

/** Checks the content server's list of files. Only a higher version than the local one counts as an update. */
const CreateAssetsManager = (folder: string, onEvent: (event: UpdateEvent) => void): AssetsManager =>
  new AssetsManager(
    folder,
    { url: GameConfig.CDN_URL, key: GameConfig.updateKey, hostVersion: GameConfig.hostVersion },
    (event) => {
      // The host removes an update that has never read a signed list, since no other could replace it.
      if (!IsListMissing(event)) storage.setItem('ProvenVersion', installedGame.version);
      // Passed on last, because handling the event can restart the client, and the version should
      // be recorded before that.
      onEvent(event);
    },
    HotUpdatePanel.prototype.CompareVersion,
  );

/** Calls back if a restart would bring a newer version than the running one. */
export function LookForUpdate(onFound: () => void): void {
  if (webPage) {
    void webPage.isOutdated().then((isOutdated) => isOutdated && post(onFound));
    return;
  }
  // Developers pick their server with a button instead, and a client that can't write files has
  // nothing to update.
  if (!GameConfig.isNative || GameConfig.type === 0) return;
  const folder = StorageFolder();
  if (!folder) return;
  // Other results, such as a host that is too old, are dropped silently. As `update` isn't called,
  // nothing is downloaded while the game runs.
  const manager = CreateAssetsManager(folder, ({ kind }) => kind === 'newVersion' && onFound());
  // Set by hand instead of loaded, so that the comparison is with the version that is running. The
  // list of files can stay empty, since only versions matter for the check.
  manager.localManifest = { version: installedGame.version, files: {} };
  manager.checkUpdate();
}

/** The first panel: updates the installed files, then shows the progress of loading the program. */
export class HotUpdatePanel extends Node {
  /** Timeout in seconds. */
  static gatewayTimeoutSeconds = 5;

  layerContainer = new Node();
  blackBg = new Node();
  _loadingBg: NineSlice;
  _loadingBar: Sprite;
  _loadingText = new Text('', { ...textStyle, size: 30 });
  /**
   * Failed rounds since the update began or since the player was last asked.
   */
  _failCount = 0;
  /**
   * Null before the first check and after `UpdateFinish`. Callbacks that may run later therefore
   * use `?.`.
   */
  _am: AssetsManager | null = null;
  /**
   * Time of the last speed measurement; 0 means that none has begun.
   */
  lastSecond = 0;
  lastLoadSize = 0;
  lastSpeed = 0;
  /** The boat at the end of the bar, which moves smoothly. */
  private readonly _boat: Sprite;
  /**
   * Where the bar should be, from 0 to 1. `_shownShare` follows it frame by frame.
   */
  private _targetShare = 0;
  private _shownShare = 0;
  private readonly _notice = new Text(healthNotice, { ...textStyle, size: 18 });
  private readonly _buttons = new Node();
  /**
   * Decides which callback gets the manager's events. It is never set back, as an update ends in a
   * restart.
   */
  private _isUpdating = false;

  constructor(
    pictures: BootPictures,
    private readonly _onFinished: () => void,
  ) {
    super();
    this._loadingBg = new NineSlice(pictures.frame('jindutiao.png'), { left: 32, right: 33, top: 0, bottom: 0 });
    this._loadingBar = new Sprite(pictures.frame('jindutiao1.png'));
    this._boat = new Sprite(pictures.frame('loadpart/boat.png'));
  }

  override onEnter(): void {
    super.onEnter();
    this.InitUpdatePanel();
    log('Start Update.');
    // Without files to write there is nothing to update, so loading begins at once. Developers
    // first choose what to do, and only the other clients check by themselves.
    if (!GameConfig.isNative) {
      this._ShowStatus('加载游戏中，请耐心等候');
      this.UpdateFinish();
    } else if (GameConfig.type === 0) this._ShowDeveloperButtons();
    else this.InitGateWayAndCDNConfig();
  }

  InitUpdatePanel(): void {
    const { layerContainer, blackBg, _loadingBg, _loadingBar, _loadingText, _boat } = this;
    this.addChild(layerContainer);
    layerContainer.addChild(blackBg);
    layerContainer.addChild(this._notice);
    layerContainer.addChild(this._buttons);
    _loadingBg.setContentSize(barWidthPx, 26);
    // Hidden until there is progress to show, see `_ShowBar`.
    _loadingBg.visible = false;
    // Anchored at its left end, so that the fill keeps its place there at any share.
    _loadingBar.setAnchor(0, 0.5);
    _loadingBar.setPosition((barWidthPx - fillWidthPx) / 2, 13);
    _loadingBg.addChild(_loadingBar);
    _loadingBg.addChild(_boat);
    blackBg.addChild(_loadingBg);
    _loadingText.setPosition(0, 45);
    blackBg.addChild(_loadingText);
    const CreateTilt = (angle: number) => ease(rotateTo(1.7, angle), curves.sineInOut);
    _boat.runAction(forever(sequence(CreateTilt(2.5), CreateTilt(-2.5))));
    this._PlaceAtBottom();
    events.on('resize', () => this._PlaceAtBottom(), this);
  }

  private _PlaceAtBottom(): void {
    const middle = director.winWidth / 2;
    this.blackBg.setPosition(middle, 46);
    this._notice.setPosition(middle, 16);
    this._buttons.setPosition(middle, director.winHeight / 2);
  }

  private _ShowStatus(text: string): void {
    this._loadingText.text = text;
  }

  /** Sets the progress in percent. */
  private _SetProgress(percent: number): void {
    // The limit matters while loading the program: the scene counts in slices of 50 units, so with
    // 120 units the last slice reports 150 / 120, or 125 percent.
    this._targetShare = Math.min(100, Math.max(0, percent)) / 100;
  }

  private _ShowBar(): void {
    // `LoadProgress` calls this for each slice. Without the early return the bar would jump back
    // to 0 each time.
    if (this._loadingBg.visible) return;
    this._loadingBg.visible = true;
    this._loadingText.setPosition(0, 60);
    this._DrawBar(0);
    this.scheduleUpdate();
  }

  override update(dt: number): void {
    const ahead = this._targetShare - this._shownShare;
    // At 0.05 seconds per frame a quarter of the distance is covered: from 0 towards 1 the bar
    // shows 0.25, then 0.4375. The limit of 1 prevents overshooting in frames longer than 0.2
    // seconds. Distances below 0.0003, about a quarter of a pixel, are ignored.
    if (Math.abs(ahead) > 0.0003) this._DrawBar(this._shownShare + ahead * Math.min(1, dt * barSharePerSecond));
  }

  private _DrawBar(share: number): void {
    this._shownShare = share;
    this._loadingBar.showShare(share);
    // Keeps the boat at the end of the fill: at half, 6 + 423 = 429, the middle of the frame.
    this._boat.setPosition(this._loadingBar.x + share * fillWidthPx, 13);
  }

  /**
   * Asks the publisher's gateway for the content's addresses if the app has the channel software `u8`. If the gateway
   * doesn't answer, the configured addresses stay.
   */
  InitGateWayAndCDNConfig(): void {
    // Whatever happens with the gateway, each path goes on to `InitAssetManager`, so a failure
    // there can't stop the start.
    if (!('u8' in globalThis) || !GameConfig.GATEWAY_URL) {
      this.InitAssetManager();
      return;
    }
    this._ShowStatus('获取平台参数中，请耐心等候');
    httpGet(
      `${GameConfig.GATEWAY_URL}getAllPlatform?pf=${channel}`,
      { timeout: HotUpdatePanel.gatewayTimeoutSeconds },
      (status, text) => {
        // Has to come before `InitAssetManager`, which hands `CDN_URL` to the new manager.
        if (status === 200) this._ReadGateway(text);
        else logError(`getAllPlatform: ${status}`);
        this.InitAssetManager();
      },
      (reason) => {
        logError(`getAllPlatform: ${reason}`);
        this.InitAssetManager();
      },
    );
  }

  private _ReadGateway(text: string): void {
    try {
      const { state, data, version } = JSON.parse(text);
      // The state is accepted as a number or a string. Without an address the answer is ignored.
      if (String(state) !== '0' || !data?.cdn) return;
      const base = AddFinalSlash(data.cdn);
      const FolderUrl = (name?: string) => (name ? `${base}${name}/` : base);
      const [cdn, web] = [FolderUrl(version?.dataresver), FolderUrl(version?.stresver)];
      log(`CDN_URL ${GameConfig.CDN_URL} --> ${cdn}, WEB_CDN_URL ${GameConfig.WEB_CDN_URL} --> ${web}`);
      // Both addresses are complete before the first is assigned, so an answer that fails halfway
      // changes neither.
      GameConfig.CDN_URL = cdn;
      GameConfig.WEB_CDN_URL = web;
    } catch (error) {
      const { message, stack } = error as Error;
      logError(`getAllPlatform: ${message}`);
      crashReporter()?.('getAllPlatform ---> ', `getAllPlatform ---> ${message}\n${stack ?? ''}\n${text}`);
    }
  }

  InitAssetManager(): void {
    this._ShowStatus('正在检测版本信息，请耐心等候');
    // Without a valid folder the update step is skipped before any manager exists, so nothing is
    // written.
    const folder = StorageFolder();
    if (!folder) {
      this._StartInstalledGame();
      return;
    }
    // `ChangeCdn` can lead here again, and only one manager may report to the panel.
    this._ReleaseAssetsManager();
    // The flag is read at each event, so one listener serves both the check and the update that
    // follows it.
    this._am = CreateAssetsManager(folder, (event) =>
      this._isUpdating ? this.UpdateCallback(event) : this.CheckCallback(event),
    );
    this.CheckUpdate();
  }

  CheckUpdate(): void {
    // The local list comes first: its version is what the server's is compared with, and also what
    // the login screen shows. If it can't be read, the installed game starts without a check.
    this._am!.loadLocalManifest((manifest) => {
      if (manifest) {
        installedGame.version = manifest.version;
        this._am?.checkUpdate();
        return;
      }
      log('Fail to load local manifest, step skipped.');
      this._StartInstalledGame();
    });
  }

  CheckCallback(event: UpdateEvent): void {
    if (event.kind === 'newVersion') this.StartUpdate();
    else if (event.kind === 'upToDate') this._StartInstalledGame();
    else if (event.kind === 'hostTooOld') {
      // An update can replace the page, but not the host.
      const place = GameConfig.WEB_SITE && `：${GameConfig.WEB_SITE}`;
      // Touching the screen goes on with the installed game; the newer release is not downloaded.
      this._WaitForTouch(`新版本需要重新下载客户端${place}（点击屏幕继续）`, () => this.UpdateFinish());
    } else if (IsListMissing(event)) {
      // This status stays visible while the installed game starts, which is why
      // `_StartInstalledGame` isn't used here.
      this._ShowStatus('下载更新列表失败');
      this.UpdateFinish();
    }
  }

  private _StartInstalledGame(): void {
    this._ShowStatus('加载游戏中，请耐心等候');
    this.UpdateFinish();
  }

  StartUpdate(): void {
    // Set before `update`, whose events belong to `UpdateCallback`.
    this._isUpdating = true;
    this._ShowBar();
    this._ShowStatus('资源文件下载中，请保持游戏处于打开状态');
    this._SetProgress(0);
    this._am!.update();
  }

  /**
   * A single file's error is only logged. The next attempt begins with `failed`, which covers all
   * files still missing.
   */
  UpdateCallback(event: UpdateEvent): void {
    if (event.kind === 'progress') {
      // For example, 512 of 2048 bytes are 25 percent. A total of 0 counts as no progress, since
      // dividing by it gives no usable number.
      this._SetProgress(event.total > 0 ? (event.received / event.total) * 100 : 0);
      this.GetDownloadSpeed(event.received);
      if (event.message) log(`Updated file: ${event.message}`);
    } else if (event.kind === 'finished') {
      // The next start looks for files in this folder first.
      storage.setItem('HotUpdateStoragePath', GameConfig.storagePath);
      // Restarts only when the path has been written. Otherwise the next start might not know the
      // folder and would run the old files.
      storage.flush(() => director.restart());
    } else if (event.kind === 'assetError') logError(`Asset update error: ${event.asset}, ${event.message}`);
    else if (event.kind === 'failed') this._RetryOrAsk();
  }

  private _RetryOrAsk(): void {
    // Asks the same manager for the failed files only, so files that are complete aren't fetched
    // again.
    const DownloadAgain = () => {
      this._ShowStatus('正在重新下载失败文件');
      this._am?.downloadFailedAssets();
    };
    // Failures 1 to 4 are retried after 1 to 4 seconds; the fifth asks the player.
    if (++this._failCount < maxFailures) {
      this._ShowStatus('正在重新下载失败文件');
      // An unreachable server refuses at once, so each retry waits a second longer than the last.
      this.runAction(sequence(delay(this._failCount), call(DownloadAgain)));
      return;
    }
    log('Reach maximum fail count, exit update process');
    // Gives the player's retry a full set of attempts again.
    this._failCount = 0;
    this.ShowFailure('更新失败，请尝试切换网络再试', DownloadAgain);
  }

  /**
   * The end of the update step on each path without a restart. The manager is released first, so
   * that it sends no events while the program loads.
   */
  UpdateFinish(): void {
    this._ReleaseAssetsManager();
    this._SetProgress(100);
    log('Load jsList..');
    // Delayed, so that the status is drawn before loading blocks the page.
    this.runAction(sequence(delay(0.05), call(this._onFinished)));
  }

  private _ReleaseAssetsManager(): void {
    this._am?.release();
    this._am = null;
  }

  LoadProgress(percent: number): void {
    this._ShowBar();
    this._SetProgress(percent);
  }

  /** Shows an error, and tries again when the player touches the screen. */
  ShowFailure(text: string, retry: () => void): void {
    // Also used by the scene when the program can't be loaded, with a restart as the retry.
    this._WaitForTouch(`${text}（点击屏幕重试）`, retry);
  }

  private _WaitForTouch(text: string, onTouch: () => void): void {
    this._ShowStatus(text);
    const remove = this.onTouch({
      swallow: true,
      // Accepts a touch anywhere on the screen, unlike the developers' buttons.
      began: () => true,
      ended: () => {
        // Removed before `onTouch` runs, so one touch acts once, and a retry that fails again can
        // wait for a new one.
        remove();
        this._ShowStatus('加载游戏中，请耐心等候');
        onTouch();
      },
    });
  }

  Dispose(): void {
    this.unscheduleUpdate();
    this.layerContainer.removeFromParent();
  }

  /** Returns 1, -1 or 0. Only as many parts are compared as the first version has. */
  CompareVersion(first: string, second: string): number {
    // Uses nothing of the panel, so the manager can call it as a plain function.
    log(`${first} --------- vs --------- ${second}`);
    const others = second.split('.');
    for (const [i, part] of first.split('.').entries()) {
      const ownNumber = Number.parseInt(part, 10);
      // Decimal, so 070707 is read as 70707. A missing or unreadable part gives NaN, for which
      // both comparisons are false, so it counts as equal: 1.2.1 against 1.2 gives 0.
      const other = Number.parseInt(others[i], 10);
      if (ownNumber > other) return 1;
      if (ownNumber < other) return -1;
    }
    return 0;
  }

  /** Returns bytes per second, measured once per second. */
  GetDownloadSpeed(bytes: number): number {
    const now = performance.now();
    // The first call only starts the clock, so the speed is 0 until more than a second has passed.
    if (this.lastSecond === 0) this.lastSecond = now;
    else if (now - this.lastSecond > 1000) {
      // For example, 600,000 more bytes in 1,200 milliseconds are 500,000 per second. Between
      // measurements the last value is returned.
      this.lastSpeed = ((bytes - this.lastLoadSize) / (now - this.lastSecond)) * 1000;
      this.lastSecond = now;
      this.lastLoadSize = bytes;
    }
    return this.lastSpeed;
  }

  private _ShowDeveloperButtons(): void {
    this._AddButton('本机内容服', 0, () => this.ChangeCdn(GameConfig.CDN_URL));
    this._AddButton('清理缓存', 1, () => {
      // Afterwards the client has only its installed files, and without a remembered address the
      // next choice is compared with the configured one.
      DeleteUpdates();
      files.removeFolder(tempFolder);
      storage.removeItem('LastCdnUrl');
    });
  }

  private _AddButton(title: string, index: number, onPress: () => void): void {
    const button = new Text(title, { ...textStyle, size: 36 });
    button.setPosition(0, 80 - index * 60);
    button.onTouch({
      swallow: true,
      // Touches outside the text are left to others.
      began: (touch) => button.containsWorldPoint(touch.x, touch.y),
      ended: onPress,
    });
    this._buttons.addChild(button);
  }

  /** Updates from another server are deleted. */
  ChangeCdn(url: string): void {
    this._buttons.visible = false;
    // If no address was stored yet, the configured one counts as the last. Deleting comes before
    // the check, so that the new server is compared with the installed files.
    if ((storage.getItem('LastCdnUrl') ?? GameConfig.CDN_URL) !== url) DeleteUpdates();
    storage.setItem('LastCdnUrl', url);
    GameConfig.CDN_URL = url;
    GameConfig.WEB_CDN_URL = url;
    this.InitAssetManager();
  }
}
