import '#platform/headless';
import { beforeEach, expect, test, vi } from 'vitest';
import { MUILabel } from '#engine/ui/base/label';
import { TimerUtil } from '#engine/utils/timerUtil';
import { Node } from '#platform/node';
import { Scene } from '#platform/scene';
import { Mark } from './mark';

let scene: Scene;
let letters = 0;
const Count = vi.fn(() => letters);

beforeEach(() => {
  scene = new Scene();
  scene.enter();
  letters = 0;
  Count.mockClear();
});

function Dot(parent: Node = scene): Node {
  const dot = new Node();
  parent.addChild(dot);
  return dot;
}

test('dot and number follow the count, which is made once a frame after any number of changes', () => {
  const mark = new Mark(Count);
  const [dot, label] = [Dot(), new MUILabel()];
  mark.ShowOnDot(dot, label);
  expect([dot.visible, label.GetString()]).toEqual([false, '']);
  for (letters = 0; letters < 3; letters++) mark.Changed();
  TimerUtil.OnFrame(0.02);
  TimerUtil.OnFrame(0.02);
  expect([dot.visible, label.GetString(), Count.mock.calls.length]).toEqual([true, '3', 2]);
  letters = 0;
  mark.Changed();
  expect(mark.count).toBe(0);
});

test('a closed window causes no counting, and its dot is right when it opens', () => {
  const mark = new Mark(Count);
  const window = Dot();
  const dot = Dot(window);
  mark.ShowOnDot(dot);
  window.visible = false;
  letters = 2;
  mark.Changed();
  TimerUtil.OnFrame(0.02);
  expect([dot.visible, Count.mock.calls.length]).toEqual([false, 1]);
  window.visible = true;
  TimerUtil.OnFrame(0.02);
  expect(dot.visible).toBe(true);
  window.destroy();
  mark.Changed();
  TimerUtil.OnFrame(0.02);
  expect(Count).toHaveBeenCalledTimes(2);
});

test('a mark that adds others changes with them; a new session counts all again', () => {
  const mark = new Mark(Count);
  const asked = new Mark(() => true);
  const social = new Mark(() => mark.count + asked.count);
  const dot = Dot();
  new Mark(() => social.count > 1).ShowOnDot(dot);
  expect([social.count, dot.visible]).toEqual([1, false]);
  letters = 4;
  mark.Changed();
  TimerUtil.OnFrame(0.02);
  expect([social.count, dot.visible]).toEqual([5, true]);
  letters = 0;
  Mark.RecountAll();
  TimerUtil.OnFrame(0.02);
  expect([social.count, dot.visible]).toEqual([1, false]);
});
