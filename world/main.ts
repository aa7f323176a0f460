import { writeFile } from 'node:fs/promises';
import { prepare } from './content/content.ts';
import { contentServer, signedManifest } from './contentServer.ts';
import { gateway } from './gateway.ts';
import { SigningKey } from './keys.ts';
import { battleServer, gameServer } from './server/servers.ts';

const setting = (name: string, otherwise: string) => process.env[name] ?? otherwise;
const port = (name: string) => Number(setting(name, '0'));

const release = setting('WORLD_RELEASE', 'dist');
const key = new SigningKey();
const game = gameServer(setting('WORLD_DATA', '.data/world'));
const battle = battleServer();
const content = await contentServer(release, key, port('CONTENT_PORT'));
const publisher = await gateway(
  {
    getAllPlatform: () => ({
      state: 0,
      data: { cdn: content.url },
      version: { dataresver: 'update', stresver: 'files' },
    }),
  },
  port('GATEWAY_PORT'),
);
const gamePort = await game.listen(port('GAME_PORT'));
await battle.listen(port('BATTLE_PORT'));
// What is installed came from here, so it carries this world's list.
await writeFile(`${release}/project.manifest`, await signedManifest(release, key));

/** Whoever starts the world reads from this line what a client must know of it. */
console.log(
  JSON.stringify({
    GATEWAY_URL: publisher.url,
    CDN_URL: `${content.url}update/`,
    WEB_CDN_URL: `${content.url}files/`,
    updateKey: key.published,
    serverList: [
      {
        SERVER_IP: '127.0.0.1',
        SERVER_PORT: gamePort,
        LOGIN_TYPE: 1,
        USER_NAME: '',
        PASSWORD: '',
        PLATFORM: 'world',
        SERVER_ID: 1,
        NAME: '听雨一服',
      },
    ],
  }),
);

// Who comes first finds most things made already.
void prepare();

const stop = async () => {
  content.close();
  publisher.close();
  await Promise.all([game.close(), battle.close()]);
  process.exit();
};
process.on('SIGINT', stop);
process.on('SIGTERM', stop);
