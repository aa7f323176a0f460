import { spawnSync } from 'node:child_process';
import { cpSync, mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { delimiter, join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';

test.skipIf(process.platform === 'win32')('a start leaves developers’ packages as they are, and stdout empty', () => {
  const folder = mkdtempSync(join(tmpdir(), 'install-'));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  const pathOf = (...path: string[]) => join(folder, ...path);
  for (const name of ['tools', 'bin']) mkdirSync(pathOf(name));
  cpSync('tools/install.mjs', pathOf('tools/install.mjs'));
  writeFileSync(pathOf('package-lock.json'), '{}');
  // Stands for npm: it notes what it is asked to do.
  const npm = `#!/bin/sh
echo "$1 $2 $3" >> calls
echo "added 1 package"
mkdir -p node_modules
case "$*" in *include=dev*) echo '"node_modules/vitest"' > node_modules/.package-lock.json;; esac`;
  writeFileSync(pathOf('bin/npm'), npm, { mode: 0o755 });
  const install = (options: string) =>
    spawnSync(
      process.execPath,
      ['--input-type=module', '--eval', `import { install } from './tools/install.mjs'; install(${options});`],
      { cwd: folder, env: { ...process.env, PATH: pathOf('bin') + delimiter + process.env.PATH } },
    );
  const outputs = ['', '', '{ isForDevelopers: true }', '{ isForDevelopers: true }', ''].map(install);
  writeFileSync(pathOf('package-lock.json'), '{ "name": "newer" }');
  outputs.push(install(''));
  // Programs such as `npm run bench -- --json` write their results there.
  expect(outputs.map(({ stdout }) => String(stdout)).join('')).toBe('');
  expect(readFileSync(pathOf('calls'), 'utf8').trim().split('\n')).toEqual([
    'ci --omit=dev --no-audit',
    'install --no-save --include=dev',
    'ci --include=dev --no-audit',
  ]);
});
