import { patch } from '../../../../test/patch.ts';
import '#platform/headless';
import { beforeEach, expect, test, vi } from 'vitest';
import { TimerUtil } from '#engine/utils/timerUtil';
import { Mgr } from '#game/main/mgr';
import { ConnectMgr } from '#game/net/connectMgr';
import type { Message } from '#game/net/protocol';
import { BtnGroupUtil } from '#game/ways/btnGroupUtil';
import { director } from '#platform/director';
import { GameConfig, type ServerRecord } from '../../../gameConfig';
import { DefaultServer } from './dengLuPanelExt';
import { ReqHeartMessage, type ResErrorMessage, type ResHeartMessage } from './loginMessages';
import { LoginModMgr } from './loginModMgr';

let now = 0;
let login: LoginModMgr;
const sentMessages: Message[] = [];
const onClose = vi.fn();
let isOpen = false;
const resetMoveTime = vi.fn();

beforeEach(() => {
  now = 1_700_000_000_000;
  vi.spyOn(Date, 'now').mockImplementation(() => now);
  vi.spyOn(performance, 'now').mockImplementation(() => now);
  TimerUtil.Init();
  sentMessages.length = 0;
  isOpen = false;
  onClose.mockClear();
  resetMoveTime.mockClear();
  login = new LoginModMgr();
  patch(Mgr, {
    login,
    msgMgr: {
      Send: (message: Message) => sentMessages.push(message),
      OnClose: onClose,
      Resume() {},
      IsConnected: () => isOpen,
      requests: { Clear() {} },
    },
    map: { ServerCheckReset: resetMoveTime },
    player: { shortPanel: null, TotalOnlineTime: null },
    uiMgr: {
      ShowPanelByType: () => ({ ShowDeluUI() {}, editPassward: { SetText() {} } }),
      HidePanelByType() {},
      IsPanelShowByName: () => false,
    },
  });
});

const receiveHeartbeat = (serverSeconds: number, time2 = 0, reset = 0) =>
  login.RecvResHeartMessage({ time: serverSeconds, time2, reset } as ResHeartMessage);

function passTime(ms: number, frameMs = 100): void {
  for (let end = now + ms; now < end; ) {
    now += frameMs;
    TimerUtil.OnFrame(frameMs / 1000);
    login.OnFrame();
  }
}

// This test comes first: timers of the others would send heartbeats, too.
test('a heartbeat is sent every ten seconds, however many have been received', () => {
  receiveHeartbeat(1, 5000);
  receiveHeartbeat(2, 6000);
  passTime(9800);
  expect(sentMessages).toEqual([]);
  passTime(21_000);
  expect(sentMessages).toHaveLength(3);
  expect(sentMessages[0]).toBeInstanceOf(ReqHeartMessage);
});

test('each heartbeat sets the server clock, which runs on between them once there is a check time', () => {
  expect([login.GetServerTime(), login.ServerTimeCheck()]).toEqual([0, 0]);
  receiveHeartbeat(100);
  passTime(500);
  expect([login.GetServerTime(), login.ServerTimeCheck()]).toEqual([100_000, 0]);
  receiveHeartbeat(200, 5000);
  passTime(500);
  expect([login.GetServerTime(), login.ServerTimeCheck()]).toEqual([200_500, 5501]);
});

test.each([
  ['a lower check time is ignored', 0, 3000, 5001, 0],
  ['a higher check time is used', 0, 9000, 9001, 0],
  ['with the reset flag a lower check time is used, and the time of moves is reset', 1, 3000, 3001, 1],
  ['without a check time nothing is reset', 1, 0, 5001, 0],
  ['other flags reset nothing', 2, 9000, 5001, 0],
])('%s', (_what, reset, time2, check, resetCount) => {
  receiveHeartbeat(1, 5000);
  receiveHeartbeat(2, time2, reset);
  expect(login.ServerTimeCheck()).toBe(check);
  expect(resetMoveTime).toHaveBeenCalledTimes(resetCount);
});

test('a connection without any data for 30 s is closed, but not after the machine has slept', () => {
  vi.spyOn(ConnectMgr, 'OnTimer').mockImplementation(() => {});
  isOpen = true;
  receiveHeartbeat(1, 5000);
  for (let i = 0; i < 3; i++) {
    passTime(25_000);
    login.OnDataReceived();
  }
  passTime(60_000, 60_000);
  expect(onClose).not.toHaveBeenCalled();
  passTime(30_000);
  expect(onClose).toHaveBeenCalledTimes(1);
  isOpen = false;
  passTime(40_000);
  expect(onClose).toHaveBeenCalledTimes(1);
});

test('five minutes without a heartbeat close the connection, a long sleep restarts the client, and a logout ends the check', () => {
  const restart = vi.spyOn(director, 'restart').mockImplementation(() => {});
  receiveHeartbeat(1, 5000);
  passTime(301_000, 1000);
  expect(onClose).toHaveBeenCalledTimes(1);
  passTime(1_900_000, 1_900_000);
  expect(restart).toHaveBeenCalledTimes(1);
  login.j_createRole = true;
  login.OnLogout();
  expect([login.j_createRole, login.ServerTimeCheck()]).toEqual([false, 0]);
  passTime(3_000_000, 1_000_000);
  expect(onClose).toHaveBeenCalledTimes(1);
});

test('midnight also updates the windows on a server whose clock is a day behind the last one’s', () => {
  const updateButtons = vi.spyOn(BtnGroupUtil, 'MainPlayerLevelUpHandler').mockImplementation(() => {});
  Mgr.uiMgr.RefreshWindows = () => {};
  const minuteBefore = (day: number) => new Date(2026, 0, day, 23, 59).getTime() / 1000;
  for (const day of [8, 7]) {
    receiveHeartbeat(minuteBefore(day), 5000);
    passTime(30_000, 1000);
    updateButtons.mockClear();
    passTime(40_000, 1000);
    expect(updateButtons).toHaveBeenCalledOnce();
    login.OnLogout();
    passTime(1000);
  }
});

test('midnight updates the windows also after the device’s clock was set ahead', () => {
  const updateButtons = vi.spyOn(BtnGroupUtil, 'MainPlayerLevelUpHandler').mockImplementation(() => {});
  Mgr.uiMgr.RefreshWindows = () => {};
  const minuteBefore = new Date(2026, 0, 8, 23, 59).getTime() / 1000;
  receiveHeartbeat(minuteBefore, 5000);
  passTime(300_000, 300_000);
  receiveHeartbeat(minuteBefore, 5000);
  passTime(30_000, 1000);
  updateButtons.mockClear();
  passTime(40_000, 1000);
  expect(updateButtons).toHaveBeenCalledOnce();
});

test('a clock that is set ahead doesn’t restart the client if the server still answers', () => {
  const restart = vi.spyOn(director, 'restart').mockImplementation(() => {});
  isOpen = true;
  for (const isAnswered of [true, false]) {
    restart.mockClear();
    receiveHeartbeat(1, 5000);
    passTime(1_900_000, 1_900_000);
    expect(restart).not.toHaveBeenCalled();
    if (isAnswered) receiveHeartbeat(1, 5000);
    passTime(5000);
    expect(restart).toHaveBeenCalledTimes(isAnswered ? 0 : 1);
  }
});

test('a role counts as requested until the server refuses it or asks for a role again', () => {
  const tell = vi.fn();
  patch(Mgr, { tips: { ShowMessage: tell } });
  login.SendReqCreateCharacterMessage(1, '听雨');
  expect(login.j_createRole).toBe(true);
  login.RecvResErrorMessage({ reason: 10204 } as ResErrorMessage);
  expect([login.j_createRole, tell.mock.lastCall]).toEqual([false, ['角色名字重复']]);
  login.SendReqCreateCharacterMessage(1, '观潮');
  login.RecvResCreateCharacterMessage();
  expect(login.j_createRole).toBe(false);
});

test('the day on which the server opened is day 1', () => {
  const openingTime = new Date(2026, 4, 3, 23).getTime();
  expect(login.GetOpenServerDays()).toBe(1);
  Mgr.player.TotalOnlineTime = { openTime: openingTime / 1000 } as never;
  for (const [hours, day] of [
    [0.5, 1],
    [2, 2],
    [26, 3],
  ]) {
    receiveHeartbeat(openingTime / 1000 + hours * 3600);
    expect(login.GetOpenServerDays()).toBe(day);
  }
});

test('the typed password is sent, unless the build has a password of its own', () => {
  GameConfig.current = { PASSWORD: 'typed' } as ServerRecord;
  login.SendReqLoginMessage('a', 'p', 1);
  GameConfig.LOGIN_PASSWORD = 'shared';
  login.SendReqLoginMessage('a', 'p', 1);
  GameConfig.LOGIN_PASSWORD = '';
  expect(sentMessages.map((message) => (message as unknown as { password: string }).password)).toEqual([
    'typed',
    'shared',
  ]);
});

test.each([
  ['the server chosen before', '3', 3],
  ['otherwise the newest, and of equals the last', '99', 4],
])('%s is selected at the login', (_what, savedId, id) => {
  const times = [undefined, 50, 20, 50];
  const list = times.map((OPEN_TIME, i) => ({ SERVER_ID: i + 1, OPEN_TIME }) as ServerRecord);
  expect(DefaultServer(list, savedId).SERVER_ID).toBe(id);
  expect(DefaultServer(list.slice(0, 1), savedId).SERVER_ID).toBe(1);
});
