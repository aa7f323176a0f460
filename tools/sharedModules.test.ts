import { expect, test } from 'vitest';
import { SharedModuleCheck } from './sharedModules.ts';

test.each([
  ['world/features/sign.ts', 'src/game/data/bean/vip.ts', false],
  ['world/features/sign.ts', 'src/game/module/sign/signMessages.ts', false],
  ['world/features/sign.ts', 'src/game/module/sign/signRules.ts', false],
  ['world/features/sign.ts', 'src/game/module/sign/signModMgr.ts', true],
  ['world/tables/all.ts', 'src/game/data/knownItems.ts', true],
  ['world/features/sign.test.ts', 'src/game/module/sign/signModMgr.ts', false],
  ['src/game/module/shop/shopPanelExt.ts', 'src/game/data/knownItems.ts', false],
])('%s importing values of %s', (from, target, isFault) => {
  expect(new SharedModuleCheck().faultOf(from, target) !== undefined).toBe(isFault);
});

test('an entry of the list counts as unused until the server imports it', () => {
  const check = new SharedModuleCheck();
  const entry = 'src/game/module/sign/signRules.ts';
  check.faultOf('src/game/module/sign/signModMgr.ts', entry);
  expect(check.unused).toContain(entry);
  check.faultOf('world/tables/welfare.ts', entry);
  expect(check.unused).not.toContain(entry);
});
