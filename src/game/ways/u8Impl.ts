import { Md5 } from '#engine/utils/md5';
import { Mgr } from '#game/main/mgr';
import { httpPost } from '#platform/http';
import { native } from '#platform/native';
import { GameConfig } from '../../gameConfig';
import { CallSafely, ChannelImpl, type ChannelListener, type OrderRecord, SdkCode } from './channelImpl';
import { NativeUtil } from './nativeUtil';

/** The object that a phone's app adds to the page. */
interface U8 {
  init(handler: (name: string, data?: object) => void): void;
  login(): void;
  submitData(data: object): void;
  pay(order: object): void;
}

/** The occasions on which the player's role is reported. */
export const DATA_TYPE = {
  TYPE_SELECT_SERVER: 1,
  TYPE_CREATE_ROLE: 2,
  TYPE_ENTER_GAME: 3,
  TYPE_LEVEL_UP: 4,
  TYPE_EXIT_GAME: 5,
  TYPE_ENTER_COPY: 6,
  TYPE_EXIT_COPY: 7,
  TYPE_VIP_LEVELUP: 8,
} as const;

const callbacks: Record<string, keyof ChannelListener> = {
  init_suc: 'OnSDK_Init',
  login_suc: 'OnSDK_Login',
  switch_login: 'OnSDK_SwitchAccount',
  logout: 'OnSDK_Logout',
};

/** Names of the settings in the app's package. */
const settingNames = {
  android: { channel: 'U8_ChannelName', application: 'U8_APPID' },
  ios: { channel: 'ChannelName', application: 'AppId' },
};
const gatewaySettingName = 'GAME_GATEWAY_URL';

/** This channel is told about the chosen server by a web request. */
const channelWithLog = 'Pelk';
const logPath = 'logcollect/data/get/loginChooseServer';

const emptyRoleSummary = { roleId: '', roleName: '', roleLevel: 0, gold: 0 };

/** The channel software that is reached through the global object `u8`, for apps that bring that one. */
export class U8Impl extends ChannelImpl {
  enabled = false;
  private u8!: U8;

  init(): boolean {
    const { u8 } = globalThis as { u8?: U8 };
    if (!u8) return false;
    this.u8 = u8;
    const Start = () => {
      u8.init((name, data) => this.onEvent(name, data ?? {}));
      u8.login();
      return true;
    };
    if (!CallSafely(Start, () => false) || !this.getChannelId()) return false;
    this.enabled = true;
    this.HideBuiltInServers();
    GameConfig.GATEWAY_URL = NativeUtil.GetDevelopInfo(gatewaySettingName) ?? GameConfig.GATEWAY_URL;
    return true;
  }

  private onEvent(name: string, data: object): void {
    if (Object.hasOwn(callbacks, name)) this.util[callbacks[name]](SdkCode.SUCCESS, data);
  }

  login(): void {
    CallSafely(() => this.u8.login());
  }

  /** This software has neither a logout nor an exit of its own. */
  logout(): void {
    this.util.OnSDK_Logout(SdkCode.SUCCESS, {});
  }

  exit(): void {
    this.util.OnSDK_Exit(SdkCode.SUCCESS, {});
  }

  pay(order: OrderRecord): void {
    const { roleId } = Mgr.player.RoleSummary();
    CallSafely(() => this.u8.pay({ ...order, roleId, buyNum: 1, coinNum: order.price * 10 }));
  }

  onLogin(): void {}

  onServerSelected(): void {
    this.SubmitExtraData(DATA_TYPE.TYPE_SELECT_SERVER);
  }

  getPlatform = (): string => this.getChannelId();
  getChannelId = (): string => this._ReadSetting('channel');
  getGameId = (): string => this._ReadSetting('application');

  private _ReadSetting(name: 'channel' | 'application'): string {
    const { system } = native;
    return (system && NativeUtil.GetDevelopInfo(settingNames[system][name])) ?? '';
  }

  SubmitExtraData(dataType: number): void {
    if (!this.enabled) return;
    const { roleId, roleName, roleLevel, gold } = Mgr.mainPlayer ? Mgr.player.RoleSummary() : emptyRoleSummary;
    const data = {
      dataType,
      roleID: roleId,
      roleName,
      roleLevel: roleLevel ? String(roleLevel) : '',
      moneyNum: gold ? String(gold) : '',
      serverId: String(GameConfig.current?.SERVER_ID ?? ''),
      serverName: GameConfig.current?.NAME ?? '',
    };
    if (this.getChannelId() === channelWithLog) this._SendServerLog(data);
    else CallSafely(() => this.u8.submitData(data));
  }

  /** Sends the chosen server to the channel's log. The answer is ignored. */
  private _SendServerLog(role: { roleID: string; roleName: string; roleLevel: string; serverId: string }): void {
    if (!GameConfig.LOG_URL) return;
    const eventTime = String(Date.now());
    const values = {
      channel: this.getChannelId(),
      eventId: role.roleID + eventTime,
      eventTime,
      gid: NativeUtil.getApplicationMetaData('AppID'),
      packageId: NativeUtil.getAppPackageName(),
      playerId: role.roleID,
      playerLevel: role.roleLevel,
      playerName: role.roleName,
      serverId: role.serverId,
      uid: GameConfig.u8login?.sdkUserID,
    };
    const JoinParameters = (Encode: (text: string) => string) =>
      Object.entries(values)
        .map(([name, value]) => `${name}=${Encode(value || '0')}`)
        .join('&');
    // The signature is over the text as a whole address writes it; in the query a name must not become another value.
    const sign = Md5(JoinParameters(encodeURI) + GameConfig.LOG_TOKEN);
    const IgnoreAnswer = () => {};
    httpPost(
      `${GameConfig.LOG_URL}${logPath}?${JoinParameters(encodeURIComponent)}&sign=${sign}`,
      '',
      {},
      IgnoreAnswer,
      IgnoreAnswer,
    );
  }
}
