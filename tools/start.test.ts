import { spawnSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';

test('settings that are no JSON end the start before a server runs', () => {
  const data = join(tmpdir(), `settings-${process.pid}`);
  const { status, stderr } = spawnSync(process.execPath, ['tools/start.mjs'], {
    encoding: 'utf8',
    env: { ...process.env, CI: '1', HOST_SETTINGS: '{serverList:[]}', WORLD_DATA: data },
  });
  expect([status, existsSync(data)]).toEqual([1, false]);
  expect(stderr).toContain('HOST_SETTINGS');
});
