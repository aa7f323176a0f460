import { patch } from '../../../../../test/patch.ts';
import '#platform/headless';
import { beforeEach, expect, test, vi } from 'vitest';
import { EnumActionType } from '#engine/animation/animationDefine';
import { BinStream } from '#engine/net/binStream';
import { VisitLineCells } from '#engine/scene/cellLine';
import { MMapGrid } from '#engine/scene/mapGrid';
import { TimerUtil } from '#engine/utils/timerUtil';
import { Q_map_transfer } from '#game/data/bean/maps';
import { Mgr } from '#game/main/mgr';
import type { Point } from '#platform/point';
import { MapQuery } from '../mapQuery';
import { AutoPathControl } from './autoPathControl';
import { AutoPathParam, AutoPathParamNONE } from './autoPathParam';

const { STAND, RUN, JUMP, JUMP_FLY, MOVEMOMENT, DEAD } = EnumActionType;
const at = (x: number, y: number): Point => ({ x, y });
const cellOf = ({ x, y }: Point) => at(Math.floor(x / 50), Math.floor(y / 50));

/** A map drawn with letters: `#` is a wall. Its width is a multiple of eight. */
function Ground(...rows: string[]): void {
  const eights = rows.join('').match(/.{8}/g)!;
  const block = eights.map((eight) => [...eight].reduce((bits, cell) => bits * 2 + (cell === '#' ? 0 : 1), 0));
  const file = new BinStream();
  for (const number of [20141228, 77, block.length]) file.WriteInt(number);
  file.WriteBytes(block);
  for (let i = 0; i < 4; i++) file.WriteInt(0);
  MMapGrid.LoadMap(1, rows[0].length * 50, rows.length * 50, file.Bytes());
}

const open = '.'.repeat(40);
/** A bank of two columns on the left; beyond the river there is a way around a fence. */
const fence = ['...#'.padEnd(40, '.'), '...#'.padEnd(40, '.'), open];
const river = [0, 1, 2, 3].map(() => '..#'.padEnd(40, '.'));

const requests: [string, ...unknown[]][] = [];
const Request =
  (name: string) =>
  (...values: unknown[]) =>
    void requests.push([name, ...values]);

/** Stands in for the main player: what it is given to walk, it has walked when `Arrive` is called. */
const player = {
  x: 0,
  y: 0,
  way: null as Point[] | null,
  nCurActionType: STAND as number,
  isRooted: false,
  GetGridPt: () => cellOf({ x: player.x, y: -player.y }),
  IsMoving: () => player.way !== null,
  IsCanDoRun: () => true,
  SetRunWay: (way: Point[]) => void (player.way = way),
  SetMoveMoment: (way: Point[]) => void (player.way = way),
  SetStateShowStand: vi.fn(),
  OnAutoPathEnd: (param: AutoPathParam | null) => param?.Execute(),
  Place: (x: number, y: number) => patch(player, { x: x * 50 + 20, y: -y * 50 - 30, way: null }),
};
let control: AutoPathControl;

function Arrive(): Point {
  const { x, y } = cellOf(player.way!.at(-1)!);
  player.Place(x, y);
  control.CheckDoNext();
  control.OnFrame();
  return at(x, y);
}

beforeEach(() => {
  vi.spyOn(console, 'log').mockImplementation(() => {});
  requests.length = 0;
  patch(player, { nCurActionType: STAND, isRooted: false });
  control = new AutoPathControl();
  control.StartControl(player as never);
  patch(Mgr, {
    mainPlayer: player,
    sceneMap: { ...MapQuery, oMapGrid: MMapGrid, nMapId: 1, transferArr: [], jumpTransferArr: [] },
    convoy: { isHuSong: false },
    sceneAction: { oCtrlObject: player },
    player: { mainPlayer: { attributeData: { level: 1 } } },
    login: { roundTripMs: 0, ServerTimeCheck: () => 1 },
    zone: { IsInZoneMap: () => false },
    resline: { UnEquipResline: Request('dismount') },
    map: {
      ServerCheck: () => true,
      SendReqNewRunningMessage: Request('run'),
      SendReqJumpMessage: Request('jump'),
      SendReqSameMapFlyMoveMessage: Request('fly'),
      SendReqSmallFlyShoesMessage: Request('teleport'),
    },
  });
});

test.each([
  ['a free path is walked', [open, open], [0, 0], [9, 0], RUN, [9, 0]],
  ['a short detour too', fence, [2, 1], [12, 1], RUN, [12, 1]],
  ['a long one is jumped', fence, [2, 0], [4, 0], JUMP, [4, 0]],
  ['so is a river', river, [0, 0], [15, 0], JUMP, [15, 0]],
  ['a broad one takes a flight', river, [0, 0], [16, 0], JUMP_FLY, [16, 0]],
  ['a run goes on that was stopped in a wall’s corner', fence, [3, 1], [12, 1], RUN, [12, 1]],
  ['a blocked target is approached', river, [0, 0], [2, 0], RUN, [1, 0]],
] as const)('%s', (_what, map, [x, y], [tx, ty], type, [ex, ey]) => {
  Ground(...map);
  player.Place(x, y);
  const plan = control.CalcMovePath(at(tx, ty));
  expect(plan.type).toBe(type);
  expect(plan.path!.at(-1)).toEqual(at(ex * 50 + 25, ey * 50 + 25));
  if (type === RUN) expect(plan.path![0]).toEqual(at(player.x, -player.y));
});

test.each([
  ['an order leads around a jump point', [open, open], 12, new AutoPathParam(), false],
  ['an order doesn’t lead through the air over one', [open, open], 7, new AutoPathParam(), false],
  ['an order leads onto one that is its target', [open, open], 5, new AutoPathParam(), true],
  ['an order leads over one if there is no other way', [open], 12, new AutoPathParam(), true],
  ['steering leads over one', [open, open], 7, null, true],
])('%s', (_what, map, x, param, isCrossed) => {
  Ground(...map);
  player.Place(0, 0);
  Mgr.sceneMap.jumpTransferArr = [{ q_tran_from_x: 5, q_tran_from_y: 0 } as Q_map_transfer];
  control.RunToPt(at(x, 0), param);
  const corners = [at(0, 0), ...player.way!.map(cellOf)];
  const cells: string[] = [];
  for (const [i, corner] of corners.entries())
    VisitLineCells(corners[i - 1] ?? corner, corner, (...cell) => cells.push(cell.join()) > 0);
  expect([cells.at(-1), cells.includes('5,0')]).toEqual([`${x},0`, isCrossed]);
});

test('an order flies over a river if a jump point lies on the way', () => {
  Ground(...river);
  player.Place(0, 0);
  Mgr.sceneMap.jumpTransferArr = [{ q_tran_from_x: 5, q_tran_from_y: 0 } as Q_map_transfer];
  expect([false, true].map((isFight) => control.CalcMovePath(at(9, 0), 0, isFight).type)).toEqual([JUMP, JUMP_FLY]);
});

test('a walk ends at talking distance, unless the NPC is on another map or an exit is there', () => {
  Ground(open);
  player.Place(0, 0);
  const End = () => cellOf(control.CalcMovePath(at(10, 0), 5).path!.at(-1)!).x;
  expect(End()).toBe(5);
  Mgr.sceneMap.transferArr = [{ q_tran_from_x: 5, q_tran_from_y: 0, q_tran_from_range: 2 } as Q_map_transfer];
  expect(End()).toBe(8);
  patch(control, { targetMapId: 2, targetPos: at(3, 3) });
  expect(End()).toBe(10);
});

test('a run is sent to the server, and its action runs once, at its end', () => {
  Ground(open);
  player.Place(0, 0);
  const done = vi.fn();
  control.RunToPt(at(8, 0), AutoPathParam.CreateCallBack(done));
  expect(requests).toEqual([['run', player.x, player.y, [at(425, 25)]]]);
  expect(done).not.toHaveBeenCalled();
  Arrive();
  control.CheckDoNext();
  expect(done).toHaveBeenCalledOnce();
  control.RunToPt(at(8, 0), AutoPathParam.CreateCallBack(done));
  // A stun that comes later doesn't repeat it.
  player.isRooted = true;
  control.OnSetBack(player.GetGridPt());
  player.isRooted = false;
  control.OnFrame();
  expect([done.mock.calls.length, requests.length]).toEqual([2, 1]);
});

test('a walk to an NPC ends with selecting it, unless it has left meanwhile', () => {
  Ground(open);
  player.Place(0, 0);
  const SelectNpc = vi.fn();
  patch(Mgr, { npc: { SelectNpc, GetNpcTalkDis: () => 2 } });
  const npc = { parent: {}, nGid: 1 };
  control.RunToPt(at(8, 0), AutoPathParam.CreateSelectNpcInfo(npc as never));
  expect([Arrive(), SelectNpc.mock.calls]).toEqual([at(6, 0), [[npc]]]);
  control.RunToPt(at(0, 0), AutoPathParam.CreateSelectNpcInfo(npc as never));
  // The pooled object shows another NPC by now.
  npc.nGid = 2;
  Arrive();
  expect(SelectNpc).toHaveBeenCalledOnce();
});

test.each([
  ['far from the server’s position', STAND, null, false],
  ['dead', DEAD, null, true],
  ['jumping', JUMP, [at(275, 25)], true],
  ['thrown by a jump point', MOVEMOMENT, [at(275, 25)], true],
])('no walk begins while the player is %s', (_how, nCurActionType, way, isNear) => {
  Ground(...river);
  player.Place(0, 0);
  patch(player, { nCurActionType, way });
  Mgr.map.ServerCheck = () => isNear;
  control.RunToPt(at(1, 3));
  control.RunToPt(at(5, 0));
  control.JumpToPt(at(5, 0));
  expect([requests, player.way]).toEqual([[], way]);
});

const LetMove: Record<string, (mayMove: boolean) => void> = {
  'too soon for the server': (mayMove) => void (Mgr.map.ServerCheck = () => mayMove),
  'given during a stun': (mayMove) => void (player.isRooted = !mayMove),
};
test.each([
  ['run', 'too soon for the server', open],
  ['jump', 'too soon for the server', river[0]],
  ['jump', 'given during a stun', river[0]],
])('an order to %s that is %s begins later, and doesn’t act at the end of the earlier run', (how, why, row) => {
  Ground(row, row, row, row, open, row, row, row);
  player.Place(0, 0);
  control.RunToPt(at(1, 0));
  LetMove[why](false);
  const done = vi.fn();
  control.RunToPt(at(9, 0), AutoPathParam.CreateCallBack(done));
  Arrive();
  control.OnFrame();
  expect([requests.length, done.mock.calls.length]).toEqual([1, 0]);
  LetMove[why](true);
  control.OnFrame();
  expect(requests.map(([name]) => name)).toEqual(['run', how]);
});

test('an order that begins with a jump doesn’t act at the end of the earlier run', () => {
  Ground(...river);
  player.Place(0, 0);
  control.RunToPt(at(1, 0));
  const ends: number[] = [];
  control.RunToPt(
    at(9, 0),
    AutoPathParam.CreateCallBack(() => ends.push(player.GetGridPt().x)),
  );
  control.leapRequestedAt = TimerUtil.GetTimer();
  Arrive();
  control.OnLeapBegun(false);
  player.way = [at(475, 25)];
  Arrive();
  expect(ends).toEqual([9]);
});

test.each([
  ['jump the server refuses begins again', 15, ['jump', 'jump', 'jump']],
  ['flight the server refuses leads to the bank of the river, also after a jump', 20, ['fly', 'run', 'run']],
])('an order whose %s', (_what, x, names) => {
  Ground(...river.map((row) => `${'.'.repeat(12)}${row}....`));
  player.Place(0, 0);
  control.RunToPt(at(x, 0), AutoPathParamNONE);
  control.leapRequestedAt = TimerUtil.GetTimer();
  control.OnSetBack(at(0, 0));
  control.OnFrame();
  control.OnLeapBegun(false);
  control.RunToPt(at(x, 0), AutoPathParamNONE);
  expect(requests.map(([name]) => name)).toEqual(names);
});

test('a walk that waits to begin also begins after a jump that the player makes meanwhile', () => {
  Ground(open);
  player.Place(0, 0);
  const done = vi.fn();
  Mgr.map.ServerCheck = () => false;
  control.RunToPt(at(9, 0), AutoPathParam.CreateCallBack(done));
  Mgr.map.ServerCheck = () => true;
  control.JumpToPt(at(5, 0));
  control.leapRequestedAt = TimerUtil.GetTimer();
  control.OnLeapBegun(false);
  player.way = [at(275, 25)];
  expect([Arrive(), done.mock.calls.length, Arrive(), done.mock.calls.length]).toEqual([at(5, 0), 0, at(9, 0), 1]);
});

test('a run that a jump interrupts, which the server seemed to have refused, goes on after it', () => {
  Ground(open);
  player.Place(0, 0);
  const ends: number[] = [];
  control.RunToPt(
    at(9, 0),
    AutoPathParam.CreateCallBack(() => ends.push(player.GetGridPt().x)),
  );
  control.OnLeapBegun(false);
  player.way = [at(775, 25)];
  expect([Arrive(), Arrive(), ends]).toEqual([at(15, 0), at(9, 0), [9]]);
});

test('a walk ordered in the air begins on landing, and replaces the jump’s action', () => {
  Ground(open);
  player.Place(0, 0);
  const [jumped, walked] = [vi.fn(), vi.fn()];
  control.JumpToPt(at(5, 0), AutoPathParam.CreateCallBack(jumped));
  patch(player, { nCurActionType: JUMP, way: [at(275, 25)] });
  for (const x of [20, 9]) control.RunToPt(at(x, 0), AutoPathParam.CreateCallBack(walked));
  expect([Arrive(), Arrive(), walked.mock.calls.length, jumped.mock.calls.length]).toEqual([at(5, 0), at(9, 0), 1, 0]);
});

test('with an escort cart the player neither jumps nor flies, and stays on the bank of a river', () => {
  Ground(...river);
  player.Place(0, 0);
  Mgr.convoy.isHuSong = true;
  control.RunToPt(at(20, 0));
  expect(requests).toEqual([]);
  control.RunToPt(at(9, 0));
  expect([requests.length, Arrive()]).toEqual([1, at(1, 0)]);
  Ground(...fence);
  player.Place(2, 0);
  expect(control.CalcMovePath(at(4, 0)).type).toBe(RUN);
});

test('a route over several maps goes from exit to exit, then to its target', () => {
  Ground(open, open);
  player.Place(0, 0);
  const Exit = (q_tran_from_map: number, q_tran_to_map: number, q_tran_from_x: number) =>
    ({ q_tran_from_map, q_tran_to_map, q_tran_from_x, q_tran_from_y: 0 }) as Q_map_transfer;
  vi.spyOn(Q_map_transfer, 'GetList').mockReturnValue([Exit(1, 2, 20), Exit(2, 3, 30), Exit(3, 2, 0)]);
  control.MoveByCrossMap(3, at(7, 1));
  const ends = [Arrive()];
  for (const map of [2, 3]) {
    Mgr.sceneMap.nMapId = map;
    player.Place(1, 1);
    control.MoveToNextMap();
    ends.push(Arrive());
  }
  expect(ends).toEqual([at(20, 0), at(30, 0), at(7, 1)]);
  // An earlier flight may end on the last map at once.
  Mgr.sceneMap.nMapId = 1;
  control.MoveByCrossMap(3, at(9, 1));
  Mgr.sceneMap.nMapId = 3;
  control.MoveToNextMap();
  expect(Arrive()).toEqual(at(9, 1));
  // The route is over, also for a player who comes back over one of its maps.
  Mgr.sceneMap.nMapId = 2;
  control.MoveToNextMap();
  expect(player.IsMoving()).toBe(false);
  // Or on the map where the player is.
  control.MoveByCrossMap(3, at(9, 1));
  control.MoveToNextMap();
  expect(Arrive()).toEqual(at(30, 0));
});

test('a route that is begun by the action of another one replaces it', () => {
  Ground(open);
  player.Place(5, 0);
  const next = () => control.MoveByCrossMap(2, at(7, 0), null, '');
  control.MoveByCrossMap(1, at(5, 0), AutoPathParam.CreateCallBack(next));
  expect([control.targetMapId, control.targetPos]).toEqual([2, at(7, 0)]);
});

test.each([
  ['short of the end', 8],
  ['right onto it', 20],
])('a jump point that throws the player %s does not end the route early or twice', (_where, x) => {
  Ground(open);
  player.Place(0, 0);
  const ends: number[] = [];
  control.MoveByCrossMap(
    1,
    at(20, 0),
    AutoPathParam.CreateCallBack(() => ends.push(player.GetGridPt().x)),
  );
  control.FlyToPath([at(x * 50 + 25, 25)]);
  Arrive();
  if (player.way) Arrive();
  expect(ends).toEqual([20]);
});

test.each([
  ['a quest on another map is reached by teleport', 2, '', false, 1],
  ['but not out of a dungeon', 2, '', true, 0],
  ['and on the same map on foot', 1, '', false, 0],
])('%s', (_what, map, text, isInZone, teleports) => {
  Ground(open, open);
  player.Place(0, 0);
  Mgr.zone.IsInZoneMap = () => isInZone;
  control.MoveByCrossMap(map, at(7, 1), null, text);
  expect(requests.filter(([name]) => name === 'teleport')).toHaveLength(teleports);
  expect(player.IsMoving()).toBe(map === 1);
});

test("a quest's steps are walked one by one, the first never jumped, and its action comes last", () => {
  Ground(open, open);
  player.Place(0, 0);
  const done = vi.fn();
  const way = '[[1,[1,[10,0],2,[20,0]]],[2,[0,[5,1]]]]';
  // An earlier route that has ended.
  patch(control, { targetMapId: 2, targetPos: at(3, 1) });
  control.MoveByCrossMap(2, at(5, 1), AutoPathParam.CreateCallBack(done), way);
  expect([Arrive(), Arrive()]).toEqual([at(10, 0), at(20, 0)]);
  expect(requests.map(([name]) => name)).toEqual(['run', 'dismount', 'run', 'teleport']);
  expect(done).not.toHaveBeenCalled();
  Mgr.sceneMap.nMapId = 2;
  player.Place(5, 1);
  control.MoveToNextMap();
  expect([done.mock.calls.length, player.IsMoving()]).toEqual([1, false]);
});

test("a quest's route that begins at the end of a walk keeps all its steps", () => {
  Ground(open);
  player.Place(0, 0);
  const done = vi.fn();
  const Begin = () =>
    control.MoveByCrossMap(1, at(20, 0), AutoPathParam.CreateCallBack(done), '[[1,[0,[10,0],0,[20,0]]]]');
  control.RunToPt(at(5, 0), AutoPathParam.CreateCallBack(Begin));
  expect([Arrive(), Arrive(), done.mock.calls.length, Arrive()]).toEqual([at(5, 0), at(10, 0), 0, at(20, 0)]);
  expect(done).toHaveBeenCalledOnce();
});
