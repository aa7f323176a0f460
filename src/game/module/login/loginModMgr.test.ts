import '#platform/headless';
import { beforeEach, expect, test, vi } from 'vitest';
import { WebFiles } from '#engine/loader/webFiles';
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
const sent: Message[] = [];
const lost = vi.fn();
let isOpen = false;
const moveReset = vi.fn();

beforeEach(() => {
  now = 1_700_000_000_000;
  vi.spyOn(Date, 'now').mockImplementation(() => now);
  vi.spyOn(performance, 'now').mockImplementation(() => now);
  TimerUtil.Init();
  sent.length = 0;
  isOpen = false;
  lost.mockClear();
  moveReset.mockClear();
  login = new LoginModMgr();
  Object.assign(Mgr, {
    login,
    msgMgr: { Send: (message: Message) => sent.push(message), OnClose: lost, Resume() {}, IsConnected: () => isOpen },
    gameSoundMgr: { PlayBGM() {} },
    map: { ServerCheckReset: moveReset },
    player: { shortPanel: null, TotalOnlineTime: null },
    uiMgr: {
      ShowPanelByType: () => ({ ShowDeluUI() {}, editPassward: { SetText() {} } }),
      HidePanelByType() {},
    },
  });
});

const beat = (time: number, time2 = 0, reset = 0) =>
  login.RecvResHeartMessage({ time, time2, reset } as ResHeartMessage);

function pass(ms: number, step = 100): void {
  for (let end = now + ms; now < end; ) {
    now += step;
    TimerUtil.OnFrame(step / 1000);
    login.OnFrame();
  }
}

// Comes first: the timers of the others would send as well.
test('one heartbeat goes out every ten seconds, however many have come in', () => {
  beat(1, 5000);
  beat(2, 6000);
  pass(9800);
  expect(sent).toEqual([]);
  pass(21_000);
  expect(sent).toHaveLength(3);
  expect(sent[0]).toBeInstanceOf(ReqHeartMessage);
});

test('the server clock jumps with each heartbeat and runs on once there is a base', () => {
  expect([login.GetServerTime(), login.ServerTimeCheck()]).toEqual([0, 0]);
  beat(100);
  pass(500);
  expect([login.GetServerTime(), login.ServerTimeCheck()]).toEqual([100_000, 0]);
  beat(200, 5000);
  pass(500);
  expect([login.GetServerTime(), login.ServerTimeCheck()]).toEqual([200_500, 5501]);
});

test.each([
  ['a lower base is ignored', 0, 3000, 5001, 0],
  ['a higher one counts', 0, 9000, 9001, 0],
  ['one that the server insists on counts, and moves are measured anew', 1, 3000, 3001, 1],
  ['without a base nothing is reset', 1, 0, 5001, 0],
  ['other flags reset nothing', 2, 9000, 5001, 0],
])('%s', (_what, reset, time2, check, resets) => {
  beat(1, 5000);
  beat(2, time2, reset);
  expect(login.ServerTimeCheck()).toBe(check);
  expect(moveReset).toHaveBeenCalledTimes(resets);
});

test('a server that leaves a heartbeat without answer is noticed within 15 s; a nap of the machine is no silence', () => {
  vi.spyOn(ConnectMgr, 'OnTimer').mockImplementation(() => {});
  isOpen = true;
  beat(1, 5000);
  Mgr.msgMgr.Send = () => beat(2, 5000);
  pass(60_000);
  let isAsked = false;
  Mgr.msgMgr.Send = () => {
    isAsked = true;
  };
  while (!isAsked) pass(100);
  pass(60_000, 60_000);
  expect(lost).not.toHaveBeenCalled();
  // Behind the pictures of a whole land the answer has a long way.
  const receiving = vi.spyOn(WebFiles, 'IsReceivingData').mockReturnValue(true);
  for (let i = 0; i < 2; i++) {
    beat(3, 5000);
    pass(15_000);
    expect(lost).toHaveBeenCalledTimes(i);
    receiving.mockReturnValue(false);
  }
  isOpen = false;
  pass(40_000);
  expect(lost).toHaveBeenCalledTimes(1);
});

test('a silent server is given up after five minutes; after a long sleep the client starts anew; a logout ends the watch', () => {
  const restart = vi.spyOn(director, 'restart').mockImplementation(() => {});
  beat(1, 5000);
  pass(301_000, 1000);
  expect(lost).toHaveBeenCalledTimes(1);
  pass(1_900_000, 1_900_000);
  expect(restart).toHaveBeenCalledTimes(1);
  login.j_createRole = true;
  login.OnLogout();
  expect(login.j_createRole).toBe(false);
  pass(3_000_000, 1_000_000);
  expect(lost).toHaveBeenCalledTimes(1);
});

test('there is a midnight also for whoever enters a server whose clock is a day behind', () => {
  const renew = vi.spyOn(BtnGroupUtil, 'MainPlayerLevelUpHandler').mockImplementation(() => {});
  Mgr.uiMgr.RefreshWindows = () => {};
  const minuteBefore = (day: number) => new Date(2026, 0, day, 23, 59).getTime() / 1000;
  for (const day of [8, 7]) {
    beat(minuteBefore(day), 5000);
    pass(30_000, 1000);
    renew.mockClear();
    pass(40_000, 1000);
    expect(renew).toHaveBeenCalledOnce();
    login.OnLogout();
    pass(1000);
  }
});

test('a clock that is set ahead is no sleep: the server still answers', () => {
  const restart = vi.spyOn(director, 'restart').mockImplementation(() => {});
  isOpen = true;
  for (const isHere of [true, false]) {
    restart.mockClear();
    beat(1, 5000);
    pass(1_900_000, 1_900_000);
    expect(restart).not.toHaveBeenCalled();
    if (isHere) beat(1, 5000);
    pass(5000);
    expect(restart).toHaveBeenCalledTimes(isHere ? 0 : 1);
  }
});

test('a role is new from its creation until that is refused, or the server asks for one again', () => {
  const told = vi.fn();
  Object.assign(Mgr, { tips: { Tell: told } });
  login.SendReqCreateCharacterMessage(1, '听雨');
  expect(login.j_createRole).toBe(true);
  login.RecvResErrorMessage({ reason: 10204 } as ResErrorMessage);
  expect([login.j_createRole, told.mock.lastCall]).toEqual([false, ['角色名字重复']]);
  login.SendReqCreateCharacterMessage(1, '观潮');
  login.RecvResCreateCharacterMessage();
  expect(login.j_createRole).toBe(false);
});

test('the opening day is the first', () => {
  const opened = new Date(2026, 4, 3, 23).getTime();
  expect(login.GetOpenServerDays()).toBe(1);
  Mgr.player.TotalOnlineTime = { openTime: opened / 1000 } as never;
  for (const [hours, day] of [
    [0.5, 1],
    [2, 2],
    [26, 3],
  ]) {
    beat(opened / 1000 + hours * 3600);
    expect(login.GetOpenServerDays()).toBe(day);
  }
});

test('the typed password is sent, unless the server expects one of its own', () => {
  GameConfig.current = { PASSWORD: 'typed' } as ServerRecord;
  login.SendReqLoginMessage('a', 'p', 1);
  GameConfig.LOGIN_PASSWORD = 'shared';
  login.SendReqLoginMessage('a', 'p', 1);
  GameConfig.LOGIN_PASSWORD = '';
  expect(sent.map((message) => (message as unknown as { password: string }).password)).toEqual(['typed', 'shared']);
});

test.each([
  ['the one chosen before', '3', 3],
  ['else the newest, of equals the later', '99', 4],
])('%s is entered', (_what, saved, id) => {
  const times = [undefined, 50, 20, 50];
  const list = times.map((OPEN_TIME, i) => ({ SERVER_ID: i + 1, OPEN_TIME }) as ServerRecord);
  expect(DefaultServer(list, saved).SERVER_ID).toBe(id);
  expect(DefaultServer(list.slice(0, 1), saved).SERVER_ID).toBe(1);
});
