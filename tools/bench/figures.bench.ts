import { openGallery } from '../gallery/open.ts';

const limit = 8;
const figures = 400;

/** How long the script of each frame takes, while a crowd runs to and fro. */
const watch = `
  globalThis.crowdSize = ${figures};
  globalThis.frameTimes = [];
  const request = requestAnimationFrame.bind(globalThis);
  globalThis.requestAnimationFrame = (call) =>
    request((time) => {
      const start = performance.now();
      call(time);
      frameTimes.push(performance.now() - start);
    });
`;

export default async function bench() {
  // So small a picture costs a machine without a graphics card little; the script has as much to do as for a large one.
  const { page, ask, close } = await openGallery({ width: 133, height: 75 });
  await page.evaluate(watch);
  await ask('show', 'figures/crowd');
  await page.waitForTimeout(2000);
  await page.evaluate('frameTimes.length = 0');
  await page.waitForTimeout(5000);
  const times: number[] = await page.evaluate('frameTimes');
  await close();
  const median = times.sort((a, b) => a - b)[times.length >> 1];
  return [{ name: `${figures} figures run in ${limit} ms a frame`, ratio: limit / median, goal: 1 }];
}
