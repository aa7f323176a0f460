import { claim } from '../host/claim.ts';
import { prepare } from './content/content.ts';
import { settle } from './modules/residents.ts';
import { openWorld } from './open.ts';
import { populate } from './server/robot.ts';

const setting = (name: string, otherwise: string) => process.env[name] ?? otherwise;
const port = (name: string) => Number(setting(name, '0'));

const data = setting('WORLD_DATA', '.data/world');
const { other, tell, release } = await claim(data);
if (other !== null) {
  // Its players are there: whoever starts a second world here joins the first.
  console.error(
    other ? 'The world is open already: this client joins it.' : 'The world is just being opened: try again.',
  );
  if (!other) process.exit(1);
  console.log(other);
  await new Promise(() => setInterval(() => {}, 1 << 30));
}

const world = await openWorld({
  release: setting('WORLD_RELEASE', 'dist'),
  data,
  ports: {
    game: port('GAME_PORT'),
    battle: port('BATTLE_PORT'),
    gateway: port('GATEWAY_PORT'),
    content: port('CONTENT_PORT'),
  },
  gatewayKey: process.env.GATEWAY_KEY || undefined,
});
settle(world.game.ground);
populate(world.game.ground, Number(setting('WORLD_ROBOTS', '0')));

/** Whoever starts the world reads from this line what a client must know of it. */
const settings = JSON.stringify(world.settings);
tell(() => settings);
console.log(settings);

// Who comes first finds most things made already.
void prepare();

const stop = async () => {
  await world.close();
  release();
  process.exit();
};
process.on('SIGINT', stop);
process.on('SIGTERM', stop);
