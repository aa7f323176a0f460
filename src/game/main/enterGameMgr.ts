import { MAnimationMgr } from '#engine/animation/animationMgr';
import { LoadMgr } from '#engine/loader/loadMgr';
import { Fq } from '#engine/tool/fq';
import type { LoadTarget } from '#engine/ui/base/uiRes';
import { TimerUtil } from '#engine/utils/timerUtil';
import { TimeTaskMgr } from '#engine/utils/timeTaskMgr';
import { BtnGroupUtil } from '#game/ways/btnGroupUtil';
import { loadTextFontParts } from '#platform/fonts';
import { EnumLoginType, GameConfig } from '../../gameConfig';
import { Mgr } from './mgr';

/** Atlases of the main screen. They load one at a time, the largest first, so that memory use rises slowly. */
const mainScreenAtlases = ['other/zhujiemian', 'other/liaotian', 'other/touxian', 'other/duihua'];
const iconAtlas = 'itemicon';
/**
 * Item icons and monsters' portraits, which load when the player can move. The first dialogue shows icons, and opens soon
 * after that.
 */
const laterAtlases = [iconAtlas, 'other/head'];
const AtlasPath = (name: string) => `res/ui/image/${name}`;
const minConnectIntervalMs = 3000;
/** The type that `DoChangeMap` takes after a login. */
const loginChangeType = -1;

/** From the chosen server to the first map, and back to the login screen. */
export const EnterGameMgr = {
  bEnterResLoadReady: false,
  bEnterConnectLoginReady: false,
  nFirstLoadMapId: 0,
  /** `ConnectServer` does nothing before this time. */
  nextConnectTime: 0,
  _preloadUIArr: [] as string[],
  _areLaterAtlasesLoaded: false,
  /** Number of the current preload: callbacks of one that a logout has ended are ignored. */
  _preload: 0,

  ConnectServer(): void {
    const now = TimerUtil.GetTimer();
    const { current } = GameConfig;
    if (now < EnterGameMgr.nextConnectTime || !current) return;
    EnterGameMgr.nextConnectTime = now + minConnectIntervalMs;
    Fq.Log(`[Login] connectServer ${current.SERVER_IP} ${current.SERVER_PORT}`);
    Mgr.msgMgr.Connect(
      current.SERVER_IP,
      current.SERVER_PORT,
      EnterGameMgr.OnSocketConnectSuccess,
      EnterGameMgr.OnSocketConnectError,
      EnterGameMgr.OnSocketClose,
    );
  },

  /** The server has opened the connection, for the first time or again. */
  OnSocketConnectSuccess(): void {
    const { LOGIN_TYPE, USER_NAME, PLATFORM, SERVER_ID } = GameConfig.current!;
    if (LOGIN_TYPE === EnumLoginType.Normal) Mgr.login.SendReqLoginForPlatformMessage();
    else if (LOGIN_TYPE === EnumLoginType.App) Mgr.login.SendReqLoginForAppMessage();
    else Mgr.login.SendReqLoginMessage(USER_NAME, PLATFORM, SERVER_ID);
  },

  OnSocketConnectError(): void {
    Fq.Log('[Login] onSocketConnectError : ');
  },

  OnSocketClose(): void {
    Fq.Log('[Login] OnSocketClose : ');
  },

  SetConnectLoginReady(mapId: number): void {
    EnterGameMgr.nFirstLoadMapId = mapId;
    EnterGameMgr.bEnterConnectLoginReady = true;
    if (EnterGameMgr.bEnterResLoadReady) {
      EnterGameMgr.CheckEnterScene();
      return;
    }
    Mgr.sceneMap.PreloadMap(mapId);
    EnterGameMgr.LoadDefaultAnimation();
  },

  CheckEnterScene(): void {
    if (EnterGameMgr.bEnterResLoadReady && EnterGameMgr.bEnterConnectLoginReady)
      Mgr.sceneMap.DoChangeMap(EnterGameMgr.nFirstLoadMapId, loginChangeType);
  },

  /** Fetches the files of the main screen and the item icons while the player is at the login screen. */
  PreloadMainScreen(): void {
    loadTextFontParts();
    const paths = [...mainScreenAtlases.map(AtlasPath), `res/ui/${iconAtlas}`];
    LoadMgr.PreloadFiles(paths.flatMap((path) => [`${path}.json`, `${path}.png`]));
    EnterGameMgr._PreloadAtlases(mainScreenAtlases);
  },

  _PreloadAtlases([name, ...others]: readonly string[]): void {
    if (!name) return;
    const next = () => EnterGameMgr._PreloadAtlases(others);
    const target: LoadTarget = { Callback: next, ErrCallback: next, waitsForServer: true, isPreload: true };
    if (name === iconAtlas) Mgr.uiMgr.LoadIconRes(name, target);
    else Mgr.uiMgr.LoadOtherRes(name, target);
  },

  /** Called when the player can move. */
  LoadLaterAtlases(): void {
    if (EnterGameMgr._areLaterAtlasesLoaded) return;
    EnterGameMgr._areLaterAtlasesLoaded = true;
    EnterGameMgr._PreloadAtlases(laterAtlases);
  },

  /** Loads what the main screen and the grey stand-in figures need. */
  LoadDefaultAnimation(): void {
    const preload = ++EnterGameMgr._preload;
    MAnimationMgr.PrepareDefualtAnimationRes();
    Mgr.login.AddProgress();
    EnterGameMgr._preloadUIArr = [...mainScreenAtlases];
    EnterGameMgr._LoadNextUI(preload);
  },

  _LoadNextUI(preloadId: number): void {
    const OnAtlasLoaded = (isLoaded: boolean) => {
      if (preloadId !== EnterGameMgr._preload) return;
      if (isLoaded) Mgr.login.AddProgress();
      EnterGameMgr._LoadNextUI(preloadId);
    };
    const name = EnterGameMgr._preloadUIArr.shift();
    if (name)
      Mgr.uiMgr.LoadOtherRes(name, {
        Callback: () => OnAtlasLoaded(true),
        ErrCallback: () => OnAtlasLoaded(false),
        waitsForServer: true,
      });
    else EnterGameMgr.SetResLoadReady();
  },

  SetResLoadReady(): void {
    EnterGameMgr.bEnterResLoadReady = true;
    EnterGameMgr.CheckEnterScene();
    Mgr.uiMgr.InitMainPanel();
  },

  Logout(): void {
    Mgr.msgMgr.CloseSocket(true);
    Mgr.msgMgr.CloseSocket(false);
    EnterGameMgr.LeaveWorld();
    Mgr.login.OnLogout();
  },

  /** Forgets the role, its map and all that the server has told about it. */
  LeaveWorld(): void {
    EnterGameMgr._preload++;
    Mgr.map.CancelMapTimers();
    LoadMgr.PausePreload(false);
    TimeTaskMgr.RemoveTaskByType(TimeTaskMgr.TYPE_SCENE);
    Mgr.sceneMap.ClearCurMap();
    Mgr.sceneObj.RemoveAllRoundObject();
    if (Mgr.mainPlayer) Mgr.sceneObj.DeleteObject(Mgr.mainPlayer.nGid);
    Mgr.sceneObj.oAllObjectHashList.Clear();
    Mgr.mainPlayer = null;
    Mgr.sceneAction.oCtrlObject = null;
    Mgr.player._StopAutoFight();
    Mgr.Reset();
    BtnGroupUtil.Init();
    EnterGameMgr.bEnterResLoadReady = false;
    EnterGameMgr.bEnterConnectLoginReady = false;
  },
};
