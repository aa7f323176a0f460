import { patch } from '../../../../test/patch.ts';
import '#platform/headless';
import { expect, test } from 'vitest';
import { TimerUtil } from '#engine/utils/timerUtil';
import { Mgr } from '#game/main/mgr';
import { director } from '#platform/director';
import { Node } from '#platform/node';
import { Scene } from '#platform/scene';
import { ParticleEffect } from './particleEffect';

const frame = 0.05;

function Pass(seconds: number): void {
  for (let i = Math.round(seconds / frame); i > 0; i--) {
    director.step(frame);
    TimerUtil.OnFrame(frame);
  }
}

test('particles appear at a steady rate, move outward, fade, and are reused', () => {
  patch(Mgr, { uiMgr: { GetAsynResByUrl() {}, GetResByUrl: () => null } });
  const scene = new Scene();
  director.runScene(scene);
  const container = new Node();
  scene.addChild(container);
  const emitter = ParticleEffect.Create(container, 'a/star.png', 1, 300, 20, 100);
  emitter.SetAngle(90, 0);
  emitter.SetFade(0.2, 0.6);
  emitter.SetMove(ParticleEffect.Normal);
  emitter.SetRotate(1, 30);
  emitter.Play();
  emitter.Play();
  Pass(0.35);
  const [first] = container.children;
  expect([container.children.length, Math.round(first.y)]).toEqual([1, 20]);
  Pass(0.5);
  expect([Math.round(first.x), first.y]).toEqual([0, expect.closeTo(60, -1)]);
  expect(first.opacity).toBeGreaterThan(150);
  Pass(5);
  expect(container.children.length).toBeLessThanOrEqual(5);
  expect(container.rotation).toBeCloseTo(30 * 5.5, -1);
  emitter.Dispose();
  Pass(1);
  expect(container.children.length).toBe(0);
  emitter.Play();
  Pass(0.4);
  expect(container.children.length).toBe(1);

  // Destroying the screen also stops the timer.
  const timers = TimerUtil._lengthOfListener;
  container.destroy();
  Pass(1);
  expect(TimerUtil._lengthOfListener).toBe(timers - 1);
  scene.destroy();
});
