import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';

const sources = ['src', 'index.html', 'vite.config.ts', 'package-lock.json', 'tools/build.mjs'];
const clientFolder = 'dist';
/** Says from which sources the client was built. */
const markFile = '.build/client';

const stateOf = (path) => {
  const found = statSync(path);
  if (!found.isDirectory()) return `${path} ${found.size} ${found.mtimeMs}\n`;
  return readdirSync(path)
    .map((name) => stateOf(join(path, name)))
    .join('');
};

/** Returns a text that changes with the client's sources. */
export const sourcesState = () => createHash('sha1').update(sources.map(stateOf).join('')).digest('hex');

/** Includes what the files hold: a power failure soon after the build can leave them empty, or full of zeros. */
function markOf(state) {
  const hash = createHash('sha1').update(state);
  for (const name of readdirSync(clientFolder))
    if (/\.(html|js)$/.test(name)) hash.update(readFileSync(join(clientFolder, name)));
  return hash.digest('hex');
}

/** Returns true if the client was built from these sources, and is as it was then. */
export const isBuilt = (state) =>
  existsSync(clientFolder) && existsSync(markFile) && readFileSync(markFile, 'utf8') === markOf(state);

export function markAsBuilt(state) {
  mkdirSync(dirname(markFile), { recursive: true });
  writeFileSync(markFile, markOf(state));
}
