import { Md5 } from '#engine/utils/md5';
import { EnterGameMgr } from '#game/main/enterGameMgr';
import { Mgr } from '#game/main/mgr';
import { director } from '#platform/director';
import { httpGet } from '#platform/http';
import { logError } from '#platform/log';
import { EnumLoginType, GameConfig, type GatewayRole, type LoginRecord, type ServerRecord } from '../../gameConfig';
import { type ChannelImpl, type ChannelListener, SdkCode } from './channelImpl';
import { QuickImpl } from './quickImpl';
import { GoldOf } from './rechargeRules';

/** Seconds after which the player is told that the gateway doesn't answer. */
const timeout = 10;

interface Order {
  productId: number | string;
  productName: string;
  productDesc: string;
  moneys: number;
  orderId: string;
  ext: string;
}

interface GatewayServer {
  serverAppIp: string;
  gateMinaServerPort: number;
  serverId: number;
  serverName?: string;
  openDays: number;
  openTime: number;
  state: number | string;
}

/** Asks the gateway. Values are percent-encoded here, so that a name cannot become another parameter. */
function RequestGateway(
  path: string,
  query: Record<string, unknown>,
  onReply: (reply: any) => void,
  onFailure: () => void,
): void {
  const pairs = Object.entries(query).map(([name, value]) => `${name}=${encodeURIComponent(String(value ?? ''))}`);
  const ReadReply = (status: number, text: string) => {
    let reply: unknown = null;
    if (status === 200)
      try {
        reply = JSON.parse(text);
      } catch {}
    if (reply && typeof reply === 'object') {
      onReply(reply);
      return;
    }
    logError(`${path}: status ${status}${status === 200 ? ', but no JSON' : ''}`);
    onFailure();
  };
  httpGet(`${GameConfig.GATEWAY_URL}${path}?${pairs.join('&')}`, { timeout }, ReadReply, (reason) => {
    logError(`${path}: ${reason}`);
    onFailure();
  });
}

/** Shows why a request has failed. 确定 repeats it; the close button leaves the player with what is there. */
const OfferRetry = (text: string, Request: () => void) => Mgr.tips.alert.Show(text, undefined, { _onFunc: Request });

/** The gateway writes its state as a number or as text. */
const IsSuccess = (state: unknown) => String(state) === '0';

/** Access to the channel's software and to the publisher's gateway. The game also runs without a channel. */
export const ChannelUtil = {
  enabled: false,
  impl: null as unknown as ChannelImpl,
  /** The last login has failed. After a second failure in a row the player is told. */
  _hasLoginFailed: false,
  /** Results that came before the managers and tables were ready; null once they are. */
  _waiting: [] as (() => void)[] | null,

  Init(Impl: new (util: ChannelListener) => ChannelImpl = QuickImpl): boolean {
    ChannelUtil.impl = new Impl(ChannelUtil);
    ChannelUtil.enabled = ChannelUtil.impl.init();
    return ChannelUtil.enabled;
  },

  /** Called when the game is ready to handle the channel's results. */
  OnGameReady(): void {
    const callbacks = ChannelUtil._waiting;
    ChannelUtil._waiting = null;
    for (const act of callbacks ?? []) act();
  },

  _CallWhenReady(callback: () => void): void {
    if (ChannelUtil._waiting) ChannelUtil._waiting.push(callback);
    else callback();
  },

  GetPlatform: (): string | undefined => (ChannelUtil.enabled ? ChannelUtil.impl.getPlatform() : undefined),
  GetChannelId: (): string | number | undefined => (ChannelUtil.enabled ? ChannelUtil.impl.getChannelId() : undefined),
  GetGameId: (): string | undefined => (ChannelUtil.enabled ? ChannelUtil.impl.getGameId() : undefined),

  OnSDK_Init(): void {},

  OnSDK_Login(code: number, record: object | null): void {
    ChannelUtil._CallWhenReady(() => {
      const isRefused = code === SdkCode.FAILED && ChannelUtil._hasLoginFailed;
      ChannelUtil._hasLoginFailed = code === SdkCode.FAILED;
      if (isRefused) {
        EnterGameMgr.Logout();
        Mgr.tips.ShowMessage('渠道登录失败，请重新登录', () => ChannelUtil.impl.login());
        return;
      }
      if (code !== SdkCode.SUCCESS) return ChannelUtil.LogInAgain();
      GameConfig.u8login = (record ?? {}) as Partial<LoginRecord>;
      ChannelUtil.RequestServerList();
    });
  },

  OnSDK_SwitchAccount(code: number, record: object | null): void {
    ChannelUtil._CallWhenReady(() => {
      if (code !== SdkCode.SUCCESS) return;
      EnterGameMgr.Logout();
      GameConfig.u8login = (record ?? {}) as Partial<LoginRecord>;
      ChannelUtil.RequestServerList();
    });
  },

  OnSDK_Logout(code: number): void {
    ChannelUtil._CallWhenReady(() => {
      if (code === SdkCode.SUCCESS) ChannelUtil.LogInAgain();
    });
  },

  /** Logs out, and has the channel log the player in again. */
  LogInAgain(): void {
    EnterGameMgr.Logout();
    if (ChannelUtil.enabled) ChannelUtil.impl.login();
  },

  /** The game learns of a payment from its own server. */
  OnSDK_Pay(): void {},

  OnSDK_Exit(code: number): void {
    if (code === SdkCode.SUCCESS) director.end();
  },

  OnGame_Login(isNewRole = false): void {
    if (ChannelUtil.enabled) ChannelUtil.impl.onLogin(isNewRole);
  },

  OnGame_Logout(): void {
    if (ChannelUtil.enabled) ChannelUtil.impl.logout();
    else EnterGameMgr.Logout();
  },

  OnGame_Exit(): void {
    if (ChannelUtil.enabled) ChannelUtil.impl.exit();
    else director.end();
  },

  OnGame_ServerSelected(): void {
    if (ChannelUtil.enabled) ChannelUtil.impl.onServerSelected();
  },

  RequestPlatformInfo(): void {
    const ReportFailure = (text = '连接网关失败！！！') => ChannelUtil.OnRequestPlatformInfoFailed(text);
    RequestGateway(
      'getAllPlatform',
      { pf: ChannelUtil.GetPlatform() },
      ({ state, data, version }) => {
        if (!IsSuccess(state)) ReportFailure();
        else if (!data?.cdn) ReportFailure('连接网关失败！');
        else {
          const base = String(data.cdn).replace(/\/?$/, '/');
          GameConfig.CDN_URL = base + (version?.dataresver ? `${version.dataresver}/` : '');
          GameConfig.WEB_CDN_URL = base + (version?.stresver ? `${version.stresver}/` : '');
          ChannelUtil.RequestServerList();
        }
      },
      ReportFailure,
    );
  },

  /** A late answer is ignored if the player has entered the game with the old list. */
  RequestServerList(): void {
    const ReportFailure = (text = '拉取服务器失败！！！') => ChannelUtil.OnRequestServerFailed(text);
    RequestGateway(
      'getAllServer',
      { gameId: ChannelUtil.GetGameId(), pf: ChannelUtil.GetPlatform() },
      ({ state, data = [] }: { state: number | string; data?: GatewayServer[] }) => {
        if (!IsSuccess(state) || !Array.isArray(data)) return ReportFailure();
        if (!data.length) return ReportFailure('服务器列表为空！');
        if (Mgr.login.isLoginSuccess) return;
        GameConfig.serverList = data
          .map(ChannelUtil._ToServerRecord)
          .sort((a, b) => (b.OPEN_TIME ?? 0) - (a.OPEN_TIME ?? 0));
        Mgr.login.ShowLogin().ShowDeluUI();
        ChannelUtil.RequestRoleList();
      },
      ReportFailure,
    );
  },

  _ToServerRecord: (server: GatewayServer): ServerRecord => ({
    SERVER_IP: server.serverAppIp,
    SERVER_PORT: Number(server.gateMinaServerPort),
    LOGIN_TYPE: EnumLoginType.App,
    USER_NAME: '',
    PASSWORD: '',
    PLATFORM: String(ChannelUtil.GetChannelId() ?? ''),
    SERVER_ID: server.serverId,
    SCALE: 1,
    NAME: server.serverName ?? '',
    OPENDAYS: server.openDays,
    OPEN_TIME: server.openTime,
    STATE: Number(server.state),
  }),

  RequestRoleList(): void {
    const pf = String(ChannelUtil.GetChannelId() ?? '');
    const userName = String(GameConfig.u8login?.sdkUserID ?? '');
    const time = String(Math.floor(Date.now() / 1000));
    const sign = Md5(pf + userName + time + GameConfig.GATEWAY_KEY);
    const ReportFailure = () => ChannelUtil.OnRequestRoleFailed('拉取玩家列表失败！！！');
    RequestGateway(
      'doGetUser',
      { type: 1, pf, userName, time, sign },
      ({ code, data }: { code: number; data?: GatewayRole[] }) => {
        if (!(code >= 0) || (code > 0 && !Array.isArray(data))) return ReportFailure();
        // Older entries carry their server's number only in the name, as in "s12.Abc".
        GameConfig.roleData =
          code > 0 ? data!.map((role) => ({ ...role, serverId: role.serverId || ServerNumberInName(role) })) : null;
        Mgr.login.OnRolesKnown();
      },
      ReportFailure,
    );
  },

  OnRequestPlatformInfoFailed(text: string): void {
    OfferRetry(`${text}请重新获取网关信息！`, ChannelUtil.RequestPlatformInfo);
  },

  /** Until the next try the build's own servers can be chosen. */
  OnRequestServerFailed(text: string): void {
    if (Mgr.login.isLoginSuccess) return;
    GameConfig.serverList = ChannelUtil.impl._tempServer;
    Mgr.login.ShowLogin().ShowDeluUI();
    OfferRetry(`${text}请重新获取服务器列表！`, ChannelUtil.RequestServerList);
  },

  OnRequestRoleFailed(text: string): void {
    if (!Mgr.login.isLoginSuccess) OfferRetry(`${text}请重新获取角色列表！`, ChannelUtil.RequestRoleList);
  },

  Recharge(order: Order): void {
    if (!ChannelUtil.enabled) return;
    const { roleId, roleLevel, roleName, vip } = Mgr.player.RoleSummary(16);
    const price = order.moneys;
    ChannelUtil.impl.pay({
      productId: String(order.productId),
      productName: order.productName,
      productDesc: order.productDesc,
      price,
      // Numbers above 100 are single items, the others amounts of gold.
      buyNum: Number(order.productId) > 100 ? 1 : GoldOf(price),
      coinNum: GoldOf(price),
      serverId: String(GameConfig.current?.SERVER_ID ?? ''),
      serverName: GameConfig.current?.NAME ?? '',
      roleId,
      roleName,
      roleLevel,
      vip,
      orderID: order.orderId || '',
      extension: order.ext || '',
    });
  },
};

const ServerNumberInName = ({ roleName }: GatewayRole) => /s(\d+)\../.exec(roleName ?? '')?.[1];
