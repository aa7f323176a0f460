import { native } from '#platform/native';

/** Kind of network, level of its signal, charge of the battery in percent or -1, state of the battery. */
export type NetInfo = [network: number, signal: number, charge: number, battery: number];

/** Functions of the phone's app. Elsewhere they return a fallback. */
export const NativeUtil = {
  GetNetInfo(): NetInfo | null {
    try {
      const info = JSON.parse(native.call('getNetInfo') ?? 'null');
      return Array.isArray(info) ? (info as NetInfo) : null;
    } catch {
      return null;
    }
  },

  Copy(text: string): void {
    native.call('copyToClipboard', [text], false);
  },

  getAppPackageName: (): string => (native.system === 'android' ? (native.call('getAppPackageName') ?? '') : ''),

  getApplicationMetaData: (key: string): string =>
    native.system === 'android' ? (native.call('getApplicationMetaData', [key]) ?? '') : '',

  /** A setting that the channel has built into its package. */
  GetDevelopInfo: (key: string): string | null => native.call('getU8DevelopInfo', [key]) || null,
};
