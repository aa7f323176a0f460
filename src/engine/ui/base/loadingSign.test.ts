import '#platform/headless';
import { expect, test, vi } from 'vitest';
import { Scene } from '#platform/scene';
import { touches } from '#platform/touch';
import { LoadingSign } from './loadingSign';

test('a window that is loading can be left by a tap on the sign, but not beside it', () => {
  const scene = new Scene();
  scene.enter();
  const leave = vi.fn();
  const sign = new LoadingSign(leave);
  sign.setPosition(600, 300);
  scene.addChild(sign);
  touches.noteDrawnFrame(-1000);
  const tapAt = (x: number) => {
    touches.begin(scene, 1, x, 300);
    touches.end(1, x, 300);
    return leave.mock.calls.length;
  };
  expect([tapAt(300), tapAt(600)]).toEqual([0, 1]);
});
