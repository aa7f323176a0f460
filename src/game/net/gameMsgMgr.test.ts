/*
 * Runs a real `GameMsgMgr` together with `ConnectMgr` against fake sockets and a fake clock. Each
 * connection attempt adds a socket to `lines`, and the tests play the server by calling the
 * handlers of the latest one. `pass` moves the clock and fires the timers, and `told` collects in
 * order what the player would see, plus the word `logout`. The manager is new for each test, while
 * `ConnectMgr` is one shared object that has to be reset.
 */
import { patch } from '../../../test/patch.ts';
import '#platform/headless';
import { beforeEach, expect, test, vi } from 'vitest';
import { Long } from '#engine/net/long';
import { TimerUtil } from '#engine/utils/timerUtil';
import { Q_item } from '#game/data/bean/items';
import { EnumItemType } from '#game/data/enumItemType';
import { EnterGameMgr } from '#game/main/enterGameMgr';
import { Mgr } from '#game/main/mgr';
import { ReqUseItemMessage } from '#game/module/backpack/backpackMessages';
import { EnumChatChannelType } from '#game/module/chat/chatChannel';
import { ReqChatMessage } from '#game/module/chat/chatMessages';
import { ReqHeartMessage, ReqLoginMessage } from '#game/module/login/loginMessages';
import { ReqSmallFlyShoesMessage } from '#game/module/map/mapMessages';
import { ReqReslineIllusionToGameMessage } from '#game/module/resline/reslineMessages';
import { ConnectMgr } from './connectMgr';
import { GameMsgMgr } from './gameMsgMgr';
import './messages';
import { CheckWord, SeedMain } from './guard';
import type { Message } from './protocol';
import { Route } from './routes';

type Handlers = Record<string, (data?: Uint8Array) => void>;

/** The sockets of all connections that were opened, the latest last. */
const lines = vi.hoisted(() => [] as { on: Handlers; sent: Uint8Array[]; connected: boolean }[]);

// Vitest moves `vi.mock` above the imports, so the factory can only use variables made with
// `vi.hoisted`, such as `lines`.
vi.mock('#platform/socket', () => ({
  Socket: class {
    connectTimeout = 0;
    connected = false;
    sent: Uint8Array[] = [];
    handlers: Handlers = {};
    on(event: string, handler: () => void) {
      this.handlers[event] = handler;
    }
    /**
     * Nothing is connected yet: an attempt stays open until a test calls a handler. The length of
     * `lines` is therefore the number of attempts.
     */
    connect() {
      lines.push(this as never);
    }
    /**
     * Copies the bytes, so a sender that reuses its buffer can't change what was recorded.
     */
    send(bytes: Uint8Array, length: number) {
      this.sent.push(bytes.slice(0, length));
    }
    /**
     * Calls no handler, so a close by the client doesn't come back as a lost connection.
     */
    close() {
      this.connected = false;
    }
  },
}));

/**
 * While this is true, the fake update check reports a new version at once.
 */
const update = vi.hoisted(() => ({ isAvailable: false }));
vi.mock('../../hotUpdatePanel', () => ({
  LookForUpdate: (onFound: () => void) => update.isAvailable && onFound(),
}));

/**
 * Looked up again at each use, so after another attempt it means the new socket. A test that still
 * needs an older one has to keep it in a variable.
 */
const line = () => lines[lines.length - 1] as unknown as { handlers: Handlers; sent: Uint8Array[]; connected: boolean };
/**
 * Has to agree with the session bytes that `open` sends, since the guard words are calculated from
 * these numbers.
 */
const seed = { id1: 7, id2: 9, rnd: 1234 };
const told: string[] = [];
let manager: GameMsgMgr;
/**
 * Runs on from test to test and isn't reset.
 */
let now = 1_000_000;

/**
 * Goes in steps of 100 ms, so that timers started on the way can fire as well. The time is rounded
 * up to whole steps: 250 becomes 300. `OnFrame` takes seconds, hence 0.1.
 */
function pass(ms: number): void {
  for (let end = now + ms; now < end; ) {
    now += 100;
    TimerUtil.OnFrame(0.1);
  }
}

/** The server opens the connection. These bytes and those of the login are calculated by hand: see docs/protocol.md. */
function open(): void {
  line().connected = true;
  line().handlers.connect();
  // The session message, not the `connect` event, is what makes the manager treat the server as
  // present and call the open callback.
  line().handlers.message(Uint8Array.from(Buffer.from('000000080001870b07d20909', 'hex')));
}

/** Connects and logs in. */
function play(): void {
  manager.Connect('127.0.0.1', 1);
  open();
  manager.ChangeState('playing');
}

beforeEach(() => {
  vi.spyOn(Date, 'now').mockImplementation(() => now);
  vi.spyOn(performance, 'now').mockImplementation(() => now);
  // Emptied in place, because the fake socket and the fake tips hold on to these same arrays.
  lines.length = told.length = 0;
  update.isAvailable = false;
  TimerUtil.Init();
  manager = new GameMsgMgr();
  patch(Mgr, {
    msgMgr: manager,
    login: { ServerTimeCheck: () => 77, OnDataReceived() {} },
    cross: { OnCrossClose() {} },
    LineLost() {},
    tips: {
      ShowMessage: (text: string) => told.push(text),
      ShowNotice: (text: string) => told.push(text),
      AskPlayer: (text: string) => told.push(text),
    },
  });
  // Like a real return to the login screen, this has to put the manager into the state `away`;
  // otherwise later events would still count as a lost connection.
  vi.spyOn(EnterGameMgr, 'Logout').mockImplementation(() => {
    told.push('logout');
    manager.CloseSocket(false);
  });
  ConnectMgr.Stop();
  // With the last attempt this far back, the first reconnection of a test starts without a pause.
  ConnectMgr._lastTry = 0;
});

test('only login requests leave before the login; each frame carries its guard word', () => {
  const opened = vi.fn();
  manager.Connect('127.0.0.1', 1, opened);
  expect(opened).not.toHaveBeenCalled();
  open();
  expect(opened).toHaveBeenCalledTimes(1);
  manager.Send(new ReqHeartMessage());
  expect(line().sent).toEqual([]);
  manager.Send(patch(new ReqLoginMessage(), { name: 'a', password: 'b', agent: '' }));
  manager.ChangeState('playing');
  manager.Send(new ReqHeartMessage());
  const login = '0000001d 8878fb41 00018769 0000004d 00000000 00 0000000161 0000000162 00 00';
  expect(Buffer.from(line().sent[0]).toString('hex')).toBe(login.replaceAll(' ', ''));
  // The guard words count up from this start by one for each frame sent. The heartbeat dropped
  // before the login uses up no number, so the login has `start` and the later heartbeat `start +
  // 1`.
  const start = SeedMain(seed.id1, seed.id2, seed.rnd);
  line().sent.forEach((bytes, i) => {
    const view = new DataView(bytes.buffer);
    expect(view.getUint32(0)).toBe(bytes.length - 4);
    expect(view.getInt32(4)).toBe(CheckWord(start + i, bytes.length - 4));
    // 77 is the faked result of `ServerTimeCheck`.
    expect(view.getInt32(12)).toBe(77);
  });
  expect(line().sent).toHaveLength(2);
});

test.each([
  ['unreachable', () => line().handlers.error()],
  [
    'silent, also after further presses',
    () => {
      // Five rounds of 4 seconds make up the 20 seconds allowed for a greeting. The repeated
      // presses must not start that time anew. After the last round the state is `away`, so no
      // further press follows.
      for (let i = 0; i < 5; i++) {
        line().connected = true;
        line().handlers.connect();
        pass(4000);
        if (manager.state === 'entering') manager.Connect('127.0.0.1', 1);
      }
    },
  ],
])('if the server is %s, the player is told so and stays at the login screen', (_, Try) => {
  manager.Connect('127.0.0.1', 1);
  Try();
  expect([manager.state, told]).toEqual(['away', ['服务器连接关闭!']]);
});

test('a lost connection is opened again, at once and then every one to five seconds, until the server is back', () => {
  play();
  line().handlers.disconnect();
  expect(lines).toHaveLength(2);
  // An error comes every second, even while the next attempt is still waiting for its time. Such
  // extra errors must not add attempts, so fewer than one per second are expected.
  for (let i = 0; i < 20; i++) {
    line().handlers.error();
    pass(1000);
  }
  expect(lines.length).toBeGreaterThan(5);
  expect(lines.length).toBeLessThan(19);
  const before = lines.length;
  // The connection is accepted but no session has been sent, so the heartbeat has to be held back.
  line().connected = true;
  line().handlers.connect();
  manager.Send(new ReqHeartMessage());
  expect(line().sent).toEqual([]);
  open();
  pass(30_000);
  expect(lines).toHaveLength(before);
});

test('a connection that is lost during the first login is opened again, too, until the server is back', () => {
  manager.Connect('127.0.0.1', 1);
  open();
  line().handlers.disconnect();
  for (let i = 0; i < 3; i++) {
    line().handlers.error();
    // Longer than the longest pause of 5 seconds, so each round contains a new attempt.
    pass(6000);
  }
  open();
  // The player had no map to return to, so the state stays `entering` instead of becoming
  // `comingBack`.
  expect([manager.state, told.includes('服务器连接关闭!')]).toEqual(['entering', false]);
});

test.each([
  ['refused', () => line().handlers.error()],
  [
    'accepted and dropped',
    () => {
      line().handlers.connect();
      line().handlers.disconnect();
    },
  ],
  [
    'answered without a login',
    () => {
      open();
      line().handlers.disconnect();
    },
  ],
])('reconnecting that is %s is shown to the player, and ends with one message at the time limit', (_, Try) => {
  play();
  line().handlers.disconnect();
  const end = now + ConnectMgr.LIMIT;
  // The failures go on for 20 seconds past the limit, to show that late events bring neither a
  // second message nor a new attempt.
  while (now < end + 20_000) {
    if (lines.length) Try();
    pass(5000);
  }
  expect(told[0]).toContain('重连中');
  expect(told.filter((text) => text === '服务器连接关闭!')).toHaveLength(1);
  const attempts = lines.length;
  pass(60_000);
  expect(lines).toHaveLength(attempts);
});

test('a phone that was locked after the connection was lost still reconnects', () => {
  play();
  line().handlers.disconnect();
  line().handlers.error();
  pass(2000);
  // The clock jumps 20 minutes in a single frame, twice the limit. `ConnectMgr` takes a gap of
  // over a minute since the last attempt for sleep and sets a new deadline.
  now += 2 * ConnectMgr.LIMIT;
  TimerUtil.OnFrame((2 * ConnectMgr.LIMIT) / 1000);
  line().handlers.error();
  pass(2000);
  open();
  expect([manager.state, told.includes('logout')]).toEqual(['comingBack', false]);
});

test.each([
  ['was given up', () => manager.CloseSocket(true)],
  ['ended with the main connection', () => manager.OnClose(false)],
])('an attempt to reach the battle server that %s shows no error later', (_, End) => {
  play();
  manager.ConnectCross('127.0.0.1', 2);
  End();
  // The second case has started to reconnect the main connection. This ends it, so a text told
  // later could only come from the attempt to reach the battle server.
  manager.CloseSocket(false);
  pass(30_000);
  expect(told).toEqual([]);
});

const use = (itemId: number) => new ReqUseItemMessage({ itemId: new Long(itemId) });

test.each<[string, Message, Route]>([
  ['a heartbeat', new ReqHeartMessage(), Route.Cross],
  ['a medicine', use(EnumItemType.Drug), Route.Cross],
  ['a gift pack', use(EnumItemType.GIFT), Route.Main],
  ['a private line', new ReqChatMessage({ type: EnumChatChannelType.PRIVATE }), Route.Both],
  ['a line for everybody', new ReqChatMessage({ type: EnumChatChannelType.WORLD }), Route.Main],
  ['mounting', new ReqReslineIllusionToGameMessage(), Route.Both],
  ['a flight', new ReqSmallFlyShoesMessage(), Route.None],
])('while the player is on a battle server, %s goes to the servers that need it', (_, request, route) => {
  // The fakes pass the number straight through: item id, model id and item type are all the same,
  // so `use(EnumItemType.Drug)` is an item of that type.
  patch(Mgr, { backpack: { GetItemById: ({ lValue }: Long) => ({ itemModelId: lValue }) } });
  const findItem = vi.spyOn(Q_item, 'Get').mockImplementation((q_type) => ({ q_type }) as never);
  play();
  const usualRoute = manager.CheckUseCross(request);
  manager.ConnectCross('127.0.0.1', 2);
  // No event is needed: the manager asks the socket itself whether the player is on the battle
  // server.
  line().connected = true;
  expect([usualRoute, manager.CheckUseCross(request)]).toEqual([Route.Main, route]);
  findItem.mockRestore();
});

test('a new version is announced once an hour, and not on the way back to the battle server', () => {
  play();
  update.isAvailable = true;
  // Returns how many update questions this reconnection brought, and empties `told` for the next
  // count. The 6 seconds cover the longest pause between attempts.
  const reconnect = () => {
    line().handlers.disconnect();
    pass(6000);
    open();
    return told.splice(0).filter((text) => text.includes('新版本')).length;
  };
  // Kept here because `line()` means the battle server's socket after the next call.
  const mainLine = line();
  manager.ConnectCross('127.0.0.1', 2);
  line().connected = true;
  mainLine.connected = false;
  mainLine.handlers.disconnect();
  pass(2000);
  open();
  expect(told).toEqual([]);
  expect(reconnect(), 'lost again on the way').toBe(0);
  // Back on the map, the next loss no longer counts as one from the battle server. The first
  // reconnection then asks, and the second falls within the hour.
  manager.Resume();
  expect([reconnect(), reconnect()]).toEqual([1, 0]);
  pass(3_600_000);
  expect(reconnect()).toBe(1);
});

test('after a logout nothing logs the old account in again', () => {
  play();
  line().handlers.disconnect();
  manager.CloseSocket(false);
  const attempts = lines.length;
  pass(120_000);
  // A loss reported late, in the state `away`, must not start the attempts again.
  manager.OnClose(false);
  pass(10_000);
  expect(lines).toHaveLength(attempts);
});

test('a session ended by another login shows the reason and does not reconnect; the next one does', () => {
  play();
  manager.ForbidReconnecting('elsewhere');
  // A server may also send the message that only forbids it.
  manager.ForbidReconnecting();
  // Forbidding only concerns the time after the close, so requests still go out until then.
  manager.Send(new ReqHeartMessage());
  expect(line().sent).toHaveLength(1);
  line().handlers.disconnect();
  // The logout comes first and the reason after it. The second call, without a reason, has not
  // replaced `elsewhere`.
  expect(told).toEqual(['logout', 'elsewhere']);
  pass(10_000);
  expect(lines).toHaveLength(1);
  // Connecting anew passes through `away`, which clears the reason, so this session may reconnect
  // again.
  play();
  line().handlers.disconnect();
  pass(2000);
  expect(lines.length).toBeGreaterThan(2);
});

test('too many requests are dropped, and the log shows nothing of their content', () => {
  const logged: string[] = [];
  vi.spyOn(console, 'error').mockImplementation((...words) => void logged.push(words.join(' ')));
  vi.spyOn(console, 'log').mockImplementation((...words) => void logged.push(words.join(' ')));
  manager.Connect('127.0.0.1', 1);
  open();
  const login = patch(new ReqLoginMessage(), { name: 'somebody', password: 'secret-word', agent: '' });
  // A login request may be sent before the login. No time passes between the 60, so the limit on
  // requests has to stop most of them.
  for (let i = 0; i < 60; i++) manager.Send(login);
  expect(line().sent.length).toBeLessThan(30);
  expect(logged.join()).toContain('ReqLoginMessage');
  expect(logged.join()).not.toContain('secret-word');
});
