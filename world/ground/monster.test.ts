import { expect, test } from 'vitest';
import { ToolMap } from '../../src/engine/common/toolMap.ts';
import { Q_scene_monster_area } from '../../src/game/data/bean/npcs.ts';
import { mapList, type PlaceName } from '../content/places.ts';
import { openTables } from '../tables/build.ts';
import { isAwayFromEdges } from '../tables/ground.ts';
import { fieldMonstersOf } from '../tables/monsters.ts';
import { gatherables } from '../tables/people.ts';
import { isConnected } from './flowField.ts';
import { cellOf, distance, entranceOf, gridOf, isOpenCell } from './maps.ts';
import { createAreaMonsters } from './monster.ts';

test('monsters live and stroll around their homes, away from safe zones and edges, and stop where announced', () => {
  openTables();
  let strolls = 0;
  for (const area of Q_scene_monster_area.GetList()) {
    const grid = gridOf(area.q_mapid);
    for (const monster of createAreaMonsters(area, grid, 0)) {
      const home = monster.positionAt(0);
      const reach = (monster.row.q_patrol + 0.5) * 50 * Math.SQRT2;
      let end = home;
      for (let now = 0; now < 120_000; now += 250) {
        if (monster.startStroll(now)) {
          strolls++;
          expect(monster.positionAt(now)).toEqual(end);
          end = ToolMap.PathToWay(monster.encodedPath(now), end)![0];
        }
        const at = monster.positionAt(now);
        const cell = cellOf(at.y) * grid.width + cellOf(at.x);
        expect([grid.walkable[cell], grid.safe[cell]]).toEqual([1, 0]);
        expect(isAwayFromEdges(grid, [cellOf(at.x), cellOf(at.y)])).toBe(true);
        expect(distance(at, home)).toBeLessThanOrEqual(reach);
      }
    }
  }
  expect(strolls).toBeGreaterThan(100);
});

test('players can walk to all places of monsters', () => {
  openTables();
  for (const area of Q_scene_monster_area.GetList()) {
    const entrance = entranceOf(area.q_mapid);
    // With so many monsters, there is one in each possible cell.
    const crowdedArea = Object.create(area, { q_monster_num: { value: 1000 } });
    for (const { home } of createAreaMonsters(crowdedArea, gridOf(area.q_mapid), 0))
      expect(isConnected(gridOf(area.q_mapid), [cellOf(entrance.x), cellOf(entrance.y)], home)).toBe(true);
  }
});

test('monsters live away from the sides of their maps, where lists and buttons would cover them', () => {
  openTables();
  const hidden = Q_scene_monster_area.GetList().flatMap((area) => {
    const grid = gridOf(area.q_mapid);
    return createAreaMonsters(area, grid, 0).filter(({ home: [x] }) => Math.min(x, grid.width - 1 - x) < 10);
  });
  expect(hidden.map(({ row, home }) => [row.q_name, home])).toEqual([]);
});

test('a fight at a boss lair is visible: not covered by trees or roofs, nor at the edge of the map', () => {
  openTables();
  const leaders = (Object.keys(mapList) as PlaceName[]).flatMap((place) =>
    fieldMonstersOf(place).filter(({ centerCell }) => centerCell),
  );
  expect(leaders.length).toBeGreaterThan(6);
  for (const { name, map, cell } of leaders) {
    const grid = gridOf(map);
    const [x, y] = cell;
    const around = Array.from({ length: 45 }, (_, i) => [x - 4 + (i % 9), y - 2 + Math.floor(i / 9)]);
    const seen = around.filter(([c, r]) => isOpenCell(grid, c, r) && !grid.covered[r * grid.width + c]).length;
    expect([name, seen > 30, x > 11, x < grid.width - 12, y > 7, y < grid.height - 7]).toEqual([
      name,
      ...Array(5).fill(true),
    ]);
  }
});

test('boss lairs are apart from other monsters and from gathering places', () => {
  openTables();
  for (const place of Object.keys(mapList) as PlaceName[]) {
    const herbs = Object.values(gatherables).flatMap(({ place: home, cells }) => (home === place ? [...cells] : []));
    const fields = fieldMonstersOf(place);
    for (const { id, name, centerCell } of fields) {
      if (!centerCell) continue;
      const others = [...fields.filter((field) => field.id !== id).map(({ cell }) => cell), ...herbs];
      const apart = Math.min(...others.map(([x, y]) => Math.hypot(x - centerCell[0], y - centerCell[1])));
      expect([name, apart > 10]).toEqual([name, true]);
    }
  }
});
