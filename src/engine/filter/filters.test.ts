/*
 * Tests the filters on single nodes, the course of the effects over time, and the chain of passes
 * of a layer. No pixels are compared. The effects run on a mocked timer that the tests move on by
 * hand, and the passes are recorded by a replacement of `RenderTarget.draw`, which notes the
 * shader and the target of each.
 */
import { patch } from '../../../test/patch.ts';
import '#platform/headless';
import { afterEach, expect, test, vi } from 'vitest';
import { TimerUtil } from '#engine/utils/timerUtil';
import { director } from '#platform/director';
import { Node } from '#platform/node';
import { RenderTarget } from '#platform/renderTarget';
import { Scene } from '#platform/scene';
import { Sprite } from '#platform/sprite';
import { Text } from '#platform/text';
import { Filter } from './filter';
import { JxLayer } from './jxLayer';
import { EffectBloom, EffectNegative, EffectPointLight, EffectSpecia } from './postEffects';

// The timer and the prototype of `RenderTarget` are shared by all tests, so a mock left behind
// would change the next one.
afterEach(() => vi.restoreAllMocks());

test('the offsets of samples lie around 0', () => {
  const offsets = Filter.GetBlurTextureCoordOffset(100, 50);
  // The list is flat, x before y. Of its 25 points, number 12 is the middle; number 0 is two
  // texels off in both axes: -2 / 100 and -2 / 50.
  const Pair = (k: number) => offsets.slice(2 * k, 2 * k + 2);
  expect([offsets.length, Pair(0), Pair(12), Pair(24)]).toEqual([50, [-0.02, -0.04], [0, 0], [0.02, 0.04]]);
});

test('GrayScale greys out all pictures of a tree but not its texts, and UnGray restores them', () => {
  const root = new Node();
  const [own, deep, filtered] = [new Sprite(), new Sprite(), new Sprite()];
  const text = new Text('忠');
  root.addChild(own);
  own.addChild(deep);
  root.addChild(filtered);
  root.addChild(text);
  Filter.Specia(filtered, 0.5);
  Filter.GrayScale(root);
  // Greying is a flag and not a count: one `UnGray` must undo both calls.
  Filter.GrayScale(root);
  expect([own, deep, filtered, text].map(({ gray }) => gray)).toEqual([true, true, true, false]);
  Filter.UnGray(root);
  expect([own, deep, filtered].map(({ gray }) => gray)).toEqual([false, false, false]);
  expect(filtered.shader).toBeNull();
});

// Each row has a title, the effect, the value to read, its first three values and the one of the
// 32nd frame.
test.each([
  ['turns brown within a second', () => new EffectSpecia(), (e: EffectSpecia) => e.degree, [0, 0.1, 0.2], 1],
  ['opens its light', () => new EffectPointLight(), (e: EffectPointLight) => e.fRadius, [100, 480, 480], 480],
  [
    'grows too bright and begins again',
    () => patch(new EffectBloom(), { renderIdx: 1 }),
    (e: EffectBloom) => e.TakeParam()[1],
    [1, 1.5, 2],
    2,
  ],
] as const)('an effect %s', (_name, make, read, first, late) => {
  let now = 1000;
  // Mocked before the effect is made, so that a time taken in its constructor comes from the same
  // clock.
  vi.spyOn(TimerUtil, 'GetTimer').mockImplementation(() => now);
  const effect = make();
  const Value = () => {
    effect.OnFrame();
    now += 101;
    return read(effect as never);
  };
  expect([Value(), Value(), Value()]).toEqual(first);
  // With the three values above and the one below, these 28 frames make 32; the last is 3131 ms
  // after the first.
  for (let i = 3; i < 31; i++) Value();
  expect(Value()).toBe(late);
});

test('passes run in their order, none reads its own target, and none is left when all effects are off', () => {
  const scene = new Scene();
  director.runScene(scene);
  const layer = new JxLayer();
  scene.addChild(layer);
  const passes: string[] = [];
  const targets: RenderTarget[] = [];
  vi.spyOn(RenderTarget.prototype, 'draw').mockImplementation(function (this: RenderTarget, node) {
    // Targets are numbered by their first use. The layer's own picture comes first in a frame, so
    // its target is 0, although it is the last in the layer's list.
    if (!targets.includes(this)) targets.push(this);
    const { shader = null, frame = null } = node instanceof Sprite ? node : {};
    // The background and the layer itself are drawn without a shader and aren't passes.
    if (!shader) return;
    expect(frame).not.toBe(this.frame);
    passes.push(`${shader.name.slice('Custom_Filter_'.length)} ${targets.indexOf(this)}`);
  });
  // Deliberately not the order of the passes: that must come from the layer and not from the order
  // of switching.
  const Switches = [layer.BloomMe, layer.WaveFullMe, layer.NegativeMe, layer.SpeciaMe, layer.GrayMe];
  director.step(0.02);
  expect([layer.IsRenderTexture(), targets.length]).toEqual([false, 0]);

  for (const Switch of Switches) Switch(true);
  director.step(0.02);
  // The scene is drawn into the first target; the passes use all three in turn.
  const names = ['Specia 1', 'GrayScale 2', 'Negative 0', 'WaveFull 1', 'Light_Extraction 2', 'BloomBlendTexture 0'];
  expect(passes.splice(0)).toEqual(names);
  director.step(0.02);
  // The second frame has used the same three targets again.
  expect(targets.length).toBe(3);
  layer.OnWinResize(800, 600);
  director.step(0.02);
  // The resize dropped the old targets, and the next frame made three new ones, numbered 3 to 5.
  expect([targets.length, targets[3].frame.width]).toEqual([6, 800]);
  // The layer and the sprite that shows its result.
  expect(scene.children.length).toBe(2);

  for (const Switch of Switches) Switch(false);
  // The frames since the last check have recorded passes too.
  passes.length = 0;
  director.step(0.02);
  expect([passes, scene.children]).toEqual([[], [layer]]);
  scene.destroy();
});

test('the negative effect blinks, and begins with the negative', () => {
  let now = 1000;
  vi.spyOn(TimerUtil, 'GetTimer').mockImplementation(() => now);
  const effect = new EffectNegative();
  const seen = Array.from({ length: 4 }, () => {
    effect.OnFrame();
    now += 201;
    return effect.bIsNegative;
  });
  expect(seen).toEqual([true, false, true, false]);
  // The fourth frame has left the effect in its normal phase, so it is `Active` that brings the
  // negative back.
  effect.Active(true);
  expect(effect.bIsNegative).toBe(true);
});
