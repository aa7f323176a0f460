import { afterEach, expect, test, vi } from 'vitest';
import { Q_map_transfer } from '#game/data/bean/maps';
import { Q_zone } from '#game/data/bean/zones';
import { ZoneOf } from '#game/data/mapKinds';
import { SearchRoad } from './mapRoad';

const maps = 'SABCT';

/** Ways in the order of the table, as "SA" for one from S to A. */
function Ways(...ways: string[]): void {
  const rows = ways.map(([from, to]) => ({ q_tran_from_map: maps.indexOf(from), q_tran_to_map: maps.indexOf(to) }));
  vi.spyOn(Q_map_transfer, 'GetList').mockReturnValue(rows as never);
}

afterEach(() => vi.restoreAllMocks());

test.each([
  ['S', 'T', 'CT', ['SA', 'SC', 'AC', 'CT', 'TS']],
  ['S', 'T', 'ACT', ['SA', 'SB', 'AC', 'BC', 'CT', 'TS']],
  ['S', 'T', undefined, ['ST']],
  ['A', 'S', undefined, ['ST', 'TS']],
  ['S', 'S', 'AS', ['SA', 'AS']],
  ['S', 'T', 'T', ['ST', 'ST', 'TS']],
])('from %s to %s: %s', (from, to, road, ways) => {
  Ways(...ways);
  expect(
    SearchRoad(maps.indexOf(from), maps.indexOf(to))
      ?.map((map) => maps[map])
      .join(''),
  ).toBe(road);
});

test('in a large world, too, a map without an entrance is soon told', () => {
  const mapCount = 49;
  const exits = Array.from({ length: mapCount }, (_, from) =>
    [-7, 1, 7, -1].map((step) => ({ q_tran_from_map: from, q_tran_to_map: (from + step + mapCount) % mapCount })),
  );
  const exitOfDungeon = { q_tran_from_map: mapCount, q_tran_to_map: 0 };
  const list = vi.spyOn(Q_map_transfer, 'GetList').mockReturnValue([...exits.flat(), exitOfDungeon] as never);
  expect(SearchRoad(0, mapCount)).toBeNull();
  expect(list.mock.calls.length).toBeLessThan(1000);
});

test('a map belongs to the last dungeon that lists it', () => {
  const rows = [
    { q_id: 1, q_zone_type: 3, q_mapid: '[2001,2002]' },
    { q_id: 2, q_zone_type: 5, q_mapid: '[2002]' },
  ];
  vi.spyOn(Q_zone, 'GetList').mockReturnValue(rows as never);
  expect([2001, 2002, 1001].map((map) => ZoneOf(map)?.q_zone_type)).toEqual([3, 5, undefined]);
});
