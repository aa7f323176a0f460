import { once } from 'node:events';
import { connect } from 'node:net';

const maxWaitMs = 5000;

/**
 * Returns how the client's server list names a publisher's game server (docs/protocol.md); nothing if the settings name
 * none. Throws if the server doesn't answer.
 */
export async function readGameServer({ GAME_SERVER, GAME_SERVER_ID = '1', GAME_PLATFORM = '', PHONE_PORT = '' }) {
  if (!GAME_SERVER) return {};
  if (PHONE_PORT)
    throw new Error('Phones only play on this computer’s own server: leave PHONE_PORT or GAME_SERVER unset.');
  const [, host, port] = /^(.+):(\d+)$/.exec(GAME_SERVER) ?? [];
  try {
    const socket = connect({ host, port: Number(port) });
    await once(socket, 'connect', { signal: AbortSignal.timeout(maxWaitMs) });
    socket.destroy();
  } catch {
    throw new Error(
      `No game server answers at ${GAME_SERVER}: start it first. GAME_SERVER is its address and port, as 127.0.0.1:7000.`,
    );
  }
  const [SERVER_PORT, SERVER_ID] = [Number(port), Number(GAME_SERVER_ID)];
  return { SERVER_IP: host, SERVER_PORT, SERVER_ID, PLATFORM: GAME_PLATFORM, NAME: GAME_SERVER };
}
