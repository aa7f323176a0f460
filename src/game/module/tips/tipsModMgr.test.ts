import { patch } from '../../../../test/patch.ts';
import '#platform/headless';
import { createCanvas } from '@napi-rs/canvas';
import { beforeAll, beforeEach, describe, expect, test, vi } from 'vitest';
import { MAnimationMgr } from '#engine/animation/animationMgr';
import { PanelClassDic } from '#engine/ui/base/panelClassDic';
import { TimerUtil } from '#engine/utils/timerUtil';
import { SkillEffect } from '#game/base/effect/skillEffect';
import { Mgr } from '#game/main/mgr';
import { actions } from '#platform/actionRunner';
import { events } from '#platform/events';
import type { Scene } from '#platform/scene';
import { SpriteFrame } from '#platform/spriteFrame';
import { textureFromCanvas } from '#platform/texture';
import { touches } from '#platform/touch';
import { winSize } from '#platform/winSize';
import { createTestStage } from '../../../../test/stage.ts';
import { AlertExt } from './alertExt';
import { SlippingTipsPanelExt } from './slippingTipsPanelExt';
import { TipsEnum } from './tipsEnum';
import { TipsModMgr } from './tipsModMgr';

let scene: Scene;
let nowMs = 1000;

/** Runs the game's actions and timers for some seconds, in frames of 50 ms. */
function passTime(seconds: number): void {
  for (let left = seconds; left > 0.001; left -= 0.05) {
    nowMs += 50;
    actions.step(0.05);
    TimerUtil.OnFrame(0.05);
  }
}

beforeAll(async () => {
  vi.spyOn(console, 'log').mockImplementation(() => {});
  vi.spyOn(TimerUtil, 'GetTimer').mockImplementation(() => nowMs);
  ({ scene } = await createTestStage());
  PanelClassDic.AlertExt = AlertExt;
});

beforeEach(() => {
  for (const child of [...Mgr.uiMgr.GetTipsLayer().children])
    if (child instanceof SlippingTipsPanelExt) child.destroy();
  AlertExt.Clear();
  Mgr.uiMgr.ReleasePanel('AlertExt');
  Mgr.tips = new TipsModMgr();
  patch(Mgr, { msgMgr: { state: 'playing' } });
  passTime(0.05);
});

const dialog = () => Mgr.uiMgr.GetPanelByType('AlertExt')!;
const isDialogOpen = () => Mgr.uiMgr.IsPanelShowByName('AlertExt');
const pressButton = (name: 'btnSure' | 'btnFalse' | 'btnClose') => dialog()[name].ClickCallback(null as never);
const { BUTTON_SURE_AND_FALSE } = TipsEnum;

describe('the dialog', () => {
  test.each([
    ['btnSure', 'yes'],
    ['btnFalse', 'no'],
    ['btnClose', 'no'],
  ] as const)('%s answers "%s" and closes the dialog', (button, answer) => {
    const answers: string[] = [];
    Mgr.tips.AskPlayer(
      '?',
      () => answers.push('yes'),
      () => answers.push('no'),
    );
    pressButton(button);
    expect(answers).toEqual([answer]);
    expect(isDialogOpen()).toBe(false);
  });

  test('a dialog that is opened by an answer stays open', () => {
    Mgr.tips.AskPlayer('first', () => Mgr.tips.ShowMessage('second'));
    pressButton('btnSure');
    expect(isDialogOpen()).toBe(true);
    expect(dialog().labCue.GetString()).toBe('second');
  });

  test('a countdown answers the dialog, and an earlier answer stops the countdown', () => {
    const no = vi.fn();
    AlertExt.Show('?', BUTTON_SURE_AND_FALSE, { _offFunc: no, _offTime: 5 });
    expect(dialog().btnFalse.GetTitleText()).toBe('取消 (4秒)');
    passTime(3.5);
    expect(no).not.toHaveBeenCalled();
    passTime(1);
    expect(no).toHaveBeenCalledOnce();
    expect(isDialogOpen()).toBe(false);

    AlertExt.Show('?', BUTTON_SURE_AND_FALSE, { _offFunc: no, _offTime: 5 });
    pressButton('btnSure');
    passTime(10);
    expect(no).toHaveBeenCalledOnce();

    // The page was in the background for a minute, which arrives as a single frame.
    AlertExt.Show('?', BUTTON_SURE_AND_FALSE, { _offFunc: no, _offTime: 30 });
    nowMs += 60_000;
    TimerUtil.OnFrame(60);
    expect([no.mock.calls.length, isDialogOpen()]).toEqual([2, false]);
  });

  test('of two countdowns only the shorter one answers', () => {
    const [yes, no] = [vi.fn(), vi.fn()];
    AlertExt.Show('?', BUTTON_SURE_AND_FALSE, { _onFunc: yes, _offFunc: no, _onTime: 1, _offTime: 3 });
    passTime(5);
    expect(yes).toHaveBeenCalledOnce();
    expect(no).not.toHaveBeenCalled();
  });

  test('a dialog beside the centre is on screen completely, however often it is shown', () => {
    Mgr.tips.ShowMessage('in the middle');
    const { x } = dialog();
    pressButton('btnSure');
    for (let i = 0; i < 3; i++) AlertExt.Show('beside', undefined, null, 0, true);
    expect(dialog().x).toBe(x + dialog().width);
    expect(dialog().x + dialog().width).toBeLessThanOrEqual(winSize.width);
  });

  test('dialogs are shown one after the other, and no key answers another player', () => {
    const answers: string[] = [];
    const answer = (text: string) => () => void answers.push(text);
    Mgr.tips.AskPlayer('dissolve?', answer('dissolved'));
    Mgr.tips.ShowInvitation('come with us', answer('went along'), answer('stayed'), 30);
    Mgr.tips.AskPlayer('sure?', answer('sure'));
    const shownText = () => dialog().labCue.GetString();
    expect(shownText()).toBe('dissolve?');
    pressButton('btnSure');
    expect(shownText()).toBe('come with us');
    Mgr.uiMgr.Back();
    touches.noteDrawnFrame(Number.NEGATIVE_INFINITY);
    events.emit('keyDown', 'Enter');
    expect(answers).toEqual(['dissolved']);
    pressButton('btnFalse');
    expect(shownText()).toBe('sure?');
    pressButton('btnSure');
    expect([isDialogOpen(), answers]).toEqual([false, ['dissolved', 'stayed', 'sure']]);
  });

  test('Enter answers a dialog only after it has been drawn', () => {
    const yes = vi.fn();
    Mgr.tips.AskPlayer('?', yes);
    events.emit('keyDown', 'Enter');
    expect(yes).not.toHaveBeenCalled();
    touches.noteDrawnFrame(Number.NEGATIVE_INFINITY);
    events.emit('keyDown', 'Enter');
    expect(yes).toHaveBeenCalledOnce();
  });

  test('button titles apply to one dialog only', () => {
    AlertExt.NoEnoughGold(30);
    expect(dialog().btnSure.GetTitleText()).toBe('前往充值');
    expect(dialog().labCue.GetString()).toContain('30元宝');
    pressButton('btnClose');
    Mgr.tips.ShowMessage('ok');
    expect(dialog().btnSure.GetTitleText()).toBe('确定');
  });
});

describe('notices', () => {
  const shownNotices = () =>
    Mgr.uiMgr
      .GetTipsLayer()
      .children.filter((child) => child instanceof SlippingTipsPanelExt) as SlippingTipsPanelExt[];
  const shownTexts = () => shownNotices().map(({ labCue }) => labCue.GetString());

  test('at most three notices are shown, one above the other, the newest at the bottom', () => {
    for (const text of ['1', '2', '3', '4']) Mgr.tips.ShowNotice(text);
    expect(shownTexts()).toEqual(['2', '3', '4']);
    for (let count = 3; count; count = shownNotices().length) {
      passTime(0.1);
      shownNotices().forEach((notice, i, { [i - 1]: above }) => {
        if (above) expect(above.y - notice.y).toBeGreaterThan(0.9 * notice.height);
      });
    }
  });

  test('a notice replaces an earlier one that rises from the same point', () => {
    for (const [text, x] of [
      ['1', 5],
      ['2', 9],
      ['3', 9],
    ] as const)
      Mgr.tips.ShowNotice(text, TipsEnum.TYPE_UP_HIDE, { x, y: 5 });
    expect(shownTexts()).toEqual(['1', '3']);
    passTime(3);
  });

  test('a reused notice is fully visible again', () => {
    Mgr.tips.ShowNotice('a');
    passTime(4);
    Mgr.tips.ShowNotice('b', TipsEnum.TYPE_TOUCH_UP, { x: 100, y: 100 });
    expect(Mgr.tips.slippingPool.GetNum()).toBe(0);
    expect(shownNotices()[0].opacity).toBe(255);
  });

  test.each([
    ['TYPE_STATIC', 3],
    ['TYPE_TOUCH', 5],
    ['TYPE_TOUCH_UP_HIDE', 3.5],
    ['TYPE_TOUCH_UP', 2],
    ['TYPE_ROLE_CENTER', 3],
    ['TYPE_UP_HIDE', 2.5],
    ['TYPE_UPLEFT_HIDE', 1.5],
    ['TYPE_UPRIGHT_HIDE', 3],
    ['TYPE_BOTTOM_HIDE', 3.5],
    ['TYPE_MARQUEE', 10],
  ] as const)('a notice of %s is shown for %d seconds', (type, seconds) => {
    Mgr.tips.ShowNotice('text', TipsEnum[type]);
    passTime(seconds - 0.1);
    expect(shownNotices()).toHaveLength(1);
    passTime(0.4);
    expect(shownNotices()).toEqual([]);
  });

  test('marquee texts run one after the other', () => {
    for (const text of ['1', '2', '3']) Mgr.tips.ShowNotice(text, TipsEnum.TYPE_MARQUEE);
    expect(shownTexts()).toEqual(['1']);
    passTime(10.2);
    expect(shownTexts()).toEqual(['2']);
    passTime(20.5);
    expect(shownNotices()).toEqual([]);
    Mgr.tips.ShowNotice('4', TipsEnum.TYPE_MARQUEE);
    expect(shownTexts()).toEqual(['4']);
  });

  test('touches pass through a notice', () => {
    const pressed = vi.fn(() => true);
    const stop = scene.onTouch({ swallow: true, began: pressed });
    Mgr.tips.ShowNotice('text', TipsEnum.TYPE_BOTTOM_HIDE);
    touches.begin(scene, 1, winSize.width / 2, winSize.height / 2 + 5);
    touches.cancelAll();
    stop();
    expect(pressed).toHaveBeenCalledOnce();
  });

  test('a notice can have a colour of its own', () => {
    Mgr.tips.ShowNotice('red', TipsEnum.TYPE_STATIC, null, 0xff0000);
    Mgr.tips.ShowNotice('too', TipsEnum.TYPE_STATIC, null, '0x00ff00', -1);
    expect(shownTexts()).toEqual(["<font size = '20' color='#ff0000'>red</font>", "<font color='#00ff00'>too</font>"]);
  });
});

test('the animation of combat power gains continues when gains follow each other quickly', () => {
  const texture = textureFromCanvas(createCanvas(1, 1) as never);
  const frames = Array.from({ length: 20 }, (_, i) => new SpriteFrame(texture, { name: `${i}` }));
  const GetDirAnim = () => ({ frames, delay: 0.075 });
  const data = { IsLoaded: () => true, GetDirAnim, aDirAnimList: [0], ReleaseData() {} };
  const pictures = vi.spyOn(MAnimationMgr, 'GetActionData').mockReturnValue(data as never);
  for (let i = 0; i < 4; i++) {
    Mgr.tips.ShowFightpowerChange(3);
    passTime(0.3);
  }
  const effect = Mgr.uiMgr.GetTipsLayer().children.find((child) => child instanceof SkillEffect)!;
  expect(Number(effect.frame!.name)).toBeGreaterThan(7);
  pictures.mockRestore();
});

test('a gain of combat power disappears at a logout', () => {
  const { children } = Mgr.uiMgr.GetTipsLayer();
  const nodesBefore = children.length;
  Mgr.tips.ShowFightpowerChange(3);
  expect(children.length).toBeGreaterThan(nodesBefore);
  Mgr.tips.Reset();
  expect(children).toHaveLength(nodesBefore);
});

test('a separate marquee ends after its run, and the common one continues', () => {
  Mgr.tips.ShowMarquee('first');
  Mgr.tips.ShowMarquee('second');
  const own = new SlippingTipsPanelExt();
  Mgr.uiMgr.GetTipsLayer().addChild(own);
  own.SetData('own', TipsEnum.TYPE_MARQUEE);
  passTime(10.2);
  expect([own.destroyed, Mgr.tips.marqueePanel?.labCue.GetString()]).toEqual([true, 'second']);
});

test('the marquee moves to the upper edge of an open window, also on a wide screen', () => {
  const { width } = winSize;
  winSize.width = 1700;
  Mgr.tips.ShowMarquee('over the game');
  const { y } = Mgr.tips.marqueePanel!;
  Mgr.tips.marqueePanel!.destory();
  vi.spyOn(Mgr.uiMgr, 'VisibleWindows').mockReturnValue([patch(new SlippingTipsPanelExt(), { width: 1334 })]);
  Mgr.tips.ShowMarquee('over a window');
  winSize.width = width;
  expect(Mgr.tips.marqueePanel!.y).toBeGreaterThan(y);
});
