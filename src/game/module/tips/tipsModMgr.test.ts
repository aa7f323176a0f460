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
import { testStage } from '../../../../test/stage.ts';
import { AlertExt } from './alertExt';
import { SlippingTipsPanelExt } from './slippingTipsPanelExt';
import { TipsEnum } from './tipsEnum';
import { TipsModMgr } from './tipsModMgr';

let scene: Scene;
let now = 1000;

/** Lets time go by, frame by frame. */
function pass(seconds: number): void {
  for (let left = seconds; left > 0.001; left -= 0.05) {
    now += 50;
    actions.step(0.05);
    TimerUtil.OnFrame(0.05);
  }
}

beforeAll(async () => {
  vi.spyOn(console, 'log').mockImplementation(() => {});
  vi.spyOn(TimerUtil, 'GetTimer').mockImplementation(() => now);
  ({ scene } = await testStage());
  PanelClassDic.AlertExt = AlertExt;
});

beforeEach(() => {
  for (const child of [...Mgr.uiMgr.GetTipsLayer().children])
    if (child instanceof SlippingTipsPanelExt) child.destroy();
  AlertExt.Forget();
  Mgr.uiMgr.ReleasePanel('AlertExt');
  Mgr.tips = new TipsModMgr();
  pass(0.05);
});

const alert = () => Mgr.uiMgr.GetPanelByType('AlertExt')!;
const isAsking = () => Mgr.uiMgr.IsPanelShowByName('AlertExt');
const press = (name: 'btnSure' | 'btnFalse' | 'btnClose') => alert()[name].ClickCallback(null as never);
const { BUTTON_SURE_AND_FALSE } = TipsEnum;

describe('the message box', () => {
  test.each([
    ['btnSure', 'yes'],
    ['btnFalse', 'no'],
    ['btnClose', 'no'],
  ] as const)('%s answers %s and closes', (button, answer) => {
    const heard: string[] = [];
    Mgr.tips.Ask(
      '?',
      () => heard.push('yes'),
      () => heard.push('no'),
    );
    press(button);
    expect(heard).toEqual([answer]);
    expect(isAsking()).toBe(false);
  });

  test('an answer may lead to the next question, which stays', () => {
    Mgr.tips.Ask('first', () => Mgr.tips.Tell('second'));
    press('btnSure');
    expect(isAsking()).toBe(true);
    expect(alert().labCue.GetString()).toBe('second');
  });

  test('an unanswered question answers itself; whoever is faster stops the countdown', () => {
    const no = vi.fn();
    AlertExt.Show('?', BUTTON_SURE_AND_FALSE, { _offFunc: no, _offTime: 5 });
    expect(alert().btnFalse.GetTitleText()).toBe('取消 (4秒)');
    pass(3.5);
    expect(no).not.toHaveBeenCalled();
    pass(1);
    expect(no).toHaveBeenCalledOnce();
    expect(isAsking()).toBe(false);

    AlertExt.Show('?', BUTTON_SURE_AND_FALSE, { _offFunc: no, _offTime: 5 });
    press('btnSure');
    pass(10);
    expect(no).toHaveBeenCalledOnce();

    // The page sleeps meanwhile, and hears one frame for all of it.
    AlertExt.Show('?', BUTTON_SURE_AND_FALSE, { _offFunc: no, _offTime: 30 });
    now += 60_000;
    TimerUtil.OnFrame(60);
    expect([no.mock.calls.length, isAsking()]).toEqual([2, false]);
  });

  test('of two countdowns only the shorter one answers', () => {
    const [yes, no] = [vi.fn(), vi.fn()];
    AlertExt.Show('?', BUTTON_SURE_AND_FALSE, { _onFunc: yes, _offFunc: no, _onTime: 1, _offTime: 3 });
    pass(5);
    expect(yes).toHaveBeenCalledOnce();
    expect(no).not.toHaveBeenCalled();
  });

  test('beside its place it stands one width to the right and wholly on screen, however often it is shown', () => {
    Mgr.tips.Tell('in the middle');
    const { x } = alert();
    press('btnSure');
    for (let i = 0; i < 3; i++) AlertExt.Show('beside', undefined, null, 0, true);
    expect(alert().x).toBe(x + alert().width);
    expect(alert().x + alert().width).toBeLessThanOrEqual(winSize.width);
  });

  test('a question keeps its place: his own come next, and what others want last', () => {
    const said: string[] = [];
    const Say = (word: string) => () => void said.push(word);
    Mgr.tips.Ask('dissolve?', Say('dissolved'));
    Mgr.tips.Invite('come with us', Say('went along'), Say('stayed'), 30);
    Mgr.tips.Ask('sure?', Say('sure'));
    const asked = () => alert().labCue.GetString();
    expect(asked()).toBe('dissolve?');
    press('btnSure');
    expect(asked()).toBe('sure?');
    press('btnSure');
    expect(asked()).toBe('come with us');
    touches.noteDrawnFrame(Number.NEGATIVE_INFINITY);
    events.emit('keyDown', 'Enter');
    Mgr.uiMgr.Back();
    expect([isAsking(), said]).toEqual([true, ['dissolved', 'sure']]);
    press('btnFalse');
    expect([isAsking(), said.at(-1)]).toEqual([false, 'stayed']);
  });

  test('Enter answers only what has been seen', () => {
    const yes = vi.fn();
    Mgr.tips.Ask('?', yes);
    events.emit('keyDown', 'Enter');
    expect(yes).not.toHaveBeenCalled();
    touches.noteDrawnFrame(Number.NEGATIVE_INFINITY);
    events.emit('keyDown', 'Enter');
    expect(yes).toHaveBeenCalledOnce();
  });

  test('other titles hold for one message', () => {
    AlertExt.NoEnoughGold(30);
    expect(alert().btnSure.GetTitleText()).toBe('前往充值');
    expect(alert().labCue.GetString()).toContain('30元宝');
    press('btnClose');
    Mgr.tips.Tell('ok');
    expect(alert().btnSure.GetTitleText()).toBe('确定');
  });
});

describe('notices', () => {
  const shown = () =>
    Mgr.uiMgr
      .GetTipsLayer()
      .children.filter((child) => child instanceof SlippingTipsPanelExt) as SlippingTipsPanelExt[];
  const words = () => shown().map(({ labCue }) => labCue.GetString());

  test('three stand over one another without touching, the newest at the bottom', () => {
    for (const text of ['1', '2', '3', '4']) Mgr.tips.ShowNotice(text);
    expect(words()).toEqual(['2', '3', '4']);
    for (let count = 3; count; count = shown().length) {
      pass(0.1);
      shown().forEach((notice, i, { [i - 1]: above }) => {
        if (above) expect(above.y - notice.y).toBeGreaterThan(0.9 * notice.height);
      });
    }
  });

  test('of those that rise from one place the newest is read', () => {
    for (const [text, x] of [
      ['1', 5],
      ['2', 9],
      ['3', 9],
    ] as const)
      Mgr.tips.ShowNotice(text, TipsEnum.TYPE_UP_HIDE, { x, y: 5 });
    expect(words()).toEqual(['1', '3']);
    pass(3);
  });

  test('one that has faded comes back fully visible', () => {
    Mgr.tips.ShowNotice('a');
    pass(4);
    Mgr.tips.ShowNotice('b', TipsEnum.TYPE_TOUCH_UP, { x: 100, y: 100 });
    expect(Mgr.tips.slippingPool.GetNum()).toBe(0);
    expect(shown()[0].opacity).toBe(255);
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
  ] as const)('%s is there for %d seconds', (type, seconds) => {
    Mgr.tips.ShowNotice('text', TipsEnum[type]);
    pass(seconds - 0.1);
    expect(shown()).toHaveLength(1);
    pass(0.4);
    expect(shown()).toEqual([]);
  });

  test('announcements run one after another', () => {
    for (const text of ['1', '2', '3']) Mgr.tips.ShowNotice(text, TipsEnum.TYPE_MARQUEE);
    expect(words()).toEqual(['1']);
    pass(10.2);
    expect(words()).toEqual(['2']);
    pass(20.5);
    expect(shown()).toEqual([]);
    Mgr.tips.ShowNotice('4', TipsEnum.TYPE_MARQUEE);
    expect(words()).toEqual(['4']);
  });

  test('a touch goes through', () => {
    const pressed = vi.fn(() => true);
    const stop = scene.onTouch({ swallow: true, began: pressed });
    Mgr.tips.ShowNotice('text', TipsEnum.TYPE_BOTTOM_HIDE);
    touches.begin(scene, 1, winSize.width / 2, winSize.height / 2 + 5);
    touches.cancelAll();
    stop();
    expect(pressed).toHaveBeenCalledOnce();
  });

  test('a colour of its own', () => {
    Mgr.tips.ShowNotice('red', TipsEnum.TYPE_STATIC, null, 0xff0000);
    Mgr.tips.ShowNotice('too', TipsEnum.TYPE_STATIC, null, '0x00ff00', -1);
    expect(words()).toEqual(["<font size = '20' color='#ff0000'>red</font>", "<font color='#00ff00'>too</font>"]);
  });
});

test('who grows stronger several times a second can read that he does', () => {
  const texture = textureFromCanvas(createCanvas(1, 1) as never);
  const frames = Array.from({ length: 20 }, (_, i) => new SpriteFrame(texture, { name: `${i}` }));
  const GetDirAnim = () => ({ frames, delay: 0.075 });
  const data = { IsLoaded: () => true, GetDirAnim, aDirAnimList: [0], ReleaseData() {} };
  const pictures = vi.spyOn(MAnimationMgr, 'GetActionData').mockReturnValue(data as never);
  for (let i = 0; i < 4; i++) {
    Mgr.tips.ShowFightpowerChange(3);
    pass(0.3);
  }
  const words = Mgr.uiMgr.GetTipsLayer().children.find((child) => child instanceof SkillEffect)!;
  expect(Number(words.frame!.name)).toBeGreaterThan(7);
  pictures.mockRestore();
});

test('words that somebody lets run for himself end with their run, and take nobody else’s', () => {
  Mgr.tips.ShowMarquee('first');
  Mgr.tips.ShowMarquee('second');
  const own = new SlippingTipsPanelExt();
  Mgr.uiMgr.GetTipsLayer().addChild(own);
  own.SetData('own', TipsEnum.TYPE_MARQUEE);
  pass(10.2);
  expect([own.destroyed, Mgr.tips.marqueePanel?.labCue.GetString()]).toEqual([true, 'second']);
});

test('announcements leave the rows of an open window alone, also where the screen is wider than it', () => {
  const { width } = winSize;
  winSize.width = 1700;
  Mgr.tips.ShowMarquee('over the game');
  const { y } = Mgr.tips.marqueePanel!;
  Mgr.tips.marqueePanel!.destory();
  vi.spyOn(Mgr.uiMgr, 'VisibleWindows').mockReturnValue([Object.assign(new SlippingTipsPanelExt(), { width: 1334 })]);
  Mgr.tips.ShowMarquee('over a window');
  winSize.width = width;
  expect(Mgr.tips.marqueePanel!.y).toBeGreaterThan(y);
});
