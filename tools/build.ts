import { build } from 'vite';
import { install } from './installed.ts';

const built = build({ logLevel: 'warn' }).catch((error) => {
  console.error(error.message);
  process.exit(1);
});
await install('dist', built);
process.exit();
