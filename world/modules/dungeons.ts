import { Q_exp_zone } from '../../src/game/data/bean/battles.ts';
import { Q_story, Q_temple, Q_zone } from '../../src/game/data/bean/zones.ts';
import {
  ReqZoneEnterToGameMessage,
  ReqZoneOutToGameMessage,
  ResExpZoneInfoToClientMessage,
  ResExpZoneResultToClientMessage,
  ResZoneBasicInfoObtainToClientMessage,
  ResZoneClearanceToClientMessage,
  ResZoneCountdownToClientMessage,
  ResZoneFailureToClientMessage,
  ResZoneTrackingToClientMessage,
  ZoneBasicInfo,
} from '../../src/game/module/zone/zoneMessages.ts';
import {
  ReqEnterJianghuNextToGameMessage,
  ResJianghuInfoToClientMessage,
  ResJianghuResultToClientMessage,
} from '../../src/game/module/zonejianghu/zonejianghuMessages.ts';
import { type Amount, goodsIn } from '../server/goods.ts';
import { daily, kept } from '../server/kept.ts';
import { module } from '../server/module.ts';
import type { Player } from '../server/player.ts';
import { reward } from '../server/post.ts';
import type { Course, Run } from '../server/runs.ts';
import { zoneType as kind } from '../tables/dungeon.ts';
import { isCalledInto } from './tasks.ts';

const start = 0;
const result = { won: 1, lost: 2 };

const book = kept('dungeons', () => ({
  cleared: [] as number[],
  /** The highest floor of the tower, and wave of the training grounds. */
  floor: 0,
  wave: 0,
}));
const today = daily('dungeons', () => ({ cleared: {} as Record<number, number>, floor: 0, wave: 0 }));

const floorOf = (zone: Q_zone) => Q_temple.GetList().find(({ q_zone }) => q_zone === zone.q_id);
/** The number by which screens know where one is: a floor, or a wave. */
const stepOf = ({ zone, wave }: Run) => floorOf(zone)?.q_id ?? wave;

/** What his client has to know of a kind before it shows what can be won. */
function inform(player: Player, type: number): void {
  const { cleared, floor, wave } = book(player);
  const { cleared: counts, floor: nowFinishStep } = today(player);
  if (type === kind.tower)
    player.send(new ResJianghuInfoToClientMessage({ sweepNums: 0, historyMaxStep: floor, nowFinishStep }));
  else if (type === kind.experience) player.send(new ResExpZoneInfoToClientMessage({ nowWave: 1, maxWave: wave }));
  else {
    const zoneInfos = Q_zone.GetList()
      .filter(({ q_zone_type }) => q_zone_type === type)
      .map(
        ({ q_id }) =>
          new ZoneBasicInfo({
            zoneModelid: q_id,
            isFirst: cleared.includes(q_id) ? 1 : 0,
            crossnum: counts[q_id] ?? 0,
          }),
      );
    player.send(new ResZoneBasicInfoObtainToClientMessage({ zonetype: type, zoneInfos }));
  }
}

function spoils(player: Player, zone: Q_zone): Amount[] {
  const { cleared, floor } = book(player);
  const { job } = player.role!;
  const step = floorOf(zone);
  if (step)
    return [...goodsIn(step.q_reward_daily, job), ...(step.q_id > floor ? goodsIn(step.q_reward_first, job) : [])];
  const story = Q_story.Get(zone.q_id);
  if (zone.q_zone_type !== kind.story) return goodsIn(story?.q_reward, job);
  return cleared.includes(zone.q_id) ? [] : goodsIn(story?.q_first_reward, job);
}

function note(player: Player, zone: Q_zone): void {
  const own = book(player);
  const now = today(player);
  const floor = floorOf(zone)?.q_id ?? 0;
  own.floor = Math.max(own.floor, floor);
  now.floor = Math.max(now.floor, floor);
  now.cleared[zone.q_id] = (now.cleared[zone.q_id] ?? 0) + 1;
  if (!own.cleared.includes(zone.q_id)) own.cleared.push(zone.q_id);
}

/** Told in the words of its kind. */
function tellEnd(run: Run, how: 'won' | 'lost'): void {
  const { q_id: zoneModelid, q_zone_type: type } = run.zone;
  if (type === kind.tower) run.send(new ResJianghuResultToClientMessage({ stepId: stepOf(run), result: result[how] }));
  else if (type === kind.experience)
    run.send(new ResExpZoneResultToClientMessage({ nowWave: run.wave, result: result[how] }));
  else if (how === 'won') run.send(new ResZoneClearanceToClientMessage({ zoneModelid, time: run.elapsed }));
  else run.send(new ResZoneFailureToClientMessage({ zoneModelid }));
}

const track = (run: Run) =>
  new ResZoneTrackingToClientMessage({
    zoneModelid: run.zone.q_id,
    deployNum: stepOf(run),
    countdown: run.left,
    monsterSum: run.line.monsters.length,
  });

/** A dungeon for one alone. */
const course: Course = {
  entered(run, player) {
    const { q_id: zoneModelid, q_zone_type: type } = run.zone;
    inform(player, type);
    const { countdown: time } = run;
    if (time) player.send(new ResZoneCountdownToClientMessage({ zoneModelid, type: start, time }));
    else player.send(track(run));
  },

  waved(run) {
    run.send(track(run));
  },

  beaten(run) {
    if (run.zone.q_zone_type !== kind.experience) return;
    for (const player of run.players) {
      const own = book(player);
      own.wave = Math.max(own.wave, run.wave);
      // Whoever leaves before the end may come again; what he has been paid for he isn't paid for twice.
      const now = today(player);
      if (run.wave <= now.wave) continue;
      now.wave = run.wave;
      reward(player, goodsIn(Q_exp_zone.Get(run.wave)?.q_reward), run.zone.q_name ?? '');
    }
  },

  won(run) {
    for (const player of run.players) {
      reward(player, spoils(player, run.zone), run.zone.q_name ?? '');
      note(player, run.zone);
    }
    tellEnd(run, 'won');
    for (const player of run.players) player.line!.world.deeds.tell(player, 'zone', run.zone.q_id, 1);
  },

  lost: (run) => tellEnd(run, 'lost'),
};

export default module(({ answers, world }) => {
  answers
    .to(ReqZoneEnterToGameMessage, (player, { zoneModelid }) => {
      const zone = Q_zone.Get(zoneModelid);
      if (zone && isCalledInto(player, zoneModelid)) world.runs.open(zone, [player], course);
    })
    .to(ReqEnterJianghuNextToGameMessage, (player) => {
      const run = world.runs.of(player.role!);
      const floor = run?.state === 'won' ? floorOf(run.zone) : undefined;
      const next = floor && Q_temple.Get(floor.q_id + 1);
      if (next) world.runs.open(Q_zone.Get(next.q_zone)!, [player], course);
    })
    .to(ReqZoneOutToGameMessage, (player) => world.runs.leave(player));
});
