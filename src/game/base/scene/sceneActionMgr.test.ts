import { patch } from '../../../../test/patch.ts';
import '#platform/headless';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { TimerUtil } from '#engine/utils/timerUtil';
import { CustomControl } from '#game/base/input/customControl';
import { Mgr } from '#game/main/mgr';
import type { Touch } from '#platform/touch';
import { SceneMonster } from './obj/sceneMonster';
import type { ScenePlayer } from './obj/scenePlayer';
import { SceneActionMgr } from './sceneActionMgr';

const { onTouchBegan, onTouchMoved, onTouched } = SceneActionMgr;
const Finger = (x: number, y: number, id = 1) => ({ id, x, y, startX: x, startY: y }) as Touch;
let now = 0;
let hit: SceneMonster | ScenePlayer | null = null;
let armed: ReturnType<typeof vi.fn>;
let driven: ReturnType<typeof vi.fn>;
let released: ReturnType<typeof vi.fn>;
const struck = vi.fn();

beforeEach(() => {
  now += 10_000;
  hit = null;
  struck.mockClear();
  vi.spyOn(TimerUtil, 'GetTimer').mockImplementation(() => now);
  armed = vi.spyOn(CustomControl, 'InitHandlePosition').mockImplementation(() => {});
  driven = vi.spyOn(CustomControl, 'HandleMoving').mockImplementation(() => {});
  released = vi.spyOn(CustomControl, 'ResetHandleBgPosition').mockImplementation(() => {});
  const player = { SetActiveState: vi.fn(), StopAutoPath() {}, IsCanDoRun: () => true };
  SceneActionMgr.oCtrlObject = player as never;
  patch(Mgr, {
    mainPlayer: player,
    sceneLayer: { oSceneRoot: { x: -300, y: 1000 } },
    sceneObj: { CheckMouseObj: vi.fn(() => hit) },
    touchEffectLayer: { CancelMark() {} },
    chat: { isChatPanelOpen: false, IsInChatArea: ({ x }: Touch) => x > 1200 },
    map: { flyInMapEndTimer: 0 },
    team: { StopFollowing: vi.fn() },
    monster: { ClickSceneMonster: struck },
    player: { DropPlans: vi.fn(), ShowShortChatState() {}, ClickScenePlayer() {} },
  });
});
afterEach(() => {
  onTouched(Finger(0, 0));
  vi.restoreAllMocks();
});

test('the place of a touch is converted to map pixels', () => {
  onTouchBegan(Finger(500, 400));
  expect(Mgr.sceneObj.CheckMouseObj).toHaveBeenCalledWith({ x: 800, y: 600 });
});

test.each([
  ['the left half', 300, 300, 1],
  ['the right half', 900, 300, 0],
  ['the bottom bar', 400, 90, 0],
  ['the edge below the joystick zone', 200, 105, 0],
])('a drag on %s (%i, %i) steers: %i', (_where, x, y, count) => {
  expect(onTouchBegan(Finger(x, y))).toBe(true);
  expect(driven).not.toHaveBeenCalled();
  onTouchMoved(Finger(x + 9, y));
  onTouched(Finger(x + 9, y));
  expect([armed, driven, released].map((spy) => spy.mock.calls.length)).toEqual([count, count, count]);
});

test('a touch that is reported late starts the joystick where the finger came down', () => {
  onTouchBegan({ ...Finger(300, 300), x: 250 });
  expect(armed.mock.lastCall![0]).toMatchObject({ x: 300, y: 300 });
});

test('a tap on a monster attacks it, but not in the joystick’s area', () => {
  hit = Object.create(SceneMonster.prototype) as SceneMonster;
  onTouchBegan(Finger(300, 400));
  expect(Mgr.player.DropPlans).toHaveBeenCalledOnce();
  expect([struck.mock.calls.length, armed.mock.calls.length]).toEqual([1, 0]);
  onTouchBegan(Finger(150, 200));
  expect([struck.mock.calls.length, armed.mock.calls.length]).toEqual([1, 1]);
});

test('a double tap stops the player; slow taps, or one on the bottom bar, do not', () => {
  const Tap = (x: number, y: number, after: number) => {
    now += after;
    onTouchBegan(Finger(x, y));
    onTouched(Finger(x, y));
    return released.mock.calls.length;
  };
  expect([Tap(900, 300, 0), Tap(900, 300, 250), Tap(400, 50, 50), Tap(900, 300, 100)]).toEqual([0, 0, 0, 1]);
});

test('a second touch does not move or release the joystick', () => {
  onTouchBegan(Finger(300, 300, 1));
  onTouchMoved(Finger(320, 300, 1));
  onTouchBegan(Finger(900, 300, 2));
  onTouchMoved(Finger(950, 300, 2));
  onTouched(Finger(950, 300, 2));
  expect([driven.mock.calls.length, released.mock.calls.length]).toEqual([1, 0]);
});

test('during the fall onto a map only the joystick works', () => {
  SceneActionMgr.oCtrlObject = null;
  Mgr.map.flyInMapEndTimer = 7;
  expect([onTouchBegan(Finger(900, 300)), onTouchBegan(Finger(300, 300))]).toEqual([false, true]);
  onTouchMoved(Finger(320, 300));
  expect([driven.mock.calls.length, vi.mocked(Mgr.sceneObj.CheckMouseObj).mock.calls.length]).toEqual([1, 0]);
});

test.each([
  ['during a map change', () => (SceneActionMgr.oCtrlObject = null), 300],
  ['under the open chat', () => (Mgr.chat.isChatPanelOpen = true), 300],
  ['on the chat text of the bottom bar', () => {}, 1250],
])('the map takes no touch %s', (_when, Set, x) => {
  Set();
  expect(onTouchBegan(Finger(x, 300))).toBe(false);
  expect(armed).not.toHaveBeenCalled();
  expect(Mgr.team.StopFollowing).not.toHaveBeenCalled();
});
