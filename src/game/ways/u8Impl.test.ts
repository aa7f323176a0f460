import { beforeEach, expect, test, vi } from 'vitest';
import { Md5 } from '#engine/utils/md5';
import { Mgr } from '#game/main/mgr';
import { patch } from '../../../test/patch.ts';
import { GameConfig } from '../../gameConfig';
import { NativeUtil } from './nativeUtil';
import { U8Impl } from './u8Impl';

const posted = vi.hoisted(() => [] as URL[]);
vi.mock('#platform/http', () => ({ httpPost: (url: string) => posted.push(new URL(url)) }));

const u8 = { init: vi.fn(), login: vi.fn(), submitData: vi.fn() };
const util = { OnSDK_Login: vi.fn(), OnSDK_Logout: vi.fn() };
const current = { SERVER_ID: 3, NAME: '听雨三服' };

/** Simulates a phone whose app has these settings and methods. */
function phone(system: string, settings: Record<string, string>, methods: Record<string, () => unknown> = {}): void {
  const call = vi.fn((_owner: string, method: string, _types: string, key: string) => {
    if (method.startsWith('getU8DevelopInfo')) return settings[key] ?? '';
    return methods[method]();
  });
  vi.stubGlobal('nativeBridge', { system, call });
}

beforeEach(() => {
  vi.unstubAllGlobals();
  vi.clearAllMocks();
  vi.spyOn(console, 'error').mockImplementation(() => {});
  posted.length = 0;
  vi.stubGlobal('u8', u8);
  Mgr.mainPlayer = null;
  patch(GameConfig, { GATEWAY_URL: 'http://own/', LOG_URL: 'http://log/', LOG_TOKEN: 'token', serverList: [] });
});

test('the app’s settings name channel and gateway; without a channel the software is not used', () => {
  phone('ios', { ChannelName: 'Abc', AppId: '12', GAME_GATEWAY_URL: 'http://theirs/' });
  const impl = new U8Impl(util as never);
  expect([impl.init(), impl.getPlatform(), impl.getGameId(), GameConfig.GATEWAY_URL]).toEqual([
    true,
    'Abc',
    '12',
    'http://theirs/',
  ]);
  u8.init.mock.lastCall![0]('login_suc', { sdkUserID: '5' });
  u8.init.mock.lastCall![0]('constructor');
  expect(util.OnSDK_Login).toHaveBeenCalledExactlyOnceWith(0, { sdkUserID: '5' });
  GameConfig.current = current as never;
  impl.onServerSelected();
  expect(u8.submitData.mock.lastCall![0]).toMatchObject({ dataType: 1, roleID: '', roleLevel: '', serverId: '3' });

  vi.stubGlobal('nativeBridge', undefined);
  expect(new U8Impl(util as never).init()).toBe(false);
});

test('one channel gets the chosen server by a web request', () => {
  phone('android', { U8_ChannelName: 'Pelk' }, { getAppPackageName: () => 'org.game' });
  const impl = new U8Impl(util as never);
  impl.init();
  GameConfig.current = current as never;
  GameConfig.u8login = { sdkUserID: '李&白' };
  impl.onServerSelected();
  expect(u8.submitData).not.toHaveBeenCalled();
  const [{ pathname, searchParams }] = posted;
  expect(pathname).toBe('/logcollect/data/get/loginChooseServer');
  const { sign, ...values } = Object.fromEntries(searchParams);
  const { eventTime } = values;
  expect(values).toEqual({
    channel: 'Pelk',
    eventId: eventTime,
    eventTime,
    gid: '0',
    packageId: 'org.game',
    playerId: '0',
    playerLevel: '0',
    playerName: '0',
    serverId: '3',
    uid: '李&白',
  });
  const text = Object.entries(values).map(([name, value]) => `${name}=${encodeURI(value)}`);
  expect(sign).toBe(Md5(`${text.join('&')}token`));
});

const whole = { getNetInfo: () => '[1,4,80,2]', getAppPackageName: () => 'a.b', getApplicationMetaData: () => '9' };
test.each<[who: string, system: string | null, methods: Record<string, () => string>, ...answers: unknown[]]>([
  ['a page', null, {}, null, '', ''],
  ['an old app', 'android', {}, null, '', ''],
  ['an app with a bad answer', 'android', { getNetInfo: () => '[1,' }, null, '', ''],
  ['a whole app', 'android', whole, [1, 4, 80, 2], 'a.b', '9'],
  ['an iPhone', 'ios', whole, [1, 4, 80, 2], '', ''],
])('%s gives its own information, or a fallback', (_, system, methods, ...answers) => {
  if (system) phone(system, {}, methods);
  const { GetNetInfo, getAppPackageName, getApplicationMetaData } = NativeUtil;
  expect([GetNetInfo(), getAppPackageName(), getApplicationMetaData('AppID')]).toEqual(answers);
  expect(NativeUtil.GetDevelopInfo('AppId')).toBeNull();
  NativeUtil.Copy('text');
});
