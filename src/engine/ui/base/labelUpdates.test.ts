import '#platform/headless';
import { beforeEach, expect, test, vi } from 'vitest';
import { TimerUtil } from '#engine/utils/timerUtil';
import { Scene } from '#platform/scene';
import { MUILabel } from './label';
import { UIHooks } from './uiHooks';

let now = 0;
let owned = 0;
let label: MUILabel;
const text = () => label.GetString();
const advanceSeconds = (seconds: number) => {
  now += seconds;
  TimerUtil.OnFrame(0.02);
};

beforeEach(() => {
  vi.spyOn(UIHooks, 'ServerTime').mockImplementation(() => now);
  vi.spyOn(UIHooks, 'OwnedCount').mockImplementation(() => owned);
  const scene = new Scene();
  scene.enter();
  label = new MUILabel();
  scene.addChild(label);
});

test('a countdown follows the server clock, and calls `done` once', () => {
  const done = vi.fn();
  label.CountTo(now + 2.5, { format: (seconds) => `${seconds}秒`, done });
  expect(text()).toBe('3秒');
  advanceSeconds(1);
  expect(text()).toBe('2秒');
  advanceSeconds(9);
  expect([text(), done.mock.calls.length]).toEqual(['0秒', 0]);
  for (let i = 0; i < 3; i++) advanceSeconds(0);
  expect(done).toHaveBeenCalledTimes(1);
});

test('a countdown can be started again in `done`', () => {
  label.CountTo(now, { done: () => label.CountTo(now + 5) });
  advanceSeconds(0);
  expect(text()).toBe('5');
  advanceSeconds(1);
  expect(text()).toBe('4');
});

test('a price follows what the player has, until the label says something else', () => {
  owned = 3;
  label.SetCost({ model: 1001, num: 5 });
  expect(text()).toMatch(/<font color="#\w+">3\/5<\/font>/);
  owned = 7;
  advanceSeconds(0);
  expect(text()).toBe('7/5');
  label.SetText('已满级');
  owned = 8;
  advanceSeconds(0);
  expect(text()).toBe('已满级');
});
