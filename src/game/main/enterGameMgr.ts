import { MAnimationMgr } from '#engine/animation/animationMgr';
import { LoadMgr } from '#engine/loader/loadMgr';
import { Fq } from '#engine/tool/fq';
import { TimerUtil } from '#engine/utils/timerUtil';
import { TimeTaskMgr } from '#engine/utils/timeTaskMgr';
import { BtnGroupUtil } from '#game/ways/btnGroupUtil';
import { EnumLoginType, GameConfig } from '../../gameConfig';
import { Mgr } from './mgr';

/** One at a time, the largest first, so that memory rises gently. */
const atlases = ['other/zhujiemian', 'other/head', 'other/zhujue', 'other/liaotian', 'other/touxian', 'other/duihua'];
const connectPause = 3000;
/** The game is entered on the first map as it is; others follow on the server's word. */
const firstMap = -1;

/** From the chosen server to the first map, and back to the login screen. */
export const EnterGameMgr = {
  bEnterResLoadReady: false,
  bEnterConnectLoginReady: false,
  nFirstLoadMapId: 0,
  /** Until then a further press connects nothing. */
  loginTime: 0,
  _preloadUIArr: [] as string[],
  /** Tells a preload that a logout has ended from the one that counts. */
  _preload: 0,

  ConnectServer(): void {
    const now = TimerUtil.GetTimer();
    const { current } = GameConfig;
    if (now < EnterGameMgr.loginTime || !current) return;
    EnterGameMgr.loginTime = now + connectPause;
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
    Mgr.sceneMap.Foresee(mapId);
    EnterGameMgr.LoadDefaultAnimation();
  },

  CheckEnterScene(): void {
    if (EnterGameMgr.bEnterResLoadReady && EnterGameMgr.bEnterConnectLoginReady)
      Mgr.sceneMap.DoChangeMap(EnterGameMgr.nFirstLoadMapId, firstMap);
  },

  /** While the player gives his name, what comes next can come already, one after the other. */
  Foresee(): void {
    const paths = [...atlases.map((name) => `image/${name}`), 'itemicon'];
    LoadMgr.Foresee(paths.flatMap((path) => [`res/ui/${path}.json`, `res/ui/${path}.png`]));
    const Next = ([name, ...others]: readonly string[]) => {
      const next = () => name && Next(others);
      const target = { Callback: next, ErrCallback: next, isPatient: true, isForLater: true };
      if (name) Mgr.uiMgr.LoadOtherRes(name, target);
      else Mgr.uiMgr.LoadIconRes('itemicon', target);
    };
    Next(atlases);
  },

  /** What the main screen and everybody's stand-in figure need. */
  LoadDefaultAnimation(): void {
    const preload = ++EnterGameMgr._preload;
    MAnimationMgr.PrepareDefualtAnimationRes();
    Mgr.login.AddProgress();
    EnterGameMgr._preloadUIArr = [...atlases];
    EnterGameMgr._LoadNextUI(preload);
  },

  _LoadNextUI(preload: number): void {
    const Next = (isLoaded: boolean) => {
      if (preload !== EnterGameMgr._preload) return;
      if (isLoaded) Mgr.login.AddProgress();
      EnterGameMgr._LoadNextUI(preload);
    };
    const name = EnterGameMgr._preloadUIArr.shift();
    if (name)
      Mgr.uiMgr.LoadOtherRes(name, { Callback: () => Next(true), ErrCallback: () => Next(false), isPatient: true });
    else EnterGameMgr._PreLoadIcon(preload);
  },

  _PreLoadIcon(preload: number): void {
    const Done = () => {
      if (preload !== EnterGameMgr._preload) return;
      Mgr.login.AddProgress();
      EnterGameMgr.SetResLoadReady();
    };
    Mgr.uiMgr.LoadIconRes('itemicon', { Callback: Done, ErrCallback: Done, isPatient: true });
  },

  SetResLoadReady(): void {
    EnterGameMgr.bEnterResLoadReady = true;
    EnterGameMgr.CheckEnterScene();
    Mgr.uiMgr.InitMainPanel();
  },

  Logout(): void {
    Mgr.msgMgr.CloseSocket(true);
    Mgr.msgMgr.CloseSocket(false);
    EnterGameMgr._preload++;
    Mgr.map.CancelMapTimers();
    LoadMgr.Hurry(false);
    TimeTaskMgr.RemoveTaskByType(TimeTaskMgr.TYPE_SCENE);
    Mgr.sceneMap.ClearCurMap();
    Mgr.sceneObj.RemoveAllRoundObject();
    if (Mgr.mainPlayer) Mgr.sceneObj.DeleteObject(Mgr.mainPlayer.nGid);
    Mgr.sceneObj.oAllObjectHashList.Clear();
    Mgr.mainPlayer = null;
    Mgr.sceneAction.oCtrlObject = null;
    Mgr.Reset();
    BtnGroupUtil.Init();
    EnterGameMgr.bEnterResLoadReady = false;
    EnterGameMgr.bEnterConnectLoginReady = false;
    Mgr.player._StopAutoFight();
    Mgr.login.OnLogout();
  },
};
