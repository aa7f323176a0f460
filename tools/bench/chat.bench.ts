import type { Result } from '../bench.ts';
import { type OpenGallery, openGallery } from '../gallery/open.ts';

const maxMs = { heard: 2, seen: 2, scrolled: 0.1, opened: 50 };

/** Milliseconds for each new message, including the frame in which it appears. */
const addMessages = (isOpen: boolean) => `(async () => {
  const { Hear, Open } = sampleChat;
  Open(${isOpen});
  const lines = 200;
  let time = 0;
  for (let i = 0; i < lines; i++) {
    const start = performance.now();
    Hear(i);
    time += performance.now() - start;
    if (i % 20 === 0) await new Promise((done) => requestAnimationFrame(done));
  }
  return time / lines;
})()`;

const scroll = `(() => {
  const { list } = sampleChat;
  const steps = 3000;
  const start = performance.now();
  for (let i = 0; i < steps; i++) list.ScrollTo(0, i * 13);
  return (performance.now() - start) / steps;
})()`;

const goOn = (from: number, to: number) => `(async () => {
  for (let i = ${from}; i < ${to}; i++) {
    sampleChat.Hear(i);
    if (i % 100 === 0) await new Promise((done) => requestAnimationFrame(done));
  }
})()`;

/** The number of visible objects varies by so many, but a leak grows with every message. */
const maxVariation = 40;

/** Memory after 2000 messages divided by that after five times as many: the chat keeps a limited number. */
async function memoryRatio({ page, ask }: OpenGallery, entry: string, isOpen: boolean): Promise<number> {
  const session = await page.context().newCDPSession(page);
  const held = async () => {
    await session.send('HeapProfiler.collectGarbage');
    const { usedSize } = await session.send('Runtime.getHeapUsage');
    return { memory: usedSize, counts: (await ask('alive')) as Record<string, number> };
  };
  await ask('show', entry);
  await page.evaluate(`sampleChat.Open(${isOpen})`);
  await page.evaluate(goOn(0, 2000));
  const before = await held();
  await page.evaluate(goOn(2000, 10_000));
  const after = await held();
  const more = Object.keys(after.counts).filter(
    (what) => after.counts[what] > (before.counts[what] ?? 0) + maxVariation,
  );
  for (const what of more) console.error(`${entry}: ${before.counts[what]} ${what}, then ${after.counts[what]}`);
  return more.length ? 0 : before.memory / after.memory;
}

export default async function bench() {
  const gallery = await openGallery();
  const { page, ask, close } = gallery;
  let opened = Number.POSITIVE_INFINITY;
  for (let round = 0; round < 3; round++) {
    await ask('show', 'chat/long');
    opened = Math.min(opened, await page.evaluate<number>('sampleChat.opening'));
  }
  await page.evaluate(scroll);
  const scrolled: number = await page.evaluate(scroll);
  await page.evaluate(addMessages(false));
  const heard: number = await page.evaluate(addMessages(false));
  const seen: number = await page.evaluate(addMessages(true));
  const kept: Result[] = [];
  for (const [entry, name] of [
    ['chat/window', 'what all the world says'],
    ['friends/talk', 'what two say'],
  ])
    for (const isOpen of [false, true])
      kept.push({
        name: `${name} takes no more after 10000 lines than after 2000, ${isOpen ? 'seen' : 'unseen'}`,
        ratio: await memoryRatio(gallery, entry, isOpen),
        // The heap itself varies by some percent, and a leak would add a fifth.
        goal: 0.95,
      });
  await close();
  const result = (name: string, limit: number, time: number) => ({ name, ratio: limit / time, goal: 1 });
  return [
    result(`a line is heard in ${maxMs.heard} ms while the chat is closed`, maxMs.heard, heard),
    result(`and in ${maxMs.seen} ms while it is open`, maxMs.seen, seen),
    result(`a talk of 2000 lines opens in ${maxMs.opened} ms`, maxMs.opened, opened),
    result(`and scrolls on in ${maxMs.scrolled} ms`, maxMs.scrolled, scrolled),
    ...kept,
  ];
}
