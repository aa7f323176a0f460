import { patch } from '../../../../test/patch.ts';
import '#platform/headless';
import { beforeEach, expect, test, vi } from 'vitest';
import { LoadMgr } from '#engine/loader/loadMgr';
import { TimerUtil } from '#engine/utils/timerUtil';
import { UIUtil } from '#engine/utils/uiUtil';
import { Mgr } from '#game/main/mgr';
import { Node } from '#platform/node';
import { DengLuPanelExt } from './dengLuPanelExt';

beforeEach(() => {
  patch(Mgr, { tips: { ClearRisingNotices() {} } });
});

test('the progress bar creeps on by itself, catches up after a step, and is full only when all steps are done', () => {
  TimerUtil.Init();
  const shownPercents: number[] = [];
  vi.spyOn(UIUtil, 'ConnectLabelText').mockImplementation((() => {}) as never);
  const panel = new DengLuPanelExt();
  patch(panel, { imgJiaZai1: {}, prog1: { setPercent: (percent: number) => shownPercents.push(percent) } });
  const FramesUntilFull = () => {
    shownPercents.length = 0;
    while (shownPercents.at(-1) !== 100) TimerUtil.OnFrame(0.016);
    return shownPercents.length;
  };
  panel.ShowProgress(8);
  expect(shownPercents).toEqual([0]);
  // A second progress bar replaces the first.
  panel.ShowProgress(8);
  shownPercents.length = 0;
  for (let frame = 0; frame < 600; frame++) TimerUtil.OnFrame(0.016);
  expect(shownPercents.every((percent, i) => !i || percent > shownPercents[i - 1])).toBe(true);
  expect(shownPercents.at(-1)).toBeGreaterThan(80);
  expect(shownPercents.at(-1)).toBeLessThan(100);
  panel.ShowProgress(8);
  panel.SetProgress(8);
  expect(FramesUntilFull()).toBe(45);
  TimerUtil.OnFrame(0.016);
  expect(shownPercents.at(-1)).toBe(100);
});

test('while files fail to load, a text says so, and after a while the player is asked once whether to restart', () => {
  const [AskPlayer, WithdrawDialog] = [vi.fn(), vi.fn()];
  patch(Mgr, { tips: { AskPlayer, WithdrawDialog, ClearRisingNotices() {} } });
  const panel = new DengLuPanelExt();
  const shownTexts: string[] = [];
  patch(panel, {
    imgJiaZai1: {},
    prog1: { setPercent() {} },
    labNum1: {},
    labSpeed1: { SetString: (text: string) => shownTexts.push(text) },
  });
  const clock = vi.spyOn(TimerUtil, 'GetTimer').mockReturnValue(0);
  panel.ShowProgress(4);
  clock.mockReturnValue(20_000);
  panel.ProgressUpdate();
  LoadMgr.failureCount++;
  panel.ProgressUpdate();
  expect(AskPlayer).not.toHaveBeenCalled();
  clock.mockReturnValue(50_000);
  panel.ProgressUpdate();
  panel.ProgressUpdate();
  expect(AskPlayer).toHaveBeenCalledTimes(1);
  expect(WithdrawDialog).not.toHaveBeenCalled();
  panel.OnHide();
  expect(WithdrawDialog.mock.calls).toEqual([[AskPlayer.mock.calls[0][0]]]);
  panel.ShowProgress(4);
  expect(shownTexts).toEqual(['文件没有到齐，正在重试', '正在进入江湖']);
  clock.mockRestore();
});

test('what the loading screen covers isn’t drawn until it closes', () => {
  const panel = new DengLuPanelExt();
  patch(panel, { imgJiaZai1: {}, prog1: { setPercent() {} }, labNum1: {} });
  const [world, windows, below, above] = Array.from({ length: 4 }, () => new Node());
  const scene = new Node();
  for (const [i, layer] of [world, windows].entries()) scene.addChild(layer, i);
  for (const [i, node] of [below, panel, above].entries()) windows.addChild(node, i);
  const areDrawn = () => [world, windows, below, above].map(({ isDrawn }) => isDrawn);
  panel.ShowProgress(8);
  expect(areDrawn()).toEqual([false, true, false, true]);
  panel.OnHide();
  expect(areDrawn()).toEqual([true, true, true, true]);
});
