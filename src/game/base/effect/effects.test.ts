/*
 * Runs the effects against a hand-driven clock and checks where they are, when they end and what
 * returns to the pools. `beforeEach` builds a fresh scene and patches the clock, the animation
 * loader and `Mgr`; a test then shows an effect and calls `Pass`, which moves the clock and the
 * timers together. Pools and lists are static and outlive a test, so pool sizes are compared with
 * a count taken just before, and `afterEach` ends knockbacks that still run.
 */
import { patch } from '../../../../test/patch.ts';
import '#platform/headless';
import { createCanvas } from '@napi-rs/canvas';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { LoadMgr } from '#engine/loader/loadMgr';
import { UIRes } from '#engine/ui/base/uiRes';
import { TimerUtil } from '#engine/utils/timerUtil';
import { Mgr } from '#game/main/mgr';
import { DropGoodsModMgr } from '#game/module/drop/dropEffectModMgr';
import { Node } from '#platform/node';
import { Scene } from '#platform/scene';
import type { Sprite } from '#platform/sprite';
import { SpriteFrame } from '#platform/spriteFrame';
import { textureFromCanvas } from '#platform/texture';
import { BlurShadowEffect } from './blurShadowEffect';
import { DragonEffect } from './dragonEffect';
import { EffectUtil } from './effectUtil';
import { FlyBackEffect } from './flyBackEffect';
import { SceneTouchEffectLayer } from './sceneTouchEffectLayer';
import { SkillEffect } from './skillEffect';

/**
 * In milliseconds. `Pass` moves in whole frames, so a time is rounded up to a multiple of 20.
 */
const frame = 20;
let now: number;
let layer: Node;
let scene: Scene;
/**
 * What `FindObject` returns for whatever id it is asked. It is read at the time of the call, so
 * setting it to null in mid-flight makes the target vanish.
 */
let target: Figure | null;

/**
 * Carries the fields that the effects read from a scene object. The animation's `frame` is null,
 * so a trail adds no after-images for it.
 */
class Figure extends Node {
  nGid = 7;
  nMoveSpeed = 200;
  nCurDirection = 2;
  height0 = 0;
  highest = 0;
  flyEffect: FlyBackEffect | null = null;
  oAnimGroup = { oBaseAnimObj: { frame: null, flipX: false } };

  constructor(x: number, y: number) {
    super();
    this.setPosition(x, y);
  }

  GetStandHeight = () => 100;

  SetObjectHeightPos(height: number): void {
    this.height0 = height;
    this.highest = Math.max(this.highest, height);
  }
}

beforeEach(() => {
  now = 1_000_000;
  vi.spyOn(TimerUtil, 'GetTimer').mockImplementation(() => now);
  // The loader does nothing and reports nothing, so an effect has to end by time alone.
  vi.spyOn(LoadMgr, 'LoadAnimation').mockImplementation((() => {}) as never);
  scene = new Scene();
  scene.enter();
  layer = new Node();
  scene.addChild(layer);
  target = new Figure(300, -200);
  // Cells from column 20 on are blocked, which is the wall that the knockback test runs into.
  patch(Mgr, {
    sceneObj: { FindObject: () => target },
    sceneMap: { IsGridCanMove: (x: number) => x < 20 },
    sceneLayer: { AddBottom: (node: Node) => layer.addChild(node) },
  });
});

afterEach(() => {
  // Comes before the scene goes, while the thrown objects still exist. It also empties `oList`,
  // whose length the tests expect to be 0.
  FlyBackEffect.DisposeAll();
  scene.destroy();
  vi.restoreAllMocks();
});

/**
 * The clock moves before the timers run, so a callback already sees the time at the end of its
 * frame. The clock counts milliseconds, while `OnFrame` takes seconds.
 */
function Pass(ms: number): void {
  for (let left = ms; left > 0; left -= frame) {
    now += frame;
    TimerUtil.OnFrame(frame / 1000);
  }
}

/**
 * The type drops the first two parameters of `Create`, which are fixed here, so the remaining
 * options stay checked against its signature.
 */
function Shown(...rest: Parameters<typeof SkillEffect.Create> extends [unknown, unknown, ...infer R] ? R : never) {
  const effect = SkillEffect.Create(11, EffectUtil.ENUM_TYPE_OTHER, ...rest);
  layer.addChild(effect);
  return effect;
}

// The third option is the lifetime and the fifth the delay: 500 ms after a delay of 200 ms ends at
// about 700, between the limits 680 and 760.
test.each([
  ['one pass', [false], 2900, 3100],
  ['its time', [true, 0, 500], 480, 540],
  ['its time after a delay', [true, 0, 500, 1, 200], 680, 760],
] as const)('an effect ends after %s, even if its pictures never load', (_name, options, stays, gone) => {
  const effect = Shown(...(options as [boolean]));
  Pass(stays);
  expect(effect.parent).toBe(layer);
  Pass(gone - stays);
  expect([effect.parent, effect.bCahce]).toEqual([null, true]);
});

test('an endless effect stays until it is deleted, goes to the pool once, and is reset there', () => {
  const effect = Shown();
  Pass(60_000);
  expect([effect.parent, effect.sCurActionName]).toEqual([layer, 'stand5']);
  // Rotation, flight and scale are changed first, so that the reset has something to undo.
  effect.bNeedRotate = true;
  effect.SetTweenMoveToDir(null, { x: 500, y: 0 }, {}, 1000);
  effect.SetScale(3);
  const idle = SkillEffect.pool.GetNum();
  SkillEffect.Delete(effect);
  // The second call must do nothing. An effect that was in the pool twice could be handed to two
  // owners at once.
  SkillEffect.Delete(effect);
  expect(SkillEffect.pool.GetNum()).toBe(idle + 1);
  const again = Shown(false, -1);
  expect(again).toBe(effect);
  const { rotation, scale, x, y, nTweenType, bNeedRotate, nCurDirection } = again;
  expect([rotation, scale, x, y, nTweenType, bNeedRotate, nCurDirection]).toEqual([0, 1, 0, 0, 0, false, 0]);
});

test('a long fight reuses the effects of its beginning', () => {
  const seen = new Set<SkillEffect>();
  const shown: SkillEffect[] = [];
  let early = 0;
  for (let i = 0; i < 1000; i++) {
    const effect = SkillEffect.Create(101, 1);
    layer.addChild(effect);
    seen.add(effect);
    shown.push(effect);
    // At most 41 effects are out at a time. By round 100 that window has turned over more than
    // once, so a larger count at the end would mean that deleted effects are not being reused.
    if (shown.length > 40) SkillEffect.Delete(shown.shift());
    if (i === 100) early = seen.size;
  }
  expect(seen.size).toBe(early);
});

test('an effect that was destroyed with its screen does not go to the pool', () => {
  const effect = Shown();
  layer.destroy();
  // Counted after the layer is destroyed, so that only the call to `Delete` is measured.
  const idle = SkillEffect.pool.GetNum();
  SkillEffect.Delete(effect);
  expect(SkillEffect.pool.GetNum()).toBe(idle);
});

// With y growing downward, 0 degrees points up and the angle grows clockwise: (9, 9) is down to
// the right and gives 135. The numbers are compared as they are, not modulo 360, so left must be
// -90 and not 270. A zero vector gives 0.
test.each([
  [0, 0, 0],
  [0, -9, 0],
  [9, -9, 45],
  [9, 0, 90],
  [9, 9, 135],
  [0, 9, 180],
  [-9, 9, 225],
  [-9, 0, -90],
  [-9, -9, -45],
])('an effect that flies towards %i, %i turns by %i degrees', (x, y, degrees) => {
  expect(Shown().GetRotation({ x, y })).toBeCloseTo(degrees);
});

test.each([
  ['whose time is up', () => {}, 1000],
  ['whose target is gone', () => (target = null), 500],
  ['that has reached its target', () => target!.setPosition(150, -150), 500],
])('a flight %s reports its end once and is removed', (_name, change, after) => {
  const ended = vi.fn();
  SkillEffect.onTweenEnd = ended;
  const skill = {};
  // The negative lifetime leaves the flight as the only thing that can end the effect.
  const effect = Shown(true, 0, -1);
  effect.bNeedRotate = true;
  effect.SetTweenMoveToTarget(new Figure(0, 0), target as never, skill, 1000);
  // The target stands at (300, -200) and is 100 high, so its middle is (300, -150). After 480 of
  // 1000 ms the effect should be at (144, -72), and both quotients come to 1.
  Pass(480);
  // Half the way to the middle of the target.
  expect([effect.x / 0.48 / 300, effect.y / 0.48 / -150]).toEqual([expect.closeTo(1), expect.closeTo(1)]);
  expect(effect.rotation).toBeGreaterThan(90);
  change();
  Pass(after - 480 + 2 * frame);
  // A further second would bring out a second report. The two 7s are the ids of the shooter and
  // the target, and they are expected even when the target is gone.
  Pass(1000);
  expect(ended.mock.calls).toEqual([[effect, skill, 7, 7]]);
  expect(effect.parent).toBeNull();
  // The callback is static and not a spy on a method, so `restoreAllMocks` would leave it set for
  // later tests.
  SkillEffect.onTweenEnd = null;
});

// The last number is the farthest distance in pixels: 140 + 110 = 250, times 1.3 = 325 in a storm.
// The wall stops the third body within 99. The killer stands 50 to the left at the same height, so
// the flight runs along x only.
test.each([
  ['thrown', 0, 450, 250],
  ['thrown by a storm', 1, 450, 325],
  ['stopped by a wall', 0, 900, 99],
])('a killed monster is %s in two hops', (_name, type, x, most) => {
  const body = new Figure(x, -100);
  FlyBackEffect.Create(new Figure(x - 50, -100), body, type);
  // The first hop takes 140 / (200 * 2) s = 350 ms, so at 200 ms the body is just past its peak of
  // about 46.
  Pass(200);
  expect(body.height0).toBeGreaterThan(40);
  Pass(1000);
  expect(body.x - x).toBeLessThanOrEqual(most);
  expect(body.x - x).toBeGreaterThan(most * 0.8);
  expect([body.height0, body.flyEffect, FlyBackEffect.oList.length]).toEqual([0, null, 0]);
});

test('a map change ends a knockback', () => {
  const body = new Figure(450, -100);
  const flight = FlyBackEffect.Create(new Figure(400, -100), body, 0);
  Pass(100);
  FlyBackEffect.DisposeAll();
  // The flight is already back in the pool, so ending it again must change nothing.
  flight.OnFlyEnd();
  const { x } = body;
  Pass(500);
  expect([body.x, body.flyEffect, FlyBackEffect.oList.length]).toEqual([x, null, 0]);
});

test('coins are removed with their monster, and do not appear on the next one in that object', () => {
  const coins = new DropGoodsModMgr();
  const beast = new Figure(0, 0);
  layer.addChild(beast);
  coins.Show(beast, coins._gold_type, 12);
  Pass(400);
  expect(beast.children.length).toBe(12);
  coins.Show(beast, coins._gold_type, 12);
  // The monster leaves before the second batch has had a frame, and its object is later shown
  // again, as happens when it is reused. Coins of either batch must not turn up on it.
  beast.removeFromParent(false);
  Pass(400);
  layer.addChild(beast);
  expect(beast.children.length).toBe(0);
});

test('coins that flew out before their picture had loaded have it the next time', () => {
  const coins = new DropGoodsModMgr();
  const beast = new Figure(0, 0);
  // Reads the coin's picture before the monster leaves, since its coins go with it.
  const FlyOut = () => {
    layer.addChild(beast);
    coins.Show(beast, coins._gold_type, 1);
    Pass(400);
    const { frame: picture } = beast.children[0] as Sprite;
    beast.removeFromParent(false);
    return picture;
  };
  // No picture is available yet, so the coin flies out blank. The second flight must ask for the
  // picture again instead of keeping that null.
  expect(FlyOut()).toBeNull();
  const picture = new SpriteFrame(textureFromCanvas(createCanvas(8, 8) as never));
  vi.spyOn(UIRes, 'GetResByUrl').mockReturnValue(picture);
  expect(FlyOut()).toBe(picture);
});

// Direction 2 puts the dragon's place at (-100, +40) from the player. The test takes 2820 ms up to
// the disposal, less than the 3000 ms after which the dragon may hide at the earliest; longer
// waits would make it depend on chance.
test('a dragon follows only when its player is far away, and jumps after a leap', () => {
  const player = new Figure(1000, -1000);
  const dragon = new DragonEffect(player);
  layer.addChild(dragon);
  dragon.SetModelId(1);
  const Place = () => [Math.round(dragon.x - player.x), Math.round(dragon.y - player.y)];
  expect(Place()).toEqual([-100, 40]);
  // 240 is below the 250 at which following begins; the 20 added later make it 260.
  player.x += 240;
  Pass(400);
  expect(dragon.x).toBe(900);
  player.x += 20;
  Pass(2400);
  expect(Math.abs(dragon.x - player.x + 100)).toBeLessThan(5);
  player.x += 700;
  Pass(frame);
  expect(Place()).toEqual([-100, 40]);
  const timers = TimerUtil._lengthOfListener;
  dragon.Dispose();
  Pass(frame);
  // The two timers are the one for following and the one for hiding. The one for showing again
  // runs only while the dragon is hidden.
  expect(TimerUtil._lengthOfListener).toBe(timers - 2);
});

test('the trail of an object ends though its id has changed', () => {
  const runner = new Figure(0, 0);
  BlurShadowEffect.StartShadow(runner as never);
  runner.nGid = 0;
  BlurShadowEffect.StopShadow(runner as never);
  // Covers at least two updates of the trail, which come every 0.12 s. Having no after-images left
  // to fade, it ends at the first one after the stop.
  Pass(300);
  expect(BlurShadowEffect.count).toBe(0);
});

// The ripple appears a frame after the touch, which leaves time for `CancelMark` to withdraw it.
// Of two touches in one frame the first counts, hence x = 20.
test('a touch on a screen makes one ripple, which is reused; one on the map makes none', () => {
  const ripples = new SceneTouchEffectLayer();
  scene.addChild(ripples);
  const Touch = (x: number) => ripples.onTouchBegan({ x, y: 5 } as never);
  Touch(10);
  ripples.CancelMark();
  Pass(frame);
  expect(ripples.children.length).toBe(0);
  Touch(20);
  Touch(30);
  Pass(frame);
  const [ripple] = ripples.children;
  expect(ripples.children.map(({ x, y }) => [x, y])).toEqual([[20, 5]]);
  ripples.CallbackAnimationPlayEnd(ripple as never);
  Pass(200);
  Touch(40);
  Pass(frame);
  // `ripple` is the object from the first touch, so finding it at 40 proves that it was reused.
  expect([ripples.children.length, ripple.x, ripple.visible]).toEqual([1, 40, true]);
});
