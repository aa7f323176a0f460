/*
 * Tests rain and snow by moving actions and timers forward by hand. Drops land in a real scene
 * whose children the tests count and inspect, and the player is a variable read through a
 * callback, so a test can take it away.
 */
import '#platform/headless';
import { createCanvas } from '@napi-rs/canvas';
import { beforeEach, expect, test } from 'vitest';
import { TimerUtil } from '#engine/utils/timerUtil';
import { actions } from '#platform/actionRunner';
import type { Node } from '#platform/node';
import type { Point } from '#platform/point';
import { Scene } from '#platform/scene';
import type { Sprite } from '#platform/sprite';
import { frameCache, SpriteFrame } from '#platform/spriteFrame';
import { textureFromCanvas } from '#platform/texture';
import { winSize } from '#platform/winSize';
import { ParticleRain } from './particleRain';

// The drops look up their pictures by these names, so both must be in the cache first.
for (const name of ['public/weather/rain.png', 'public/weather/snow.png'])
  frameCache.add(name, new SpriteFrame(textureFromCanvas(createCanvas(4, 4) as never), { name }));

let scene: Scene;
let player: Point | null;
let rain: ParticleRain;

beforeEach(() => {
  scene = new Scene();
  scene.enter();
  player = { x: 1000, y: -500 };
  rain = new ParticleRain(
    () => player,
    (drop: Node) => scene.addChild(drop),
  );
});

/** In steps of a wave's interval. */
function AdvanceWaves(waves: number): void {
  for (let i = 0; i < waves; i++) {
    // Actions go first, so drops that finish in this step are back in the pool before the next
    // wave needs them.
    actions.step(0.3);
    TimerUtil.OnFrame(0.3);
  }
}

test('drops fall around the player, and their sprites are reused', () => {
  rain.PlayRain();
  AdvanceWaves(1);
  expect(scene.children).toHaveLength(50);
  for (const { x, y } of scene.children) {
    expect(Math.abs(x - 1000)).toBeLessThanOrEqual(0.75 * winSize.width);
    expect(y + 500).toBeGreaterThanOrEqual(0);
    expect(y + 500).toBeLessThan(1.5 * winSize.height);
  }
  AdvanceWaves(100);
  // 101 waves started 5050 drops, but each lives for 0.9 to 1.4 s including its fade, so only
  // three to five waves exist at once.
  expect(scene.children.length).toBeGreaterThan(150);
  expect(scene.children.length).toBeLessThan(400);
  rain.StopPlay();
  AdvanceWaves(6);
  // The 1.8 s outlast every fall, and what is left are the 100 drops that the pool keeps.
  expect(scene.children).toHaveLength(100);
  expect(scene.children.every(({ opacity }) => opacity === 0)).toBe(true);
});

test('rain cannot change to snow until it is stopped, and its settings last until then', () => {
  rain.PlayRain();
  rain.PlaySnow();
  rain.SetCountRange(3);
  rain.SetWind(0);
  AdvanceWaves(1);
  const names = () => scene.children.map((drop) => (drop as Sprite).frame?.name);
  expect(names()).toEqual(Array(3).fill('public/weather/rain.png'));
  // toBe tells 0 from -0, so the rotation must be a plain 0 without wind.
  expect(scene.children[0].rotation).toBe(0);
  rain.StopPlay();
  AdvanceWaves(6);
  rain.PlaySnow();
  AdvanceWaves(1);
  // The count is back from 3 to 50, and the three old sprites are among the 50.
  expect(scene.children).toHaveLength(50);
  expect(new Set(names())).toEqual(new Set(['public/weather/snow.png']));
  rain.StopPlay();
});

test('without a player nothing falls', () => {
  player = null;
  rain.PlayRain();
  AdvanceWaves(3);
  expect(scene.children).toHaveLength(0);
  rain.StopPlay();
});
