import '#platform/headless';
import { expect, test, vi } from 'vitest';
import { TimerUtil } from '#engine/utils/timerUtil';
import { UIUtil } from '#engine/utils/uiUtil';
import { DengLuPanelExt } from './dengLuPanelExt';

test('the bar moves on by itself, faster behind a step that is done, and is full only when all are', () => {
  TimerUtil.Init();
  const shown: number[] = [];
  vi.spyOn(UIUtil, 'ConnectLabelText').mockImplementation((() => {}) as never);
  const panel = new DengLuPanelExt();
  Object.assign(panel, { imgJiaZai1: {}, prog1: { setPercent: (percent: number) => shown.push(percent) } });
  const FramesUntilFull = () => {
    shown.length = 0;
    while (shown.at(-1) !== 100) TimerUtil.OnFrame(0.016);
    return shown.length;
  };
  panel.ShowProgress(8);
  expect(shown).toEqual([0]);
  // A second one takes the place of the first, and doesn't run beside it.
  panel.ShowProgress(8);
  shown.length = 0;
  for (let frame = 0; frame < 600; frame++) TimerUtil.OnFrame(0.016);
  expect(shown.every((percent, i) => !i || percent > shown[i - 1])).toBe(true);
  expect(shown.at(-1)).toBeGreaterThan(80);
  expect(shown.at(-1)).toBeLessThan(100);
  panel.ShowProgress(8);
  panel.SetProgress(8);
  expect(FramesUntilFull()).toBe(45);
  TimerUtil.OnFrame(0.016);
  expect(shown.at(-1)).toBe(100);
});
