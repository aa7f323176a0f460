import { Mgr } from '#game/main/mgr';
import { GameConfig } from '../../gameConfig';
import { CallSafely, ChannelImpl, type ChannelListener, type OrderRecord, SdkCode } from './channelImpl';

/** The object that a phone's app adds to the page. */
interface Quick {
  channelHasExitDialog?: boolean;
  init(handler: (name: string, data?: Record<string, string>) => void): void;
  login(): void;
  logout(): void;
  exit(): void;
  pay(record: object): void;
  updateRoleInfo(record: object): void;
  getChannelType(): string | number;
}

const GetQuick = () => (globalThis as { quick?: Quick }).quick;

const { SUCCESS, FAILED, CANCELLED } = SdkCode;

const callbacksByEvent: Record<string, [callback: keyof ChannelListener, code: number]> = {
  init_success: ['OnSDK_Init', SUCCESS],
  init_failed: ['OnSDK_Init', FAILED],
  login_success: ['OnSDK_Login', SUCCESS],
  login_cancel: ['OnSDK_Login', CANCELLED],
  login_failed: ['OnSDK_Login', FAILED],
  logout_success: ['OnSDK_Logout', SUCCESS],
  logout_failed: ['OnSDK_Logout', FAILED],
  switch_account_success: ['OnSDK_SwitchAccount', SUCCESS],
  switch_account_failed: ['OnSDK_SwitchAccount', FAILED],
  switch_account_cancel: ['OnSDK_SwitchAccount', CANCELLED],
  pay_success: ['OnSDK_Pay', SUCCESS],
  pay_cancel: ['OnSDK_Pay', CANCELLED],
  pay_failed: ['OnSDK_Pay', FAILED],
  exit_success: ['OnSDK_Exit', SUCCESS],
  exit_failed: ['OnSDK_Exit', FAILED],
};

/** The channel software that is reached through the global object `quick`. */
export class QuickImpl extends ChannelImpl {
  private quick!: Quick;

  init(): boolean {
    const quick = GetQuick();
    if (!quick) return false;
    this.quick = quick;
    const Start = () => {
      quick.init((name, data) => this.onEvent(name, data ?? {}));
      quick.login();
      this.HideBuiltInServers();
      return true;
    };
    return CallSafely(Start, () => false);
  }

  private onEvent(name: string, data: Record<string, string>): void {
    if (!Object.hasOwn(callbacksByEvent, name)) return;
    const [callback, code] = callbacksByEvent[name];
    const isRecord = code === SUCCESS && (callback === 'OnSDK_Login' || callback === 'OnSDK_SwitchAccount');
    const { uid, userName, token } = data;
    const record = { userID: uid, username: userName, sdkUserID: uid, sdkUsername: userName, timestamp: '' };
    this.util[callback](code, isRecord ? { ...record, extension: '', token } : data);
  }

  login(): void {
    CallSafely(() => this.quick.login());
  }

  logout(): void {
    const ExitApp = () =>
      CallSafely(
        () => this.quick.logout(),
        () => this.util.OnSDK_Logout(SUCCESS, {}),
      );
    if (this.quick.channelHasExitDialog) ExitApp();
    else Mgr.tips.AskPlayer('你确定要退出游戏吗？', ExitApp);
  }

  exit(): void {
    CallSafely(
      () => this.quick.exit(),
      () => this.util.OnSDK_Exit(SUCCESS, {}),
    );
  }

  onServerSelected(): void {}

  onLogin(isNewRole = false): void {
    const { roleId, roleLevel, roleName, gold, guildName, vip } = Mgr.player.RoleSummary();
    const report = {
      roleBalance: gold ? String(gold) : '',
      roleId,
      roleLevel: roleLevel ? String(roleLevel) : '',
      roleName,
      guildName,
      serverName: String(GameConfig.current?.NAME ?? ''),
      serverId: String(GameConfig.current?.SERVER_ID ?? ''),
      vipLevel: String(vip),
      is_new: isNewRole,
    };
    CallSafely(() => this.quick.updateRoleInfo(report));
  }

  pay(order: OrderRecord): void {
    const { gold, guildName } = Mgr.player.RoleSummary();
    const record = {
      amount: order.price,
      count: order.buyNum,
      cpOrderID: order.orderID,
      extrasParams: order.extension,
      goodsID: order.productId,
      goodsName: order.productName,
      roleBalance: Mgr.mainPlayer ? (gold ? String(gold) : '') : '0',
      roleId: order.roleId,
      roleLevel: String(order.roleLevel),
      roleName: order.roleName,
      guildName,
      serverName: order.serverName,
      serverId: order.serverId,
      vipLevel: String(order.vip),
    };
    CallSafely(() => this.quick.pay(record));
  }

  getPlatform = (): string => 'Sorv';
  getGameId = (): string => '27';
  getChannelId = (): string | number =>
    CallSafely(
      () => this.quick.getChannelType(),
      () => '',
    );
}
