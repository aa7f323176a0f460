import { patch } from '../../../../test/patch.ts';
import '#platform/headless';
import { beforeEach, expect, test, vi } from 'vitest';
import { EnumActionType } from '#engine/animation/animationDefine';
import { Long } from '#engine/net/long';
import { Position } from '#engine/net/position';
import { TimerUtil } from '#engine/utils/timerUtil';
import { Mgr } from '#game/main/mgr';
import type { Message } from '#game/net/protocol';
import type { Point } from '#platform/point';
import { MapModMgr } from './mapModMgr';

const { STAND, RUN, ATTACK, DEAD, MOVEMOMENT } = EnumActionType;
const [mainId, otherId] = [new Long(1), new Long(2)];

/** A player or monster at map pixel (500, 400). */
class Mover {
  x = 500;
  y = -400;
  nMoveSpeed = 200;
  state: number = STAND;
  isMoving = false;
  oCtrlAutoPath = { SetMoveSendLock: vi.fn(), FlyToPath: vi.fn(), OnSetBack: vi.fn(), GoOn: vi.fn() };
  StopMove = vi.fn();
  SetRunWay = vi.fn();
  SetMoveMoment = vi.fn();
  CheckState = (state: number) => state === this.state;
  IsAttackAction = () => this.state === ATTACK;
  IsMoving = () => this.isMoving;
  GetGridPt = () => ({ x: Math.trunc(this.x / 50), y: Math.trunc(-this.y / 50) });
  SetPixPt = ({ x, y }: Point) => patch<object>(this, { x, y });
}

let map: MapModMgr;
let main: Mover;
let other: Mover;
let serverTimeMs = 0;
let sentMessages: Message[] = [];

beforeEach(() => {
  TimerUtil.Init();
  vi.spyOn(console, 'log').mockImplementation(() => {});
  [main, other, serverTimeMs, sentMessages] = [new Mover(), new Mover(), 0, []];
  const objects: Record<number | string, Mover> = { [mainId.toGID()]: main, [otherId.toGID()]: other };
  map = new MapModMgr();
  patch(Mgr, {
    map,
    convoy: { OnMainPlayerChangePosition() {} },
    mainPlayer: main,
    sceneObj: { FindObject: (gid: number) => objects[gid] ?? null },
    login: { ServerTimeCheck: () => serverTimeMs },
    msgMgr: { Send: (message: Message) => sentMessages.push(message) },
    sceneMap: { jumpTransferArr: [{ q_tran_id: 7, q_tran_from_x: 3, q_tran_from_y: 4 }] },
  });
});

test('a position that arrives during the landing becomes the place of the landing', () => {
  patch(Mgr, { sceneAction: { oCtrlObject: null } });
  map.landingCell = { x: 1, y: 1 };
  const showOnMiniMap = vi.fn();
  map.miniMapPanel = { UpdatePos: showOnMiniMap } as never;
  map.RecvResChangePositionMessage(PositionMessage(mainId, 910) as never);
  expect([main.x, map.landingCell]).toEqual([500, { x: 18, y: 8 }]);
  expect(showOnMiniMap).toHaveBeenCalledWith(undefined, 18, 8);
  Mgr.sceneAction.oCtrlObject = main as never;
  map.RecvResChangePositionMessage(PositionMessage(mainId, 910) as never);
  expect(main.x).toBe(910);
});

const PositionMessage = (id: Long, x: number) => ({ personId: id, monsterId: id, position: new Position(x, 400) });

test.each([
  ['the player is near the position and only stops', 'Player', true, STAND, 600, [true], 500],
  ['the player is farther away and is moved there', 'Player', true, STAND, 601, [true], 601],
  ['the end of the player’s own run changes nothing', 'PlayerRunEnd', true, RUN, 900, null, 500],
  ['another player is moved there', 'PlayerRunEnd', false, RUN, 510, [true], 510],
  ['a monster finishes its attack', 'Monster', false, ATTACK, 510, [false], 510],
  ['a monster that is being thrown isn’t stopped', 'Monster', false, MOVEMOMENT, 510, null, 500],
])('a stop from the server: %s', (_what, kind, isMain, state, x, stop, end) => {
  const who = isMain ? main : other;
  who.state = state;
  const message = PositionMessage(isMain ? mainId : otherId, x) as never;
  if (kind === 'Player') map.RecvResPlayerStopMessage(message);
  else if (kind === 'Monster') map.RecvResMonsterStopMessage(message);
  else map.RecvResPlayerRunEndMessage(message);
  if (!stop) expect(who.StopMove).not.toHaveBeenCalled();
  // `StopMove()` without an argument means true.
  else expect(who.StopMove.mock.calls.map(([isFinished = true]) => isFinished)).toEqual(stop);
  expect(who.x).toBe(end);
});

test.each([
  ['another player takes the new path while moving', false, true, STAND, [0x45], true],
  ['the player who is moving keeps the own path', true, true, STAND, [0x45], false],
  ['the player who stands takes the path', true, false, STAND, [0x45], true],
  ['a dead player doesn’t move', false, false, DEAD, [0x45], false],
  ['an empty path stops the movement', false, true, RUN, [], false],
])('a path from the server: %s', (_what, isMain, isMoving, state, codes, isPathTaken) => {
  const who = isMain ? main : other;
  patch(who, { isMoving, state });
  map.SynWaySPath(isMain ? mainId : otherId, new Position(120, 80), codes);
  expect(who.SetRunWay.mock.calls).toEqual(isPathTaken ? [[[{ x: 375, y: 75 }]]] : []);
  expect(who.StopMove).toHaveBeenCalledTimes(codes.length ? 0 : 1);
});

test('messages about objects that aren’t on the client are ignored', () => {
  const nobody = new Long(9);
  map.RecvResSetPositionMessage(PositionMessage(nobody, 1) as never);
  map.RecvResRoundJumpTransMessage(PositionMessage(nobody, 1) as never);
  map.SynWayPath(nobody, { x: 0, y: 0 }, [{ x: 1, y: 1 }]);
});

test.each([
  ['at walking speed it is accepted', false, 1000, 240, true],
  ['faster than walking it isn’t', false, 1000, 260, false],
  ['in a chase it is accepted at jumping speed', true, 1000, 700, true],
  ['faster than jumping it isn’t', true, 1000, 760, false],
  ['before the first heartbeat a small distance is accepted', false, 0, 40, true],
  ['and a larger one isn’t', false, 0, 60, false],
])('the next move must begin where the last one can have led: %s', (_what, isChase, ms, distancePx, isTaken) => {
  map.bFight = isChase;
  map.SendReqNewRunningMessage(main.x, main.y, [{ x: 625, y: -425 }]);
  expect(sentMessages[0]).toMatchObject({
    position: { x: 500, y: 400 },
    positions: [{ x: 625, y: 425 }],
    test: isChase ? 1 : 0,
  });
  expect(main.oCtrlAutoPath.SetMoveSendLock).toHaveBeenCalledOnce();
  serverTimeMs = ms;
  // Distances are measured between the middles of cells.
  main.GetGridPt = () => ({ x: 10 + distancePx / 50, y: 8 });
  expect(map.ServerCheck()).toBe(isTaken);
  map.RecvResPlayerStopMessage(PositionMessage(mainId, 500) as never);
  expect(map.ServerCheck()).toBe(true);
});

test('a jump point takes along a player who steps on it, but not one who flies over it', () => {
  expect([map.CheckJumTransfer({ x: 4, y: 4 }), map.CheckJumTransfer({ x: 3, y: 4 })]).toEqual([false, true]);
  main.state = MOVEMOMENT;
  expect(map.CheckJumTransfer({ x: 3, y: 4 })).toBe(false);
  expect(sentMessages).toEqual([expect.objectContaining({ transId: 7 })]);
});

test('at a jump point the player’s auto path flies to the far end and goes on; other players just fly', () => {
  for (const id of [mainId, otherId]) map.RecvResRoundJumpTransMessage(PositionMessage(id, 900) as never);
  expect(main.oCtrlAutoPath.FlyToPath).toHaveBeenCalledWith([{ x: 900, y: 400 }]);
  expect(main.SetMoveMoment).not.toHaveBeenCalled();
  expect(other.SetMoveMoment).toHaveBeenCalledWith([{ x: 900, y: 400 }], 0.6);
});
