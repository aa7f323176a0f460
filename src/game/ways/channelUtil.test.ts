import { patch } from '../../../test/patch.ts';
import '#platform/headless';
import { beforeEach, expect, test, vi } from 'vitest';
import { Md5 } from '#engine/utils/md5';
import { EnterGameMgr } from '#game/main/enterGameMgr';
import { Mgr } from '#game/main/mgr';
import { director } from '#platform/director';
import { GameConfig, type ServerRecord } from '../../gameConfig';
import { ChannelUtil } from './channelUtil';

type Answer = [status: number, reply: unknown] | 'silence';

/** The gateway's answers, by the request's name. */
const answers: Record<string, Answer> = {};
const asked: URL[] = [];
vi.mock('#platform/http', () => ({
  httpGet(url: string, _: object, done: (status: number, text: string) => void, fail: (reason: string) => void) {
    const address = new URL(url);
    asked.push(address);
    const answer = answers[address.pathname.slice(1)];
    if (answer === 'silence') fail('timeout');
    else if (answer) done(answer[0], typeof answer[1] === 'string' ? answer[1] : JSON.stringify(answer[1]));
  },
}));

const preset = { NAME: '内测服' } as ServerRecord;
const server = (serverId: number, openTime: number) => ({
  serverId,
  openTime,
  serverName: `${serverId}服`,
  serverAppIp: '10.0.0.1',
  gateMinaServerPort: '8000',
});
const ShowAlert = vi.fn();
const ShowDeluUI = vi.fn();
const Logout = vi.spyOn(EnterGameMgr, 'Logout').mockImplementation(() => {});
const End = vi.spyOn(director, 'end').mockImplementation(() => {});
const summary = { roleId: '2a', roleName: '李白', roleLevel: 12, vip: 3, gold: 0, guildName: '' };

let quick: Record<string, any>;
let emit: (name: string, data?: object) => void;

beforeEach(() => {
  for (const name of Object.keys(answers)) delete answers[name];
  asked.length = 0;
  vi.clearAllMocks();
  vi.spyOn(console, 'error').mockImplementation(() => {});
  quick = { getChannelType: () => 'c&7' };
  for (const name of ['login', 'logout', 'exit', 'pay', 'updateRoleInfo']) quick[name] = vi.fn();
  quick.init = (handler: typeof emit) => {
    emit = handler;
  };
  vi.stubGlobal('quick', quick);
  patch(GameConfig, {
    GATEWAY_URL: 'http://gate/',
    GATEWAY_KEY: 'secret',
    serverList: [preset],
    current: preset,
    roleData: null,
  });
  patch(Mgr, {
    login: { ShowLogin: () => ({ ShowDeluUI }), OnRolesKnown() {} },
    tips: { alert: { Show: ShowAlert }, AskPlayer: (_: string, yes: () => void) => yes() },
    player: { RoleSummary: () => summary },
    mainPlayer: null,
  });
  ChannelUtil.OnGameReady();
  ChannelUtil.Init();
});

const logIn = () => emit('login_success', { uid: '李 白', userName: 'li', token: 't' });

test('after a login the servers, the newest first, and the roles are fetched', () => {
  expect([GameConfig.serverList, GameConfig.current]).toEqual([[], undefined]);
  const closedServer = { ...server(3, 30), serverName: undefined, state: '2' };
  answers.getAllServer = [200, { state: '0', data: [server(1, 10), closedServer, server(2, 20)] }];
  const roles = [{ roleName: 's7.Hero' }, { roleName: 'Hero' }, { roleName: 's1.x', serverId: 4 }];
  answers.doGetUser = [200, { code: 3, data: roles }];
  logIn();
  expect(GameConfig.serverList.map(({ SERVER_ID }) => SERVER_ID)).toEqual([3, 2, 1]);
  expect(GameConfig.serverList[0]).toMatchObject({ SERVER_PORT: 8000, LOGIN_TYPE: 2, PLATFORM: 'c&7', SCALE: 1 });
  expect(GameConfig.serverList[0]).toMatchObject({ NAME: '', STATE: 2 });
  expect(GameConfig.roleData!.map(({ serverId }) => serverId)).toEqual(['7', undefined, 4]);
  expect(GameConfig.u8login).toMatchObject({ userID: '李 白', sdkUserID: '李 白', username: 'li', token: 't' });
  // The gateway reads the values as they are, and they are signed like that.
  const { searchParams } = asked[1];
  const time = searchParams.get('time')!;
  expect([...searchParams]).toEqual([
    ['type', '1'],
    ['pf', 'c&7'],
    ['userName', '李 白'],
    ['time', time],
    ['sign', Md5(`c&7李 白${time}secret`)],
  ]);
});

test.each([
  ['a list', [200, { state: 0, data: [server(1, 10)] }]],
  ['no answer', 'silence'],
] as [string, Answer][])('%s that comes late does not interrupt the game', (_, answer) => {
  patch(Mgr.login, { isLoginSuccess: true });
  answers.getAllServer = answer;
  answers.doGetUser = 'silence';
  logIn();
  ChannelUtil.RequestRoleList();
  expect([GameConfig.serverList, ShowDeluUI.mock.calls, ShowAlert.mock.calls]).toEqual([[], [], []]);
});

test('an account without a role has no list', () => {
  GameConfig.roleData = [];
  answers.doGetUser = [200, { code: 0, data: [] }];
  ChannelUtil.RequestRoleList();
  expect([GameConfig.roleData, ShowAlert.mock.calls]).toEqual([null, []]);
});

const noServers = '拉取服务器失败！！！请重新获取服务器列表！';
const noRoles = '拉取玩家列表失败！！！请重新获取角色列表！';
test.each<[string, Answer, string]>([
  ['getAllServer', 'silence', noServers],
  ['getAllServer', [500, {}], noServers],
  ['getAllServer', [200, '<html>'], noServers],
  ['getAllServer', [200, { state: 1, data: [] }], noServers],
  ['getAllServer', [200, { state: 0, data: {} }], noServers],
  ['getAllServer', [200, { state: 0 }], '服务器列表为空！请重新获取服务器列表！'],
  ['doGetUser', 'silence', noRoles],
  ['doGetUser', [200, { code: -1 }], noRoles],
  ['doGetUser', [200, { code: 1, data: 'x' }], noRoles],
  ['getAllPlatform', 'silence', '连接网关失败！！！请重新获取网关信息！'],
  ['getAllPlatform', [200, { state: 0, data: {} }], '连接网关失败！请重新获取网关信息！'],
])('the request %s, answered with %j, shows an error, and only 确定 repeats it', (name, answer, text) => {
  answers[name] = answer;
  const Ask = {
    getAllServer: 'RequestServerList',
    doGetUser: 'RequestRoleList',
    getAllPlatform: 'RequestPlatformInfo',
  };
  ChannelUtil[Ask[name as keyof typeof Ask] as 'RequestServerList']();
  const [shownText, , buttons] = ShowAlert.mock.lastCall!;
  expect([shownText, Object.keys(buttons)]).toEqual([text, ['_onFunc']]);
  // Until then the build's own servers can be chosen.
  expect(GameConfig.serverList).toEqual(name === 'getAllServer' ? [preset] : []);
  buttons._onFunc();
  expect(asked.map(({ pathname }) => pathname)).toEqual([`/${name}`, `/${name}`]);
});

test('the gateway’s answer sets the addresses of the content', () => {
  answers.getAllPlatform = [200, { state: 0, data: { cdn: 'http://cdn' }, version: { stresver: 'v2' } }];
  ChannelUtil.RequestPlatformInfo();
  expect([GameConfig.CDN_URL, GameConfig.WEB_CDN_URL]).toEqual(['http://cdn/', 'http://cdn/v2/']);
});

test.each<[event: string, logouts: number, logins: number, requests: number, ends: number]>([
  ['login_cancel', 1, 1, 0, 0],
  ['login_failed', 1, 1, 0, 0],
  ['logout_success', 1, 1, 0, 0],
  ['logout_failed', 0, 0, 0, 0],
  ['switch_account_success', 1, 0, 1, 0],
  ['switch_account_cancel', 0, 0, 0, 0],
  ['exit_success', 0, 0, 0, 1],
  ['exit_failed', 0, 0, 0, 0],
  ['pay_success', 0, 0, 0, 0],
  ['toString', 0, 0, 0, 0],
])('after %s: %i logouts, %i new logins, %i requests, %i ends', (event, logouts, logins, requests, ends) => {
  quick.login.mockClear();
  emit(event);
  const counts = [Logout, quick.login, End].map(({ mock }) => mock.calls.length);
  expect([counts[0], counts[1], asked.length, counts[2]]).toEqual([logouts, logins, requests, ends]);
});

test.each([
  [100, 3000],
  [101, 1],
])('product %i for 6 yuan is bought %i times', (productId, count) => {
  const order = { productId, productName: '元宝', productDesc: '', moneys: 6, orderId: 'o1', ext: '' };
  ChannelUtil.Recharge(order);
  const record = { amount: 6, count, goodsID: String(productId), cpOrderID: 'o1', roleBalance: '0', roleLevel: '12' };
  expect(quick.pay).toHaveBeenCalledWith(expect.objectContaining(record));
});

test('the game runs without channel software', () => {
  vi.stubGlobal('quick', undefined);
  GameConfig.serverList = [preset];
  expect(ChannelUtil.Init()).toBe(false);
  ChannelUtil.OnGame_Login(true);
  ChannelUtil.OnGame_ServerSelected();
  ChannelUtil.OnGame_Logout();
  ChannelUtil.OnGame_Exit();
  expect([Logout.mock.calls.length, End.mock.calls.length, ChannelUtil.GetChannelId()]).toEqual([1, 1, undefined]);
  expect(GameConfig.serverList).toEqual([preset]);
});

test('functions that the channel software lacks stop neither the game nor leaving it', () => {
  for (const name of ['updateRoleInfo', 'logout', 'exit', 'getChannelType']) delete quick[name];
  ChannelUtil.OnGame_Login();
  ChannelUtil.OnGame_Logout();
  ChannelUtil.OnGame_Exit();
  expect([Logout.mock.calls.length, End.mock.calls.length, ChannelUtil.GetChannelId()]).toEqual([1, 1, '']);
});
