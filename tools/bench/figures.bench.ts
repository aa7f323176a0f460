import { openGallery } from '../gallery/open.ts';

const maxFrameMs = 8;
const figureCount = 400;

/** Records the script time of each frame in `frameTimes`. */
const recordFramesScript = `
  globalThis.crowdSize = ${figureCount};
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
  // Drawing a small window is cheap without a graphics card, and its script does the same work as in a large one.
  const { page, ask, close } = await openGallery({ width: 133, height: 75 });
  await page.evaluate(recordFramesScript);
  await ask('show', 'figures/crowd');
  await page.waitForTimeout(2000);
  await page.evaluate('frameTimes.length = 0');
  await page.waitForTimeout(5000);
  const times: number[] = await page.evaluate('frameTimes');
  await close();
  const median = times.sort((a, b) => a - b)[times.length >> 1];
  return [
    { name: `a frame with ${figureCount} running figures in ${maxFrameMs} ms`, ratio: maxFrameMs / median, goal: 1 },
  ];
}
