/*
 * Takes a node through its life, from construction to a repeated `Dispose`, for both bases made by
 * `WithDisplayLifecycle`.
 */
import '#platform/headless';
import { afterEach, expect, test, vi } from 'vitest';
import { delay } from '#platform/action';
import { Node } from '#platform/node';
import { DisplayNode } from './displayNode';
import { DisplayObject } from './displayObject';

afterEach(() => vi.restoreAllMocks());

class OwnNode extends DisplayNode {
  /**
   * `declare` creates no field. A real one could be reset to undefined once the base constructor
   * returns, losing the 3 set in `Init`.
   */
  declare level: number;

  override Init() {
    super.Init();
    this.level = 3;
  }
}

class OwnPicture extends DisplayObject {
  declare level: number;

  override Init() {
    super.Init();
    this.level = 3;
  }
}

test.each([
  ['DisplayNode', OwnNode],
  ['DisplayObject', OwnPicture],
])('a %s is set up in Init, can be placed in map pixels and ends with Dispose', (name, Thing) => {
  const errors = vi.spyOn(console, 'error').mockReturnValue();
  const thing = new Thing();
  expect([thing.name, thing.level, thing.bDispose]).toEqual([name, 3, false]);
  // `toEqual` tells 0 from -0, so this relies on `GetPixPt` subtracting y from 0 instead of
  // negating it.
  expect(thing.GetPixPt()).toEqual({ x: 0, y: 0 });
  thing.SetPixPt({ x: 100, y: 40 });
  expect([thing.x, thing.y, thing.GetPixPt()]).toEqual([100, -40, { x: 100, y: 40 }]);

  const parent = new Node();
  parent.addChild(thing);
  thing.runAction(delay(1));
  thing.InvaildCheck('Dispose');
  expect(errors).not.toHaveBeenCalled();

  thing.Dispose();
  // The node must also have left its parent and dropped the action that was still running.
  expect([thing.bDispose, parent.children.length, thing.actions?.length ?? 0]).toEqual([true, 0, 0]);
  thing.InvaildCheck('Dispose');
  expect(errors.mock.lastCall?.[0]).toContain(`InvaildCheck error ${name}:Dispose`);
  // A second `Dispose` must not throw.
  thing.Dispose();
});
