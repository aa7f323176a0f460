import type { MUIButton } from '#engine/ui/base/button';
import { TimerUtil } from '#engine/utils/timerUtil';
import { largeAnimation } from '#game/base/effect/levelMoment';
import { Q_mission_base } from '#game/data/bean/tasks';
import { Mgr } from '#game/main/mgr';
import type { TaskInfoItemExt } from '#game/module/task/taskInfoItemExt';
import type { Touch } from '#platform/touch';
import { endBlow, type TestGame } from './game.ts';

const beat = 100;
/** In beats: a short reading, and how long somebody stands about before he asks what comes next. */
const glance = 5;
const reading = 20;
const idling = 40;
const byHand = 8;
/** In seconds: there is always somebody with a story to tell. */
const longestStep = 180;

/** What asks for an answer, and the button that gives it: the first that is there. */
const answers = {
  TaskNpcTalkMainExt: 'btnGet',
  FuhuoPanelExt: 'btn1',
  GuildBossMarkExt: 'btnJoin',
  // Takes the pay for a bounty, and leaves the next for later.
  TaskXuanShangRenWuExt: 'btn1 btnClose',
  // The guild's evening has something for him.
  TopicBoxExt: 'btnGet',
  NewItemCueExt: 'btnNow',
  NewFuncCueExt: 'btnGet',
  // Anywhere on it.
  NewFuncCue1Ext: '',
  // What it leads to is looked at, and left again.
  BackpackPanelExt: 'btnClose',
  PlayerPanelExt: 'btnClose',
  YiRongPanelExt: 'btnClose',
  BattlePanelExt: 'btnClose',
  ShouChongMainExt: 'btnClose',
};
/** While he reads he isn't lost. */
const read = [
  'AwardZhanshiExt',
  'TaskNpcTalkMainExt',
  'NewFuncCueExt',
  'NewFuncCue1Ext',
  'NewSkillCueExt',
  'PlayerPanelExt',
  'YiRongPanelExt',
  'ShouChongMainExt',
];

function answer(): void {
  for (const [name, button] of Object.entries(answers))
    if (Mgr.uiMgr.IsPanelShowByName(name)) {
      const panel = Mgr.uiMgr.GetPanelByType(name) as unknown as Record<string, MUIButton>;
      const buttons = button ? button.split(' ').map((one) => panel[one]) : [panel as unknown as MUIButton];
      buttons.find(({ visible }) => visible)?.ClickCallback({} as Touch);
    }
}

/** What is lit is pressed. */
function press(): void {
  const { buttonGuide } = Mgr.player.shortPanel!;
  if (read.some(Mgr.uiMgr.IsPanelShowByName)) return;
  buttonGuide.button?.ClickCallback({} as Touch);
}

const [main, bounty] = [1, 4];
const ofWindows = [5, 7];
/** The story, or what can be done on the way to it: neither a bounty nor what waits in a window, a dungeon or a cart. */
function isForNow({ data, _isNextTask: isLater }: TaskInfoItemExt): boolean {
  const row = !isLater && 'taskModelId' in data ? Q_mission_base.Get(data.taskModelId) : null;
  if (!row || row.q_mission_mainType === bounty) return false;
  return row.q_mission_mainType === main || !ofWindows.includes(row.q_mission_type);
}

/** A line of the tracker: a favour that is done, or else the uppermost that has something for him. */
function ask(): void {
  const cells = (Mgr.task._taskTrackPanel?.taskListview.items ?? []) as TaskInfoItemExt[];
  const lines = cells.filter(({ visible }) => visible);
  const line = lines.find(({ imgWancheng }) => imgWancheng.visible) ?? lines.find(isForNow) ?? lines[0];
  line?.ClickCallback({} as Touch);
}

const isBusy = () =>
  // He watches his victory.
  TimerUtil.GetTimer() < largeAnimation.endsAt ||
  Mgr.sceneMap.bChangingState ||
  Mgr.mainPlayer!.IsMoving() ||
  Mgr.mainPlayer!.oCtrlAutoFight!.nAutoAttackGID > 0 ||
  Mgr.player.isAutoFight ||
  Mgr.npc.isCollection;

/** For whoever has to find out why he got lost. */
function doing({ player, world }: TestGame): string {
  const { player: own, npc, map, sceneMap } = Mgr;
  const states = {
    fights: own.isAutoFight,
    walks: Mgr.mainPlayer!.IsMoving(),
    gathers: npc.isCollection,
    travels: sceneMap.bChangingState,
    'is dead': !player.role!.hp,
  };
  const foes = (player.line?.monsters ?? []).filter(({ prey }) => prey === player).map(({ row }) => row.q_name);
  const { x, y } = player.positionAt(world.now);
  return [
    ...Object.entries(states).flatMap(([word, is]) => (is ? word : [])),
    ...Mgr.uiMgr.VisibleWindows().map(({ constructor }) => constructor.name),
    `holds ${Mgr.task.allTaskHash.Values().map(({ taskModelId, taskSubRateInfolist: [aim] }) => `${taskModelId}: ${aim?.num}`)}`,
    `on map ${player.role!.map} at ${x}, ${y}`,
    `target ${map.nCurtargetgid}, strikes ${Mgr.mainPlayer!.oCtrlAutoFight!.nAutoAttackGID}`,
    `hunted by ${foes.join() || 'nobody'}`,
  ].join('; ');
}

/** A newcomer who does only what he is asked to. Tells after which steps of the story he stood about. */
export function follow(game: TestGame, level: number): string[] {
  const { pass, role } = game;
  const slow: string[] = [];
  // A favour is a step as well, and each part of an interlude, but no errand of the day is.
  const favours = role.state('tasks', () => ({ branches: [] as number[] }));
  const sideOf = () => `${favours.branches.length} ${Mgr.task.interlude}`;
  let [last, since, stood, done] = [Mgr.task.aLastTaskId, 0, 0, sideOf()];
  for (let beats = 0; role.level < level; beats++) {
    pass(beat);
    const { aLastTaskId } = Mgr.task;
    const time = ((beats - since) * beat) / 1000;
    const step = `after ${Q_mission_base.Get(last)?.q_name ?? 'the landing'}, level ${role.level}`;
    if (time > longestStep) throw new Error(`lost ${step}: ${doing(game)}`);
    if (aLastTaskId !== last || sideOf() !== done) [last, since, done] = [aLastTaskId, beats, sideOf()];
    endBlow();
    if (beats % reading === 0) answer();
    if (beats % glance === 0) press();
    // Whoever has been beaten lies there for a while.
    stood = isBusy() || !role.hp || read.some(Mgr.uiMgr.IsPanelShowByName) ? 0 : stood + 1;
    if (stood < idling) continue;
    // At first he has the reins himself, and later whenever he has looked at what has opened: one tap goes on.
    if (role.level >= byHand && Mgr.task.aCurTaskId && Mgr.task.isAutoTask) slow.push(`stood about ${step}`);
    ask();
    stood = 0;
  }
  return slow;
}
