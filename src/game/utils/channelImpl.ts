import type { ServerRecord } from '../../gameConfig';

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

/** One channel's software, in the facade's terms. */
export abstract class ChannelImpl {
  /** The build's own servers, set aside while the gateway's stand in their place. */
  _tempServer: ServerRecord[] = [];

  constructor(protected readonly util: ChannelListener) {}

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
