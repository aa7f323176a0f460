/*
 * Checks the arithmetic of fights without a display: how result bits and damage become a kind of
 * number, which pictures a number is built from, how directions and angles convert, and where a
 * chase stops. The picture lookup is replaced by a spy that returns null, so the test sees the
 * requested paths and needs no image.
 */
import '#platform/headless';
import { expect, test, vi } from 'vitest';
import { UIRes } from '#engine/ui/base/uiRes';
import { ChaseCell } from '#game/base/scene/control/autoFightControl';
import { BloodSpr } from './bloodSpr';
import { Directions } from './directions';
import { AttackResultInfo } from './fightMessages';
import { EnumResultType, FightResultInfo } from './fightResultInfo';

const { NORMAL, MISS, CRIT, PARRY, JUMPMISS, HOLYSHIT } = EnumResultType;

// Several bits can be set at once: 12 is critical and parried, and the parry wins. The rows with
// damage 1 show that a critical result needs more than 1.
test.each([
  [0, 100, 0, NORMAL, 100],
  [4, 1, 0, NORMAL, 1],
  [4, 2, 0, CRIT, 2],
  [12, 100, 0, PARRY, 100],
  [6, 100, 0, CRIT, 100],
  [6, 1, 0, JUMPMISS, 1],
  [17, 9, 0, HOLYSHIT, 9],
  [1, 1, 2, MISS, 1],
  [0, 500, 100, NORMAL, 400],
  [0, 100, 100, NORMAL, 0],
])(
  'a result of %i with damage %i, %i for each hit, is shown as type %i with %i',
  (fightResult, damage, hit, type, shownDamage) => {
    const info = new FightResultInfo(new AttackResultInfo({ fightResult, damage, hit }));
    expect([info.resultType, info.damage]).toEqual([type, shownDamage]);
    expect(info.IsDoWound()).toBe(type === NORMAL || type === CRIT);
  },
);

test('restored HP is drawn with the pictures of its characters', () => {
  const request = vi.spyOn(UIRes, 'GetResByUrl').mockReturnValue(null);
  BloodSpr.Create().SetData(25, EnumResultType.RECOVER, true);
  expect(request.mock.calls.flat()).toEqual(['+', '2', '5'].map((sign) => `${BloodSpr.RECOVER_PATH}${sign}.png`));
});

test('a direction converted to an angle and back stays the same, with and without the correction of diagonals', () => {
  for (let dir = 0; dir < 8; dir++)
    for (const Angle of [Directions.DirToRadian, Directions.DirToRadian45]) {
      const endPoint = Directions.GetTargetPoint({ x: 0, y: 0 }, Angle(dir), 1000);
      expect(Directions.PosToDir({ x: 0, y: 0 }, endPoint)).toBe(dir);
    }
  expect(Directions.GetTargetPointGL({ x: 10, y: 10 }, Math.PI / 2, 5)).toEqual({ x: 10, y: 5 });
});

// Both pairs are offsets from the target at (20, 20). A straight approach stops two cells away, a
// diagonal one at one cell on each axis; (-10, 3) counts as straight.
test.each([
  [10, 0, 2, 0],
  [-10, 3, -2, 0],
  [0, -7, 0, -2],
  [5, 5, 1, 1],
  [-4, 6, -1, 1],
])('a chase from %i, %i ends %i, %i cells from the target', (dx, dy, x, y) => {
  const cell = ChaseCell({ x: 20, y: 20 }, { x: 20 + dx, y: 20 + dy });
  expect([cell.x - 20, cell.y - 20]).toEqual([x, y]);
});
