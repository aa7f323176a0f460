import { expect, test, vi } from 'vitest';
import { Q_mission_base } from '#game/data/bean/tasks';
import { EnumZoneType } from '#game/module/zone/enumZoneType';
import { AfterInterruption, type Goal, type Interruption, RankOf } from './goal';
import { InterludeId } from './interludeIds';
import { EnumTaskType } from './taskTypes';

const mainQuest: Goal = { kind: 'main', task: 1 };
const inStoryDungeon: Partial<Interruption> = { dungeonType: EnumZoneType.TYPE_JQ, isAtWork: false };
const inTeamDungeon: Partial<Interruption> = { dungeonType: EnumZoneType.TYPE_KFDR, isAtWork: true };

test.each<[string, Goal, Partial<Interruption>, carriedAway: string, otherwise: string]>([
  ['on the way for the main quest', mainQuest, {}, 'restart', 'restart'],
  ['on a quest that the player has chosen', { kind: 'quest', task: 2, isChosen: true }, {}, 'restart', 'restart'],
  ['on a hunt that passes the time', { kind: 'hunt' }, {}, 'restart', 'restart'],
  ['on a hunt that the player has chosen', { kind: 'hunt', isChosen: true }, {}, 'rest', 'stay'],
  ['on the way to a place', { kind: 'place', isChosen: true }, {}, 'rest', 'stay'],
  ['in a fight by hand', mainQuest, { isAtWork: false }, 'rest', 'stay'],
  ['beside the captain', { kind: 'captain', isChosen: true }, {}, 'stay', 'stay'],
  ['in a dungeon of the main quest', mainQuest, inStoryDungeon, 'restart', 'restart'],
  ['in one where the player has steered', mainQuest, { ...inStoryDungeon, followsMainQuest: false }, 'rest', 'stay'],
  ['in one that the player has chosen', { kind: 'event', isChosen: true }, inStoryDungeon, 'rest', 'stay'],
  ['in a team dungeon', mainQuest, inTeamDungeon, 'rest', 'stay'],
])('after a defeat %s: what follows', (_, goal, was, carriedAway, otherwise) => {
  const interruption = { goal, map: 1, dungeonType: 0, followsMainQuest: true, isAtWork: true, ...was };
  expect([true, false].map((isAway) => AfterInterruption(interruption, isAway))).toEqual([carriedAway, otherwise]);
});

test('main quest, side quests, interlude watches, daily quests, bounties and rounds interrupt those after them', () => {
  const { TYPE_MAIN, TYPE_BRANCH, TYPE_DAY, TYPE_GUILD, CONQUER } = EnumTaskType;
  const rows = [TYPE_MAIN, TYPE_BRANCH, TYPE_DAY, TYPE_GUILD, CONQUER].map((q_mission_mainType) => ({
    q_mission_mainType,
    q_completions: 10,
  }));
  const round = { q_mission_mainType: TYPE_DAY, q_completions: 0 };
  const watch = InterludeId(48, 1, 'watch');
  const RowOf = (id: number) => (id === watch ? rows[1] : [...rows, round][id]);
  vi.spyOn(Q_mission_base, 'Get').mockImplementation((id) => RowOf(Number(id)) as Q_mission_base);
  const [main, side, daily, guild, bounty, rounds, hunting] = [0, 1, 2, 3, 4, 5, 6].map(RankOf);
  const ranks = [main, side, RankOf(watch), daily, bounty, rounds, hunting];
  expect(ranks).toEqual(ranks.toSorted((a, b) => b - a));
  expect([new Set(ranks).size, guild]).toEqual([ranks.length, daily]);
});
