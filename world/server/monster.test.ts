import { expect, test } from 'vitest';
import { ToolMap } from '../../src/engine/common/toolMap.ts';
import { Q_scene_monster_area } from '../../src/game/data/bean/npcs.ts';
import { openTables } from '../tables/build.ts';
import { cellOf, distance, gridOf } from './maps.ts';
import { settle } from './monster.ts';

test('monsters stroll about their places, on open ground where nobody is safe, and end where they said', () => {
  openTables();
  let strolls = 0;
  for (const area of Q_scene_monster_area.GetList()) {
    const grid = gridOf(area.q_mapid);
    for (const monster of settle(area, grid, 0)) {
      const home = monster.at(0);
      const reach = (monster.row.q_patrol + 0.5) * 50 * Math.SQRT2;
      let end = home;
      for (let now = 0; now < 120_000; now += 250) {
        if (monster.stroll(now)) {
          strolls++;
          expect(monster.at(now)).toEqual(end);
          end = ToolMap.PathToWay(monster.steps(now), end)![0];
        }
        const at = monster.at(now);
        const cell = cellOf(at.y) * grid.width + cellOf(at.x);
        expect([grid.walkable[cell], grid.safe[cell]]).toEqual([1, 0]);
        expect(distance(at, home)).toBeLessThanOrEqual(reach);
      }
    }
  }
  expect(strolls).toBeGreaterThan(100);
});
