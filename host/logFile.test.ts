/*
 * Tests the log file against a real HTTP server that stands for the publisher and collects each
 * report's body in the shared `received`. The first test runs a program in a process of its own,
 * since it must end by an uncaught error, and then reads the folder. The second calls the function
 * in this process, and so must put back what it replaces. Both use the same folder and server.
 */
import { spawnSync } from 'node:child_process';
import { mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { homedir, tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, onTestFinished, test, vi } from 'vitest';
import { maxWaitMs } from '../test/timeouts.ts';
import { openLogFile } from './logFile.ts';

const folder = mkdtempSync(join(tmpdir(), 'log-'));
const received: string[] = [];
const publisher = createServer(async (request, response) => {
  let body = '';
  for await (const part of request) body += part;
  received.push(body);
  response.end();
});
let reportUrl: string;
beforeAll(async () => {
  // Port 0 lets the system choose a free one, so the address is known only after listening has
  // begun.
  await new Promise<void>((done) => publisher.listen(0, '127.0.0.1', done));
  reportUrl = `http://127.0.0.1:${(publisher.address() as AddressInfo).port}/`;
});
afterAll(() => {
  publisher.close();
  rmSync(folder, { recursive: true });
});

test('warnings and errors of a program are logged with its version, and each error is reported to the publisher once', async () => {
  // Six files, each one byte over the limit: the newest is too long to go on with, so a seventh is
  // begun, and 2001 and 2002 are removed to leave five.
  for (let year = 2001; year <= 2006; year++) writeFileSync(join(folder, `${year}.log`), 'x'.repeat((5 << 20) + 1));

  const program = `
    import { openLogFile } from './host/logFile.ts';
    openLogFile(${JSON.stringify({ folder, program: 'World 1.2', reportUrl })});
    console.log('the key');
    console.error('a warning');
    const caught = new Error('no file ${homedir()}/a.txt');
    for (let i = 0; i < 3; i++) console.error('caught:', caught);
    Promise.reject(new Error('the end'));
  `;
  // This blocks the server here until the program has ended. The reports still arrive, as the
  // processes that send them are detached.
  const { status } = spawnSync(process.execPath, ['--import', 'tsx', '--input-type=module', '--eval', program]);
  expect(status).toBe(1);

  const names = readdirSync(folder).sort();
  expect(names).toHaveLength(5);
  const log = readFileSync(join(folder, names[4]), 'utf8');
  const date = String.raw`\d{4}-\d\d-\d\dT[\d:.]+Z `;
  expect(log).toMatch(new RegExp(`^${date}World 1.2, Node ${process.version}, .*\n${date}a warning\n${date}caught: `));
  expect([log.split('caught: ').length - 1, log.includes('the key')]).toEqual([3, false]);
  expect(log).toMatch(new RegExp(`\n${date}Error: the end\n +at `));

  await vi.waitUntil(() => received.length === 2, maxWaitMs);
  for (const fault of received)
    expect(fault).toMatch(/^World 1.2, .*\n(caught: Error: no file ~\/a.txt|Error: the end)\n/);
});

test('a fault that comes back on the next day is reported again', async () => {
  const { error } = console;
  // Must come before `openLogFile`, or its daily interval would be a real one.
  vi.useFakeTimers({ toFake: ['setInterval'] });
  onTestFinished(() => {
    vi.useRealTimers();
    console.error = error;
  });
  const report = openLogFile({ folder, program: 'World 1.2', reportUrl });
  // The first test left two reports here, with which the wait below would end at once.
  received.length = 0;
  report('a fault');
  // Exactly one day: the interval fires once and empties the set of sent faults. Otherwise the
  // second report would only be logged.
  vi.advanceTimersByTime(86_400_000);
  report('a fault');
  await vi.waitUntil(() => received.length === 2, maxWaitMs);
});
