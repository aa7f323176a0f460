import { startHost } from './host.ts';

const setting = (name: string, otherwise: string) => process.env[name] ?? otherwise;

const host = await startHost({
  port: Number(setting('HOST_PORT', '0')),
  program: setting('HOST_PROGRAM', 'dist'),
  root: setting('HOST_ROOT', '.data/client'),
  settings: JSON.parse(setting('HOST_SETTINGS', '{}')),
});
// Whoever starts the host opens the page from this line.
console.log(JSON.stringify({ url: host.url }));

const stop = () => host.close().then(() => process.exit());
process.on('SIGINT', stop);
process.on('SIGTERM', stop);
