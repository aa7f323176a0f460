import { Q_mission_base } from '#game/data/bean/tasks';
import { Mgr } from '#game/main/mgr';
import type { TaskInfoItemExt } from '#game/module/task/taskInfoItemExt';
import { director } from '#platform/director';
import type { Node } from '#platform/node';
import { touches } from '#platform/touch';
import { nextButton, tapDistantMonster } from '../test/nextButton';
import '../src/main';

type Panel = Node & Record<string, Node>;

/** Screens that ask for an answer, and the buttons that give it. The first visible one counts. */
const answerButtons = [
  ['AlertExt', 'btnSure'],
  ['FuhuoPanelExt', 'btn1'],
  ['TaskNpcTalkMainExt', 'btnGet'],
  ['TaskXuanShangRenWuExt', 'btnGo'],
  ['TaskXuanShangRenWuExt', 'btn1'],
  ['GuildBossMarkExt', 'btnJoin'],
  ['NewItemCueExt', 'btnNow'],
  ['TuojiguaMainExt', 'btnYep'],
  ['NewFuncCue1Ext', 'btnBg'],
  ['NewFuncCueExt', 'btnGet'],
] as const;

const isVisible = (node: Node | undefined): node is Node => !!node?.isVisibleInScene;

function centerOf(node: Node): { x: number; y: number } {
  const { x, y } = node.toWorld(node.width / 2, node.height / 2);
  const { canvas, scale } = director.screen!;
  return { x: x * scale, y: canvas.clientHeight - y * scale };
}

/** Screens that may be open, and the buttons that close them. */
const closeButtons = [
  ...answerButtons.map(([name]) => [name, 'btnClose'] as const),
  ['NewFuncCue1Ext', 'btnBg'],
  ['NewFuncCueExt', 'btnGet'],
] as const;

/** Returns the close button of a large window that has opened by itself. */
function findCloseButton(): Node | undefined {
  const names = [
    'ShouChongMainExt',
    'PlayerPanelExt',
    'BattlePanelExt',
    'DuanzaoPanelExt',
    'YiRongPanelExt',
    'BackpackPanelExt',
    'ShuXingDanMainExt',
  ];
  return names.map((name) => Mgr.uiMgr.GetPanelByType<any>(name)?.btnClose).find(isVisible);
}

/** Returns the first visible one of these buttons, or the close button of a large window, or null. */
function findButton(buttons: typeof answerButtons | typeof closeButtons) {
  for (const [name, button] of buttons) {
    const panel = Mgr.uiMgr.GetPanelByType(name) as Panel | null;
    if (panel && isVisible(panel) && isVisible(panel[button])) return { name, ...centerOf(panel[button]) };
  }
  const close = findCloseButton();
  return close ? { name: 'close', ...centerOf(close) } : null;
}

const road = {
  canMove: () => !!Mgr.mainPlayer && Mgr.sceneAction.oCtrlObject === Mgr.mainPlayer,

  /** Returns the button that answers the open dialog, or null. A victory's own buttons lie over those of cues. */
  answerButton: () => (Mgr.uiMgr.IsPanelShowByName('FubenWinExt') ? null : findButton(answerButtons)),

  /** Returns the button that closes an open screen, or null. */
  closeButton: () => findButton(closeButtons),

  /** Returns the skill or the jump button that the player should press next, or null. */
  nextButton() {
    if (Mgr.player.shortPanel) tapDistantMonster();
    const button = (Mgr.player.shortPanel && nextButton()) ?? undefined;
    return isVisible(button) ? centerOf(button) : null;
  },

  /** Returns the uppermost line of the quest tracker, or null. */
  trackerLine() {
    const cells = (Mgr.task._taskTrackPanel?.taskListview.items ?? []) as Node[];
    const first = cells.find(isVisible);
    return first ? centerOf(first) : null;
  },

  /** True if a button in the tracker invites the player to go on. */
  isInvitingToGoOn: () =>
    ((Mgr.task._taskTrackPanel?.taskListview.items ?? []) as TaskInfoItemExt[]).some(
      ({ isVisibleInScene, btnGo }) => isVisibleInScene && btnGo.visible,
    ),

  isBusy: () =>
    Mgr.sceneMap.bChangingState ||
    !road.canMove() ||
    Mgr.mainPlayer!.IsMoving() ||
    Mgr.player.isAutoFight ||
    !!Mgr.mainPlayer!.oCtrlAutoFight?.nAutoAttackGID ||
    Mgr.npc.isCollection,

  /** Describes the player's state, to find out why a player got stuck. */
  describeState() {
    const { mainPlayer: player, task, player: playerManager, npc, map, uiMgr } = Mgr;
    return JSON.stringify({
      awaits: task.waitTaskId,
      at: player?.GetGridPt(),
      action: player?.nCurActionType,
      isFree: road.canMove(),
      walks: player?.IsMoving(),
      canRun: player?.IsCanDoRun(true),
      fights: playerManager.isAutoFight,
      strikes: player?.oCtrlAutoFight?.nAutoAttackGID,
      target: map.nCurtargetgid,
      gathers: npc.isCollection,
      windows: uiMgr.VisibleWindows().map((window) => window.PanelName()),
      asked: road.answerButton() ?? road.nextButton(),
    });
  },

  readState() {
    const { aLastTaskId, aCurTaskId, aNextTaskId, interlude } = Mgr.task;
    const { level } = Mgr.player.mainPlayer.attributeData;
    return {
      lastQuestId: aLastTaskId,
      lastQuestName: Q_mission_base.Get(aLastTaskId)?.q_name ?? '',
      currentQuestName: Q_mission_base.Get(aCurTaskId)?.q_name ?? '',
      /** The side quest to which the player is led while the main quest needs a higher level. */
      sideQuestName: aCurTaskId ? '' : (Q_mission_base.Get(interlude)?.q_name ?? ''),
      isWaitingForLevel: !aCurTaskId && level < (Q_mission_base.Get(aNextTaskId)?.q_needLevel ?? 0),
      interlude,
      level,
      progress: JSON.stringify(
        Mgr.task.GetTaskInfo(aCurTaskId || interlude)?.taskSubRateInfolist.map(({ num }) => num),
      ),
      mapName: Mgr.sceneMap.sMapName,
      hpShare: Mgr.player.mainPlayer.attributeData.curHp / Mgr.player.mainPlayer.attributeData.maxBaseHp,
      cellText: JSON.stringify(Mgr.mainPlayer?.GetGridPt()),
    };
  },
};
export type Road = typeof road;
const isSettled = ({ x, y }: { x: number; y: number }) => {
  const { canvas, scale } = director.screen!;
  return touches.isSettled(director.scene!, x / scale, (canvas.clientHeight - y) / scale);
};
Object.assign(window, { road, play: { Mgr, centerOf, canMove: road.canMove, isSettled } });
