import { readdirSync, readFileSync } from 'node:fs';

const folder = new URL('../../src/', import.meta.url);

/** The texts of the client's files, without its tests and without the declared messages. */
export const clientSources: readonly string[] = readdirSync(folder, { recursive: true, encoding: 'utf8' })
  .filter((path) => path.endsWith('.ts') && !/(\.test|Messages|Records)\.ts$/.test(path))
  .map((path) => readFileSync(new URL(path.replaceAll('\\', '/'), folder), 'utf8'));
