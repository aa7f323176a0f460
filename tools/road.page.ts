import { Q_mission_base } from '#game/data/bean/tasks';
import { Mgr } from '#game/main/mgr';
import type { TaskInfoItemExt } from '#game/module/task/taskInfoItemExt';
import { director } from '#platform/director';
import type { Node } from '#platform/node';
import { touches } from '#platform/touch';
import '../src/main';

type Panel = Node & Record<string, Node>;

/** What asks for an answer, and the button that gives it; the first that is shown. */
const answers = [
  ['AlertExt', 'btnSure'],
  ['FuhuoPanelExt', 'btn1'],
  ['TaskNpcTalkMainExt', 'btnGet'],
  ['TaskXuanShangRenWuExt', 'btnGo'],
  ['TaskXuanShangRenWuExt', 'btn1'],
  ['OpenBoxMainExt', 'btnNo'],
  ['GuildBossMarkExt', 'btnJoin'],
  ['NewItemCueExt', 'btnNow'],
  ['TuojiguaMainExt', 'btnYep'],
  ['NewFuncCue1Ext', 'btnBg'],
  ['NewFuncCueExt', 'btnGet'],
] as const;

const isSeen = (node: Node | undefined): node is Node => !!node?.isVisibleInScene;

function middle(node: Node): { x: number; y: number } {
  const { x, y } = node.toWorld(node.width / 2, node.height / 2);
  const { canvas, scale } = director.screen!;
  return { x: x * scale, y: canvas.clientHeight - y * scale };
}

/** What stands open, and how it is closed again. */
const exits = [
  ...answers.map(([name]) => [name, 'btnClose'] as const),
  ['NewFuncCue1Ext', 'btnBg'],
  ['NewFuncCueExt', 'btnGet'],
] as const;

/** A screen as large as the window that nobody asked for is left again. */
function wayOut(): Node | undefined {
  const names = [
    'ShouChongMainExt',
    'PlayerPanelExt',
    'BattlePanelExt',
    'DuanzaoPanelExt',
    'YiRongPanelExt',
    'BackpackPanelExt',
    'ShuXingDanMainExt',
  ];
  return names.map((name) => Mgr.uiMgr.GetPanelByType<any>(name)?.btnClose).find(isSeen);
}

const road = {
  isFree: () => !!Mgr.mainPlayer && Mgr.sceneAction.oCtrlObject === Mgr.mainPlayer,

  /** The button under the eyes of somebody who reads. */
  question() {
    for (const [name, button] of answers) {
      const panel = Mgr.uiMgr.GetPanelByType(name) as Panel | null;
      if (panel && isSeen(panel) && isSeen(panel[button])) return { name, ...middle(panel[button]) };
    }
    const close = wayOut();
    return close ? { name: 'close', ...middle(close) } : null;
  },

  /** The way out of whatever has opened. */
  exit() {
    for (const [name, button] of exits) {
      const panel = Mgr.uiMgr.GetPanelByType(name) as Panel | null;
      if (panel && isSeen(panel) && isSeen(panel[button])) return middle(panel[button]);
    }
    const close = wayOut();
    return close ? middle(close) : null;
  },

  /** What is lit for who hasn't pressed it yet. */
  lit() {
    const button = Mgr.player.shortPanel?.buttonGuide.button ?? undefined;
    return isSeen(button) ? middle(button) : null;
  },

  /** The uppermost line of the tracker. */
  next() {
    const cells = (Mgr.task._taskTrackPanel?.taskListview.items ?? []) as Node[];
    const first = cells.find(isSeen);
    return first ? middle(first) : null;
  },

  /** Whether the story's line beckons. */
  beckons: () =>
    ((Mgr.task._taskTrackPanel?.taskListview.items ?? []) as TaskInfoItemExt[]).some(
      ({ isVisibleInScene, btnGo }) => isVisibleInScene && btnGo.visible,
    ),

  isBusy: () =>
    Mgr.sceneMap.bChangingState ||
    !road.isFree() ||
    Mgr.mainPlayer!.IsMoving() ||
    Mgr.player.isAutoFight ||
    !!Mgr.mainPlayer!.oCtrlAutoFight?.nAutoAttackGID ||
    Mgr.npc.isCollection,

  /** For whoever has to find out why he got lost. */
  doing() {
    const { mainPlayer: player, task, player: own, npc, map, uiMgr } = Mgr;
    return JSON.stringify({
      goal: task.goal,
      awaits: task.waitTaskId,
      at: player?.GetGridPt(),
      action: player?.nCurActionType,
      isFree: road.isFree(),
      walks: player?.IsMoving(),
      canRun: player?.IsCanDoRun(true),
      fights: own.isAutoFight,
      strikes: player?.oCtrlAutoFight?.nAutoAttackGID,
      target: map.nCurtargetgid,
      gathers: npc.isCollection,
      windows: uiMgr.VisibleWindows().map((window) => window.PanelName()),
      asked: road.question() ?? road.lit(),
    });
  },

  state() {
    const { aLastTaskId, aCurTaskId, aNextTaskId, interlude } = Mgr.task;
    const { level } = Mgr.player.mainPlayer.attributeData;
    return {
      last: aLastTaskId,
      done: Q_mission_base.Get(aLastTaskId)?.q_name ?? '',
      current: Q_mission_base.Get(aCurTaskId)?.q_name ?? '',
      /** What its line leads to while the story waits for him. */
      meanwhile: aCurTaskId ? '' : (Q_mission_base.Get(Mgr.task.NextSideQuest())?.q_name ?? ''),
      waits: !aCurTaskId && level < (Q_mission_base.Get(aNextTaskId)?.q_needLevel ?? 0),
      interlude,
      level,
      progress: JSON.stringify(
        Mgr.task.GetTaskInfo(aCurTaskId || interlude)?.taskSubRateInfolist.map(({ num }) => num),
      ),
      map: Mgr.sceneMap.sMapName,
      life: Mgr.player.mainPlayer.attributeData.curHp / Mgr.player.mainPlayer.attributeData.maxBaseHp,
      at: JSON.stringify(Mgr.mainPlayer?.GetGridPt()),
    };
  },
};
export type Road = typeof road;
const isSettled = ({ x, y }: { x: number; y: number }) => {
  const { canvas, scale } = director.screen!;
  return touches.isSettled(director.scene!, x / scale, (canvas.clientHeight - y) / scale);
};
Object.assign(window, { road, play: { Mgr, middle, isFree: road.isFree, isSettled } });
