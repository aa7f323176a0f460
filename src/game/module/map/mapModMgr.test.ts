import { patch } from '../../../../test/patch.ts';
import '#platform/headless';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { EnumActionType } from '#engine/animation/animationDefine';
import { TimerUtil } from '#engine/utils/timerUtil';
import { Mgr } from '#game/main/mgr';
import { declared } from '#game/net/messagePool';
import { moveBy } from '#platform/action';
import { actions } from '#platform/actionRunner';
import { Node } from '#platform/node';
import { winSize } from '#platform/winSize';
import '#game/net/messages';
import { MapModMgr } from './mapModMgr';

const { STAND, DEAD } = EnumActionType;
const mapChanges: [map: number, at: number][] = [];
let now = 0;
let map: MapModMgr;
let state: number;
let isRunning = false;
const flyOuts = vi.fn();

beforeEach(() => {
  now = 10_000;
  vi.spyOn(TimerUtil, 'GetTimer').mockImplementation(() => now);
  TimerUtil.Init();
  mapChanges.length = 0;
  flyOuts.mockClear();
  state = STAND;
  map = new MapModMgr();
  const StopMove = () => void (isRunning = false);
  const player = { CheckState: (type: number) => type === state, SetStateShow: flyOuts, StopMove };
  patch(Mgr, {
    map,
    mainPlayer: Object.assign(new Node(), player),
    plugset: { GetSysSetInfo: () => ({ shield: 0, performance: 0 }) },
    zone: { IsInZoneMap: () => false },
    kingguild: { OnMapStartChanged() {} },
    kingneutral: { OnMapStartChanged() {} },
    sceneObj: { aPlayerList: [], aMonsterList: [] },
    sceneAction: { oCtrlObject: null },
    sceneMap: {
      bChangingState: false,
      SetLookMapMiddle() {},
      DoChangeMap: (id: number) => mapChanges.push([id, now - 10_000]),
    },
  });
});
afterEach(() => {
  map.CancelMapTimers();
  vi.restoreAllMocks();
});

const ReceiveChange = (mapId: number) => map.RecvResChangeMapMessage({ mapId, type: 0 } as never);

function PassTime(ms: number): void {
  for (const end = now + ms; now < end; ) {
    now += 20;
    TimerUtil.OnFrame(0.02);
  }
}

test('the map changes after the player has flown out, and of two changes only the last one happens', () => {
  const landing = vi.fn();
  map.flyInMapTimer = TimerUtil.SetTimeout(null, landing, 400);
  ReceiveChange(2);
  expect([Mgr.sceneMap.bChangingState, mapChanges]).toEqual([true, []]);
  PassTime(300);
  ReceiveChange(3);
  PassTime(1500);
  expect(mapChanges).toHaveLength(1);
  const [[id, at]] = mapChanges;
  expect([id, Math.abs(at - 900) <= 40, flyOuts.mock.calls.length]).toEqual([3, true, 1]);
  expect(landing).not.toHaveBeenCalled();
});

test('the player flies straight up out of sight, even when running, and can’t be moved meanwhile', () => {
  const player = Mgr.mainPlayer!;
  Mgr.sceneAction.oCtrlObject = player;
  player.enter();
  player.runAction(moveBy(1, 0, -500));
  isRunning = true;
  ReceiveChange(2);
  for (let i = 0; i < 50; i++) {
    actions.step(0.02);
    if (isRunning) player.x += 5;
  }
  expect([player.x, Math.round(player.y)]).toEqual([0, winSize.height / 2 + 50]);
  expect(Mgr.sceneAction.oCtrlObject).toBeNull();
});

test('every message about the map has a handler', () => {
  const handlers = [...declared.messages]
    .filter(([, { direction, manager }]) => direction === 'received' && manager === 'map')
    .map(([name]) => `Recv${name}`);
  expect(handlers).not.toEqual([]);
  expect(handlers.filter((name) => !(name in map))).toEqual([]);
});

test('a dead player changes the map at once, which cancels an earlier change', () => {
  ReceiveChange(2);
  state = DEAD;
  ReceiveChange(3);
  PassTime(1500);
  expect(mapChanges).toEqual([[3, 0]]);
});
