import { EnumActionName, EnumActionType } from '#engine/animation/animationDefine';
import { ToolMap } from '#engine/common/toolMap';
import { LoadMgr, LoadPriority_Common } from '#engine/loader/loadMgr';
import { TimerUtil } from '#engine/utils/timerUtil';
import { Mgr } from '#game/main/mgr';
import { ConnectMgr } from '#game/net/connectMgr';
import { ease, moveBy, rateOut } from '#platform/action';
import type { Point } from '#platform/point';
import { winSize } from '#platform/winSize';
import { AutoPathParam } from './control/autoPathParam';
import type { SceneMainPlayer } from './obj/sceneMainPlayer';
import { Safely, Tell } from './tell';

/** Milliseconds that the map is seen before the player comes, and that he takes to fall. */
const pause = 500;
const fall = 1500;
/** The loading picture stays until the map can be seen; looked at so often, and not longer than that. */
const glance = 100;
const longestWait = 90_000;
/** Nor than that, when something has come damaged or not at all: the rest follows while he plays. */
const longestForMissing = 20_000;
const cellSize = 50;
const bossMaps = [1002, 1003];

/** Kinds of dungeons. */
const Zone = { EXPERIENCE: 3, LAST_SINGLE: 5, CROSS_TEAM: 6, SWORD_TRIAL: 8, LINKED_TEAM: 9 } as const;

const currentTask = -1;

/** The part of the tasks that has a say here, once it is there. */
interface TaskTrack {
  zoneWaitTaskId?: number;
  _taskTrackPanel?: {
    isInBoss: boolean;
    visible: boolean;
    UpdateView(): void;
    __panel?: { InitView(): void };
    __teamPanel?: { InitView(): void };
  } | null;
}

const notInField = [
  'FubenTimeCueExt',
  'FubenWinExt',
  'FubenDefeatedExt',
  'ExpFubenWinExt',
  'WendingCueExt',
  'WuLinQingDianPanelExt',
];

/** The server has put the player on a cell of the map that is loaded: he falls down onto it, and is free to go. */
export function EnterMap(line: number, cell: Point): void {
  const player = Mgr.mainPlayer;
  if (!player) return;
  const map = Mgr.sceneMap;
  Mgr.map.CancelMapTimers();
  LoadMgr.Hurry(true);
  map.line = line;
  map.enterMapTime = 0;
  map.bChangingState = false;
  Mgr.map.ServerCheckReset();
  const { x, y } = ToolMap.GridPt2PixPt(cell.x, cell.y, true);
  map.SetLookMapMiddle({ x, y: -y });
  map.oMapShow.bLoadChunkLock = false;
  Safely('UpdatePanelPos', () => Mgr.map.UpdatePanelPos(player.nGid, cell.x, cell.y));
  // The same map may be entered twice without being left, on a reconnection.
  map.RemoveSceneTransport();
  map.CreateSceneTransport();
  Safely('SetScreens', () => SetScreens(map.ZoneType));

  // From above the window's upper edge; who has only been cut off for a moment never left.
  const above = ConnectMgr.isReconnect ? 0 : winSize.height / (2 * cellSize) + 4;
  player.stopAllActions();
  player.SetPosByEnterMap(cell);
  player.setPosition(player.x, player.y + above * cellSize);
  Tell(Mgr.player, 'ShowShortChatState');

  const Fall = () => {
    Mgr.map.flyInMapTimer = 0;
    if (ConnectMgr.isReconnect) {
      Land(player, cell);
      ConnectMgr.isReconnect = false;
      if (Mgr.player.isAutoFight) Mgr.player.TryStartAutoFight();
      return;
    }
    player.runAction(ease(moveBy(fall / 1000, 0, -above * cellSize), rateOut(1.5)));
    player.SetStateShow(EnumActionType.JUMP_SKY2);
    Mgr.map.flyInMapEndTimer = TimerUtil.SetTimeout(null, () => Land(player, cell), fall);
  };
  const isReady = ConnectMgr.isReconnect ? () => true : View(player);
  const [begun, { failures }] = [TimerUtil.GetTimer(), LoadMgr];
  const Begin = () => {
    const longest = LoadMgr.failures > failures ? longestForMissing : longestWait;
    if (!isReady() && TimerUtil.GetTimer() < begun + longest) {
      Mgr.map.enterMapTimer = TimerUtil.SetTimeout(null, Begin, glance);
      return;
    }
    Mgr.map.enterMapTimer = 0;
    LoadMgr.Hurry(false);
    if (map.enterMapTime) Mgr.map.flyInMapTimer = TimerUtil.SetTimeout(null, Fall, map.enterMapTime);
    else Fall();
    Mgr.uiMgr.HidePanelByType('DengLuPanelExt');
    Tell(Mgr.zone, 'OnMapSeen');
    Mgr.gameSoundMgr.PlayBGM();
    Mgr.gameSoundMgr.PlaySoundScene();
  };
  Mgr.map.enterMapTimer = TimerUtil.SetTimeout(null, Begin, ConnectMgr.isReconnect ? 0 : pause);
  Tell(Mgr.zone, 'IsInZoneMapTwo');
}

/** Tells whether the map can be seen, and whether he has what he lands and walks with: else he would be a gray figure. */
function View(player: SceneMainPlayer): () => boolean {
  const actions = [EnumActionName.JUMP_SKY2, EnumActionName.RUN];
  let missing = actions.length;
  const ended = () => void missing--;
  for (const action of actions)
    LoadMgr.LoadAnimation(`${player.sBodyResUrl}/${action}/${action}`, player, LoadPriority_Common, {
      complete: ended,
      error: ended,
      patient: true,
    });
  const isCompanyThere = Mgr.sceneObj.WatchView();
  return () => {
    const isThere = isCompanyThere();
    return isThere && !missing && Mgr.sceneMap.oMapShow.IsViewThere();
  };
}

/** A dungeon has screens of its own, and the field has the others. */
function SetScreens(zone: number): void {
  const isDungeon = zone !== 0;
  const isBossField = !isDungeon && (Tell(Mgr.monster, 'IsInMonsterMap') ?? null) !== null;
  Tell(Mgr.zone, 'IsInXinMoMap');
  if (isDungeon || isBossField) Mgr.uiMgr.HidePanelByType('ActiveMarkExt');
  if (isDungeon) {
    Tell(Mgr.resline, 'UnEquipResline');
    Mgr.uiMgr.HidePanelByType('HusongTimeCueExt');
    if (zone === Zone.SWORD_TRIAL) {
      Mgr.sword.BeginShowArrow();
      Mgr.uiMgr.HidePanelByType('RazezPanelExt');
    }
  } else {
    if (Mgr.sword.IsShowArrow()) Mgr.sword.HideShowArrow();
    for (const name of notInField) Mgr.uiMgr.HidePanelByType(name);
  }
  Mgr.uiMgr.CheckShowInZone(isDungeon && zone <= Zone.LAST_SINGLE);
  const miniMap = Mgr.map.miniMapPanel;
  if (!isDungeon) {
    Tell(miniMap, 'ShowOutZoneState');
    Tell(miniMap, 'OnOutZone');
  }
  if (isDungeon || isBossField || Tell(Mgr.guardcpital, 'CheckPlayerInActivityMap')) Tell(miniMap, 'ShowZoneState');
  Safely('ShowTasks', () => ShowTasks(zone, isBossField));
}

/** The list of tasks at the window's edge has its own forms for dungeons. */
function ShowTasks(zone: number, isBossField: boolean): void {
  const panel = (Mgr.task as TaskTrack)._taskTrackPanel;
  if (!panel) return;
  panel.isInBoss = isBossField;
  panel.UpdateView();
  if (zone === Zone.CROSS_TEAM || zone === Zone.LINKED_TEAM) {
    panel.__panel?.InitView();
    panel.__teamPanel?.InitView();
  } else if (zone !== Zone.EXPERIENCE) panel.visible = true;
}

/** A task may have waited for the map; the first time after the start it is the current one. */
function GoOnWithTask(): void {
  const tasks = Mgr.task as TaskTrack;
  const waiting = tasks.zoneWaitTaskId;
  if (!waiting) return;
  Tell(tasks, 'AutoTask', waiting === currentTask ? Mgr.task.aCurTaskId : waiting);
  tasks.zoneWaitTaskId = 0;
}

function Land(player: SceneMainPlayer, cell: Point): void {
  const map = Mgr.sceneMap;
  Mgr.map.flyInMapEndTimer = 0;
  player.stopAllActions();
  player.SetStateShow(EnumActionType.STAND);
  player.SetPosByEnterMap(cell);
  player.CalcZOrder();
  map.SetLookMapMiddle(player);
  Mgr.sceneAction.oCtrlObject = player;
  player.oCtrlAutoPath?.MoveToNextMap();
  Safely('GoOnWithTask', GoOnWithTask);
  if (Mgr.team.followState) Tell(Mgr.team, 'StartFollow');
  for (const feature of [
    Mgr.zone,
    Mgr.zonejianghu,
    Mgr.convoy,
    Mgr.kingneutral,
    Mgr.kingguild,
    Mgr.guild,
    Mgr.sword,
    Mgr.activeMark,
  ])
    Tell(feature, 'OnMapChanged');
  const boss = bossMaps.includes(map.nMapId) ? (Tell(Mgr.monster, 'GetNextBossInfo') as Point | undefined) : undefined;
  if (boss) player.oCtrlAutoPath?.RunToPt(boss, AutoPathParam.CreateAutoFight());
}
