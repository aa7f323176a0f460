import { logError } from '#platform/log';
import { GameConfig, type ServerRecord } from '../../gameConfig';

/** How every outcome of the channel's software is told. */
export const SdkCode = { SUCCESS: 0, FAILED: 1, CANCELLED: 2 } as const;

export interface OrderRecord {
  productId: string;
  productName: string;
  productDesc: string;
  price: number;
  buyNum: number;
  coinNum: number;
  serverId: string;
  serverName: string;
  roleId: string;
  roleName: string;
  roleLevel: number;
  vip: number;
  orderID: string;
  extension: string;
}

/** What an adapter tells the facade. */
export interface ChannelListener {
  OnSDK_Init(code: number, params: object): void;
  OnSDK_Login(code: number, record: object): void;
  OnSDK_Logout(code: number, params: object): void;
  OnSDK_SwitchAccount(code: number, record: object): void;
  OnSDK_Pay(code: number, params: object): void;
  OnSDK_Exit(code: number, params: object): void;
}

/** The channel's software is not ours: what it lacks or fails at goes another way. */
export function Try<T>(act: () => T): T | undefined;
export function Try<T>(act: () => T, otherwise: () => T): T;
export function Try<T>(act: () => T, otherwise?: () => T): T | undefined {
  try {
    return act();
  } catch (error) {
    logError(`channel: ${(error as Error)?.message}`);
    return otherwise?.();
  }
}

/** One channel's software, in the facade's terms. */
export abstract class ChannelImpl {
  /** The build's own servers, set aside while the gateway's stand in their place. */
  _tempServer: ServerRecord[] = [];

  constructor(protected readonly util: ChannelListener) {}

  /** No server can be chosen until the gateway has told of its own. */
  protected SetServersAside(): void {
    this._tempServer = GameConfig.serverList;
    GameConfig.serverList = [];
    GameConfig.current = undefined;
  }

  abstract init(): boolean;
  abstract login(): void;
  abstract logout(): void;
  abstract exit(): void;
  abstract pay(order: OrderRecord): void;
  abstract onLogin(isNewRole?: boolean): void;
  abstract onServerSelected(): void;
  abstract getPlatform(): string;
  abstract getChannelId(): string | number;
  abstract getGameId(): string;
}
