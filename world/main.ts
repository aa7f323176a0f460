import { prepare } from './content/content.ts';
import { openWorld } from './open.ts';

const setting = (name: string, otherwise: string) => process.env[name] ?? otherwise;
const port = (name: string) => Number(setting(name, '0'));

const world = await openWorld({
  release: setting('WORLD_RELEASE', 'dist'),
  data: setting('WORLD_DATA', '.data/world'),
  ports: {
    game: port('GAME_PORT'),
    battle: port('BATTLE_PORT'),
    gateway: port('GATEWAY_PORT'),
    content: port('CONTENT_PORT'),
  },
  gatewayKey: process.env.GATEWAY_KEY || undefined,
});

/** Whoever starts the world reads from this line what a client must know of it. */
console.log(JSON.stringify(world.settings));

// Who comes first finds most things made already.
void prepare();

const stop = async () => {
  await world.close();
  process.exit();
};
process.on('SIGINT', stop);
process.on('SIGTERM', stop);
