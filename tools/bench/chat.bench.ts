import type { Result } from '../bench.ts';
import { type OpenGallery, openGallery } from '../gallery/open.ts';

const limits = { heard: 2, seen: 2, scrolled: 0.1, opened: 50 };

/** Milliseconds for each line that somebody says, the frame in which it shows included. */
const talk = (isOpen: boolean) => `(async () => {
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

/** Of what is in view there may be a little more now and then; what leaks grows with every line. */
const few = 40;

/** What 2000 lines take over what five times as many take: what is kept of a talk has an end. */
async function holds({ page, ask }: OpenGallery, entry: string, isOpen: boolean): Promise<number> {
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
  const more = Object.keys(after.counts).filter((what) => after.counts[what] > (before.counts[what] ?? 0) + few);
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
  await page.evaluate(talk(false));
  const heard: number = await page.evaluate(talk(false));
  const seen: number = await page.evaluate(talk(true));
  const kept: Result[] = [];
  for (const [entry, name] of [
    ['chat/window', 'what all the world says'],
    ['friends/talk', 'what two say'],
  ])
    for (const isOpen of [false, true])
      kept.push({
        name: `${name} takes no more after 10000 lines than after 2000, ${isOpen ? 'seen' : 'unseen'}`,
        ratio: await holds(gallery, entry, isOpen),
        // The heap itself breathes by some hundredths; lines that stay would take a fifth.
        goal: 0.95,
      });
  await close();
  const result = (name: string, limit: number, time: number) => ({ name, ratio: limit / time, goal: 1 });
  return [
    result(`a line is heard in ${limits.heard} ms while the chat is closed`, limits.heard, heard),
    result(`and in ${limits.seen} ms while it is open`, limits.seen, seen),
    result(`a talk of 2000 lines opens in ${limits.opened} ms`, limits.opened, opened),
    result(`and scrolls on in ${limits.scrolled} ms`, limits.scrolled, scrolled),
    ...kept,
  ];
}
