import { createSocket } from 'node:dgram';

/**
 * Returns this machine's address in the network that leads outside, or null without a network. Nothing is sent for it.
 *
 * @returns {Promise<string | null>}
 */
export async function networkAddress() {
  const socket = createSocket('udp4');
  // Without a network the callback gets an error, and the socket has no address.
  await new Promise((done) => socket.connect(9, '192.0.2.1', done));
  const { address } = socket.address();
  socket.close();
  return address === '0.0.0.0' ? null : address;
}
