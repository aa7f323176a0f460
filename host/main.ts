import { claimFolder } from './claim.ts';
import { closeOnSignal } from './ending.ts';
import { startHost } from './host.ts';

const setting = (name: string, otherwise: string) => process.env[name] ?? otherwise;
/** The program that has started the host reads this line and opens the page. */
const printAddress = (url: string, isOther: boolean) => console.log(JSON.stringify({ url, isOther }));

const root = setting('HOST_ROOT', '.data/client');
const { ownerAnswer, setAnswer, release } = await claimFolder(root);
if (ownerAnswer !== null) {
  if (!ownerAnswer) {
    console.error('The game is just being started: try again.');
    process.exit(1);
  }
  printAddress(ownerAnswer, true);
  await new Promise(() => setInterval(() => {}, 1 << 30));
}

const host = await startHost({
  port: Number(setting('HOST_PORT', '0')),
  programFolder: setting('HOST_PROGRAM', 'dist'),
  writableFolder: root,
  settings: JSON.parse(setting('HOST_SETTINGS', '{}')),
  onInvitationUsed: () => console.log(`For another browser: ${host.newInvitationUrl}`),
});
setAnswer(() => host.newInvitationUrl);
printAddress(host.newInvitationUrl, false);

closeOnSignal(async () => {
  await host.close();
  release();
});
