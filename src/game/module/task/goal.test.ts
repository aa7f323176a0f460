/*
 * Checks the order of the ranks from `RankOf` against a mocked quest table, where a row's index
 * serves as quest id.
 */
import { expect, test, vi } from 'vitest';
import { Q_mission_base } from '#game/data/bean/tasks';
import { RankOf } from './goal';
import { InterludeId } from './interludeIds';
import { EnumTaskType } from './taskTypes';

test('main quest, side quests, interlude watches, daily quests, bounties and rounds interrupt those after them', () => {
  const { TYPE_MAIN, TYPE_BRANCH, TYPE_DAY, TYPE_GUILD, CONQUER } = EnumTaskType;
  const rows = [TYPE_MAIN, TYPE_BRANCH, TYPE_DAY, TYPE_GUILD, CONQUER].map((q_mission_mainType) => ({
    q_mission_mainType,
    q_completions: 10,
  }));
  const round = { q_mission_mainType: TYPE_DAY, q_completions: 0 };
  const watch = InterludeId(48, 1, 'watch');
  // The watch shares a side quest's row, so only its id sets its rank apart. Id 6 finds no row,
  // hence rank 0.
  const RowOf = (id: number) => (id === watch ? rows[1] : [...rows, round][id]);
  vi.spyOn(Q_mission_base, 'Get').mockImplementation((id) => RowOf(Number(id)) as Q_mission_base);
  const [main, side, daily, guild, bounty, rounds, hunting] = [0, 1, 2, 3, 4, 5, 6].map(RankOf);
  const ranks = [main, side, RankOf(watch), daily, bounty, rounds, hunting];
  expect(ranks).toEqual(ranks.toSorted((a, b) => b - a));
  // Equal neighbours would also pass as sorted, so the set's size proves the ranks distinct.
  expect([new Set(ranks).size, guild]).toEqual([ranks.length, daily]);
});
