import { expect, test, vi } from 'vitest';
import { networkAddress } from './networkAddress.mjs';

const tunnel = { address: '198.18.0.1', family: 'IPv4', internal: false, mac: '00:00:00:00:00:00' };
const docker = { address: '172.17.0.1', family: 'IPv4', internal: false, mac: '02:42:00:00:00:01' };
const wifi = { address: '192.168.1.5', family: 'IPv4', internal: false, mac: '02:00:00:00:00:01' };

vi.mock('node:dgram', () => ({
  createSocket: () => ({
    connect: (_port: number, _address: string, done: () => void) => done(),
    address: () => tunnel,
    close() {},
  }),
}));
vi.mock('node:os', async (original) => ({
  ...(await original<object>()),
  networkInterfaces: () => ({ tun0: [tunnel], docker0: [docker], wlan0: [wifi] }),
}));

test('phones get the address in the Wi-Fi, also while a VPN leads outside and containers run', async () => {
  expect(await networkAddress()).toBe(wifi.address);
});
