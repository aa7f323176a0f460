import { createSocket } from 'node:dgram';
import { networkInterfaces } from 'node:os';

/** The hardware address that Node reports for a VPN's tunnel. */
const noHardware = '00:00:00:00:00:00';

/**
 * Matches addresses that phones probably can't reach: those ending in .1, which this machine has in the networks of its
 * virtual machines and containers, and a router in others; and those of network cards that have found no network.
 */
const unreachablePattern = /\.1$|^169\.254\./;

/**
 * Returns this machine's address in the network that leads outside, or null without a network. Nothing is sent for it.
 * While a VPN is on, returns the address in the local network, since phones can't reach that of the VPN.
 *
 * @returns {Promise<string | null>}
 */
export async function networkAddress() {
  const socket = createSocket('udp4');
  // Without a network the callback gets an error, and the socket has no address.
  await new Promise((done) => socket.connect(9, '192.0.2.1', done));
  const { address } = socket.address();
  socket.close();
  if (address === '0.0.0.0') return null;
  const reachable = Object.values(networkInterfaces())
    .flatMap((addresses) => addresses ?? [])
    .filter(({ family, internal, mac }) => family === 'IPv4' && !internal && mac !== noHardware)
    .map((one) => one.address);
  if (reachable.includes(address)) return address;
  return reachable.find((one) => !unreachablePattern.test(one)) ?? reachable[0] ?? address;
}
