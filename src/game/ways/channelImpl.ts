import { logError } from '#platform/log';
import { GameConfig, type ServerRecord } from '../../gameConfig';

/** Result of each call to the channel's software. */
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

/** Called by an adapter when the channel's software has a result. */
export interface ChannelListener {
  OnSDK_Init(code: number, params: object): void;
  OnSDK_Login(code: number, record: object): void;
  OnSDK_Logout(code: number, params: object): void;
  OnSDK_SwitchAccount(code: number, record: object): void;
  OnSDK_Pay(code: number, params: object): void;
  OnSDK_Exit(code: number, params: object): void;
}

/** Calls the channel's software, which may fail or lack a function. Then `fallback` is called. */
export function CallSafely<T>(call: () => T): T | undefined;
export function CallSafely<T>(call: () => T, fallback: () => T): T;
export function CallSafely<T>(call: () => T, fallback?: () => T): T | undefined {
  try {
    return call();
  } catch (error) {
    logError(`channel: ${(error as Error)?.message}`);
    return fallback?.();
  }
}

/** Adapter to the software of one channel. */
export abstract class ChannelImpl {
  /** The build's own servers, while those of the gateway are used. */
  _tempServer: ServerRecord[] = [];

  constructor(protected readonly util: ChannelListener) {}

  /** Removes the build's own servers: none can be chosen until the gateway has sent its list. */
  protected HideBuiltInServers(): void {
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
