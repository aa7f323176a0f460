import '#platform/headless';
import { expect, test } from 'vitest';
import { MAnimationObject } from '#engine/animation/animationObject';
import { patch } from '../../../../test/patch.ts';
import { ShowOnStage } from './stageFigure';

test('a figure of the map fits its stage, and isn’t enlarged too much', () => {
  /** The figure reaches 10 points below the point where it stands. */
  const placeOf = (width: number, height: number) => {
    const figure = patch(new MAnimationObject(), { GetHitRect: () => ({ x: 0, y: 10 - height, width, height }) });
    ShowOnStage(figure, null, { width: 600, height: 500 }, 50);
    return [figure.scale, figure.x, figure.y];
  };
  expect([placeOf(50, 40), placeOf(100, 175), placeOf(400, 100), placeOf(100, 700)]).toEqual([
    [4, 300, 90],
    [2, 300, 70],
    [1.5, 300, 65],
    [0.5, 300, 55],
  ]);
});
