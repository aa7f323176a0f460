// Makes a release for a publisher, also in a fresh checkout or with new packages. docs/publishing.md describes it.
import { install, run } from './install.mjs';

install();
process.exit(run('tools/release.ts', ...process.argv.slice(2)));
