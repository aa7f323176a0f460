import { claim } from './claim.ts';
import { endWith } from './ending.ts';
import { startHost } from './host.ts';

const setting = (name: string, otherwise: string) => process.env[name] ?? otherwise;
/** Whoever starts the host opens the page from this line. */
const tellStart = (url: string, isOther: boolean) => console.log(JSON.stringify({ url, isOther }));

const root = setting('HOST_ROOT', '.data/client');
const { other, tell, release } = await claim(root);
if (other !== null) {
  if (!other) {
    console.error('The game is just being started: try again.');
    process.exit(1);
  }
  tellStart(other, true);
  await new Promise(() => setInterval(() => {}, 1 << 30));
}

const host = await startHost({
  port: Number(setting('HOST_PORT', '0')),
  program: setting('HOST_PROGRAM', 'dist'),
  root,
  settings: JSON.parse(setting('HOST_SETTINGS', '{}')),
  opened: () => console.log(`For another browser: ${host.url}`),
});
tell(() => host.url);
tellStart(host.url, false);

endWith(async () => {
  await host.close();
  release();
});
