import type { Page } from 'playwright-core';
import { createRole, logIn, openPlay, waitForLanding, waitUntil } from '../../test/play.ts';
import { run } from '../install.mjs';

declare const play: import('../../test/play.page.ts').Play;

const phone = { viewport: { width: 844, height: 390 }, deviceScaleFactor: 2, isMobile: true, hasTouch: true };
const slowNetwork = { offline: false, latency: 40, downloadThroughput: 10e6 / 8, uploadThroughput: 10e6 / 8 };
const slowProcessor = { rate: 4 };
/** The longest wait of a slow phone on a busy machine. */
const maxWaitMs = 180_000;
/** How long the player stands on the first map. */
const firstLookMs = 15_000;
const shownFileCount = 12;

/** Maximum megabytes that a new player's phone receives until then. */
const maxMb = { 'the login screen': 3, 'the first step': 8, '15 s later': 16 };
/** Maximum megabytes from the second start to the first step. */
const maxSecondStartMb = 1.5;

interface Download {
  file: string;
  bytes: number;
}

const sumMb = (downloads: Iterable<Download>) => [...downloads].reduce((sum, { bytes }) => sum + bytes, 0) / 1e6;

/** Makes a page as slow as a phone with a mobile line. Returns all that it receives, as the server has encoded it. */
async function emulatePhone(page: Page): Promise<Map<string, Download>> {
  const session = await page.context().newCDPSession(page);
  const downloads = new Map<string, Download>();
  session.on('Network.requestWillBeSent', ({ requestId, request }) =>
    downloads.set(requestId, { file: new URL(request.url).pathname.split('/').slice(2).join('/'), bytes: 0 }),
  );
  session.on('Network.dataReceived', ({ requestId, encodedDataLength }) => {
    const download = downloads.get(requestId);
    if (download) download.bytes += encodedDataLength;
  });
  // With the headers; a file from the browser's cache has none.
  session.on('Network.loadingFinished', ({ requestId, encodedDataLength }) => {
    const download = downloads.get(requestId);
    if (download) download.bytes = encodedDataLength;
  });
  await session.send('Network.enable');
  await session.send('Network.emulateNetworkConditions', slowNetwork);
  await session.send('Emulation.setCPUThrottlingRate', slowProcessor);
  return downloads;
}

/** Measures what a new player's phone receives from the page that a link opens, and what it receives the next time. */
export default async function bench() {
  // A file that isn't drawn yet would arrive too late to be counted.
  if (run('tools/content.ts', '--tests')) throw new Error('The content could not be made.');
  const game = await openPlay();
  const page = await game.openPhone({ url: 'about:blank', phone });
  page.setDefaultTimeout(maxWaitMs);
  const downloads = await emulatePhone(page);
  let start = Date.now();
  const reported = new Set<string>();
  const report = (moment: string) => {
    const news = [...downloads].filter(([id, { bytes }]) => bytes && !reported.has(id));
    for (const [id] of news) reported.add(id);
    const mb = sumMb(downloads.values());
    console.log(`${moment}: ${mb.toFixed(2)} MB, ${((Date.now() - start) / 1000).toFixed(1)} s. The largest files:`);
    const largest = news.map(([, download]) => download).sort((a, b) => b.bytes - a.bytes);
    for (const { file, bytes } of largest.slice(0, shownFileCount))
      console.log(`  ${(bytes / 1e6).toFixed(2).padStart(5)} ${file}`);
    return mb;
  };
  const waitForLogin = () => waitUntil(page, () => play.Mgr.login?.loginPanel?.btn1.isVisibleInScene);

  await page.goto(game.world.phoneUrl!);
  await waitForLogin();
  const loginMb = report('the login screen');
  await logIn(page, 'li');
  await createRole(page);
  await waitForLanding(page);
  const firstStepMb = report('the first step');
  await page.waitForTimeout(firstLookMs);
  const laterMb = report('15 s later');

  downloads.clear();
  start = Date.now();
  await page.reload();
  await waitForLogin();
  report('the login screen of the second start');
  await logIn(page, 'li');
  await waitForLanding(page);
  const secondStartMb = report('the first step of the second start');
  await game.close();
  const measured = { 'the login screen': loginMb, 'the first step': firstStepMb, '15 s later': laterMb };
  return [
    ...Object.entries(maxMb).map(([moment, max]) => {
      const mb = measured[moment as keyof typeof measured];
      return { name: `a new player's phone receives ${max} MB until ${moment}`, ratio: max / mb, goal: 1 };
    }),
    {
      name: `at the second start it receives ${maxSecondStartMb} MB until the first step`,
      ratio: maxSecondStartMb / secondStartMb,
      goal: 1,
    },
  ];
}
