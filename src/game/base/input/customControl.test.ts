import { patch } from '../../../../test/patch.ts';
import '#platform/headless';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { EnumActionType } from '#engine/animation/animationDefine';
import { TimerUtil } from '#engine/utils/timerUtil';
import { Mgr } from '#game/main/mgr';
import { Node } from '#platform/node';
import type { Point } from '#platform/point';
import { CustomControl, DirectionOf } from './customControl';

const { STAND, JUMP, MOVEMOMENT } = EnumActionType;
const radius = 50;
const home = { x: 60, y: 40 };
let now = 0;
let base: Node;
let knob: Node;
let state: number;
let cell: Point;
let canRun: boolean;
const runs: Point[] = [];
const stopped = vi.fn();

beforeEach(() => {
  vi.spyOn(TimerUtil, 'GetTimer').mockImplementation(() => now);
  TimerUtil.Init();
  runs.length = 0;
  stopped.mockClear();
  [base, knob, state, cell, canRun] = [new Node(), new Node(), STAND, { x: 20, y: 20 }, true];
  base.setContentSize(2 * radius, 2 * radius);
  base.setPosition(home.x, home.y);
  base.addChild(knob);
  new Node().addChild(base);
  const oCtrlAutoPath = { StopAutoPath() {}, RunToPt: (point: Point) => runs.push(point) };
  const player = {
    oCtrlAutoPath,
    SetActiveState() {},
    GetGridPt: () => cell,
    IsCanDoRun: () => canRun,
    CheckState: (type: number) => type === state,
    TryDoStand() {},
  };
  patch(Mgr, {
    mainPlayer: player,
    sceneAction: { oCtrlObject: player },
    sceneMap: { oMapGrid: { nGridWMax: 40, nGridHMax: 30 } },
    player: { DropPlans: vi.fn(), ShowShortChatState() {} },
    map: { SendReqPlayerStopMessage: stopped },
  });
  const button = { OnClick() {} };
  CustomControl.Init({ handBgImg: base, hightLightHandImg: knob, btnTab: button, skillArry: [] } as never);
});
afterEach(() => {
  CustomControl.ResetHandleBgPosition();
  vi.restoreAllMocks();
});

function Pass(ms: number): void {
  for (const end = now + ms; now < end; ) {
    now += 20;
    TimerUtil.OnFrame(0.02);
  }
}

/** A touch begins at (300, 200) and moves by `x` and `y`. */
function Drag(x: number, y: number): void {
  CustomControl.InitHandlePosition({ x: 300, y: 200 });
  CustomControl.HandleMoving({ x: 300 + x, y: 200 + y });
}

test('the eight directions have equal angles', () => {
  const counts = new Array(8).fill(0);
  for (let angle = -180; angle < 180; angle += 0.5) counts[DirectionOf(angle)]++;
  expect(Math.max(...counts) - Math.min(...counts)).toBeLessThan(3);
  expect([0, 45, 90, 135, 180, -135, -90, -45].map(DirectionOf)).toEqual([2, 1, 0, 7, 6, 5, 4, 3]);
});

test('the joystick appears at the touch, and follows it if that moves far outside', () => {
  Drag(30, 0);
  expect([base.x, base.y, knob.x, knob.y]).toEqual([250, 150, radius + 30, radius]);
  CustomControl.HandleMoving({ x: 300 + radius + 60, y: 200 });
  expect([base.x, knob.x]).toEqual([250, 2 * radius]);
  CustomControl.HandleMoving({ x: 300 + radius + 70, y: 200 });
  expect(base.x).toBe(260);
  CustomControl.ResetHandleBgPosition();
  // A move after a double tap, which only stops the player.
  CustomControl.HandleMoving({ x: 900, y: 300 });
  expect([base.x, base.y, knob.x, knob.y]).toEqual([home.x, home.y, radius, radius]);
  expect(Mgr.player.DropPlans).toHaveBeenCalled();
});

test('a held joystick orders a run now and then, at once after a turn, and never off the map', () => {
  Drag(0, -30);
  Pass(120);
  CustomControl.isWaitRunSuccess = false;
  expect(runs).toEqual([{ x: 20, y: 26 }]);
  cell = { x: 20, y: 27 };
  Pass(400);
  expect(runs).toHaveLength(1);
  Pass(300);
  expect(runs.slice(1)).toEqual([{ x: 20, y: 29 }]);
  CustomControl.HandleMoving({ x: 260, y: 200 });
  Pass(120);
  expect(runs.slice(2)).toEqual([{ x: 14, y: 27 }]);
  // Until the run has gone out to the server it is tried again.
  Pass(200);
  expect(runs.length).toBeGreaterThan(3);
});

test('after letting go, the same direction starts a new run at once', () => {
  Drag(0, 30);
  Pass(120);
  CustomControl.isWaitRunSuccess = false;
  CustomControl.ResetHandleBgPosition();
  Drag(0, 30);
  Pass(120);
  expect(runs).toHaveLength(2);
});

test('a held joystick lets the player run on as soon as an attack is over', () => {
  Drag(0, 30);
  Pass(120);
  CustomControl.isWaitRunSuccess = false;
  canRun = false;
  Pass(1300);
  canRun = true;
  Pass(120);
  expect(runs).toHaveLength(2);
});

test.each([
  ['stops a run', STAND, true, 1],
  ['does not stop a jump', JUMP, true, 0],
  ['does not stop a flight', MOVEMOMENT, true, 0],
  ['sends nothing during a map change', STAND, false, 0],
])('letting go of the joystick %s', (_what, action, isControlled, stops) => {
  Drag(30, 0);
  state = action;
  if (!isControlled) Mgr.sceneAction.oCtrlObject = null;
  CustomControl.ResetHandleBgPosition();
  expect(stopped).toHaveBeenCalledTimes(stops);
  Pass(1000);
  expect(runs).toEqual([]);
});
