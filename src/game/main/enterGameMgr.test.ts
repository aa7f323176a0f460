import '#platform/headless';
import { beforeEach, expect, test, vi } from 'vitest';
import { EnumActionType } from '#engine/animation/animationDefine';
import { MAnimationMgr } from '#engine/animation/animationMgr';
import { TimerUtil } from '#engine/utils/timerUtil';
import type { ResChangeMapMessage } from '#game/module/map/mapMessages';
import { MapModMgr } from '#game/module/map/mapModMgr';
import { BtnGroupUtil } from '#game/utils/btnGroupUtil';
import { Node } from '#platform/node';
import { EnterGameMgr } from './enterGameMgr';
import { Mgr } from './mgr';

type Loaded = { Callback(): void };

let loads: Loaded[] = [];
const entered = vi.fn();
const player = Object.assign(new Node(), { isDead: false, CheckState: vi.fn(), SetStateShow: vi.fn() });
player.CheckState.mockImplementation((state) => player.isDead && state === EnumActionType.DEAD);

function Pass(ms: number): void {
  for (let i = 0; i <= ms; i += 100) TimerUtil.OnFrame(0.1);
}

beforeEach(() => {
  vi.spyOn(console, 'log').mockImplementation(() => {});
  vi.spyOn(MAnimationMgr, 'PrepareDefualtAnimationRes').mockReturnValue({} as never);
  vi.spyOn(MapModMgr.prototype, 'CheckHide').mockImplementation(() => {});
  vi.spyOn(BtnGroupUtil, 'Init').mockReturnValue(BtnGroupUtil);
  loads = [];
  entered.mockClear();
  player.isDead = false;
  const Load = (_name: string, owner: Loaded) => loads.push(owner);
  Object.assign(Mgr, {
    mainPlayer: player,
    msgMgr: { CloseSocket() {} },
    login: { AddProgress() {}, OnLogout() {} },
    uiMgr: { LoadOtherRes: Load, LoadIconRes: Load, InitMainPanel() {}, HidePanelByType() {} },
    sceneMap: { DoChangeMap: entered, ClearCurMap() {}, SetLookMapMiddle() {} },
    sceneObj: { RemoveAllRoundObject() {}, DeleteObject() {}, oAllObjectHashList: { Clear() {} } },
    strong: { ClearAll() {} },
    Reset() {},
  });
  Mgr.map = new MapModMgr();
  EnterGameMgr.bEnterResLoadReady = EnterGameMgr.bEnterConnectLoginReady = false;
});

const Come = () => {
  while (loads.length) loads.shift()!.Callback();
};

test('the first map comes once everything before it is there', () => {
  EnterGameMgr.SetConnectLoginReady(1001);
  expect(entered).not.toHaveBeenCalled();
  Come();
  expect(entered.mock.calls).toEqual([[1001, -1]]);
});

test('what a login had begun to load enters no map after a logout, nor after the next login', () => {
  EnterGameMgr.SetConnectLoginReady(1001);
  const late = loads.splice(0);
  EnterGameMgr.Logout();
  for (const load of late) load.Callback();
  expect([loads.length, entered.mock.calls.length]).toEqual([0, 0]);
  EnterGameMgr.SetConnectLoginReady(1002);
  for (const load of late) load.Callback();
  Come();
  expect(entered.mock.calls).toEqual([[1002, -1]]);
});

const change = (mapId: number) => Mgr.map.RecvResChangeMapMessage({ mapId, type: 0 } as ResChangeMapMessage);

test.each([
  ['nothing else happens', () => {}, [[1005, 0]]],
  ['he logs out', () => EnterGameMgr.Logout(), []],
  ['he is sent elsewhere', () => change(1006), [[1006, 0]]],
  [
    'he dies and is sent elsewhere',
    () => {
      player.isDead = true;
      change(1006);
    },
    [[1006, 0]],
  ],
])('a player is flying off to another map: %s', (_what, then, maps) => {
  change(1005);
  Pass(300);
  then();
  Pass(2000);
  expect(entered.mock.calls).toEqual(maps);
});

test('nobody lands after a logout', () => {
  const land = vi.fn();
  for (const timer of ['enterMapTimer', 'flyInMapTimer', 'flyInMapEndTimer'] as const)
    Mgr.map[timer] = TimerUtil.SetTimeout(null, land, 500);
  EnterGameMgr.Logout();
  Pass(1000);
  expect(land).not.toHaveBeenCalled();
});
