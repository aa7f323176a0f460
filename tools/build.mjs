import { build } from 'vite';

await build({ logLevel: 'warn' }).catch((error) => {
  console.error(error.message);
  process.exit(1);
});
process.exit();
