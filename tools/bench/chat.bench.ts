import type { Result } from '../bench.ts';
import { type GalleryHandle, openGallery } from '../gallery/open.ts';

const maxMs = { closedMessage: 2, openMessage: 2, scrollStep: 0.1, opening: 50 };

/** Returns a page script that measures the milliseconds for adding a message. Drawing it isn't included. */
const measureMessagesScript = (isOpen: boolean) => `(async () => {
  const { AddMessage, ShowChat } = sampleChat;
  ShowChat(${isOpen});
  const lines = 200;
  let time = 0;
  for (let i = 0; i < lines; i++) {
    const start = performance.now();
    AddMessage(i);
    time += performance.now() - start;
    if (i % 20 === 0) await new Promise((done) => requestAnimationFrame(done));
  }
  return time / lines;
})()`;

const scrollScript = `(() => {
  const { list } = sampleChat;
  const steps = 3000;
  const start = performance.now();
  for (let i = 0; i < steps; i++) list.ScrollTo(0, i * 13);
  return (performance.now() - start) / steps;
})()`;

const addMessagesScript = (from: number, to: number) => `(async () => {
  for (let i = ${from}; i < ${to}; i++) {
    sampleChat.AddMessage(i);
    if (i % 100 === 0) await new Promise((done) => requestAnimationFrame(done));
  }
})()`;

/** The number of objects varies by up to this many without a leak; a leak adds some with every message. */
const maxVariation = 40;

/**
 * Returns the memory after 2,000 messages divided by that after 10,000, or 0 if objects leak. The chat keeps a limited
 * number of messages, so the memory must not grow.
 */
async function measureMemoryRatio({ page, ask }: GalleryHandle, entry: string, isOpen: boolean): Promise<number> {
  const session = await page.context().newCDPSession(page);
  const measureMemory = async () => {
    await session.send('HeapProfiler.collectGarbage');
    const { usedSize } = await session.send('Runtime.getHeapUsage');
    return { memory: usedSize, counts: (await ask('countObjects')) as Record<string, number> };
  };
  await ask('show', entry);
  await page.evaluate(`sampleChat.ShowChat(${isOpen})`);
  await page.evaluate(addMessagesScript(0, 2000));
  const before = await measureMemory();
  await page.evaluate(addMessagesScript(2000, 10_000));
  const after = await measureMemory();
  const leakingKinds = Object.keys(after.counts).filter(
    (kind) => after.counts[kind] > (before.counts[kind] ?? 0) + maxVariation,
  );
  for (const kind of leakingKinds)
    console.error(`${entry}: ${before.counts[kind]} ${kind}, then ${after.counts[kind]}`);
  return leakingKinds.length ? 0 : before.memory / after.memory;
}

export default async function bench() {
  const gallery = await openGallery();
  const { page, ask, close } = gallery;
  let openingMs = Number.POSITIVE_INFINITY;
  for (let round = 0; round < 3; round++) {
    await ask('show', 'chat/long');
    openingMs = Math.min(openingMs, await page.evaluate<number>('sampleChat.openingMs'));
  }
  await page.evaluate(scrollScript);
  const scrollStepMs: number = await page.evaluate(scrollScript);
  await page.evaluate(measureMessagesScript(false));
  const closedMessageMs: number = await page.evaluate(measureMessagesScript(false));
  const openMessageMs: number = await page.evaluate(measureMessagesScript(true));
  const memoryResults: Result[] = [];
  for (const [entry, name] of [
    ['chat/window', 'the chat'],
    ['friends/talk', 'a private chat'],
  ])
    for (const isOpen of [false, true])
      memoryResults.push({
        name: `${name} uses no more memory after 10,000 messages than after 2,000, while ${isOpen ? 'open' : 'closed'}`,
        ratio: await measureMemoryRatio(gallery, entry, isOpen),
        // The heap varies by some percent by itself. A leak would add a fifth.
        goal: 0.95,
      });
  await close();
  const timeResult = (name: string, limitMs: number, measuredMs: number) => ({
    name,
    ratio: limitMs / measuredMs,
    goal: 1,
  });
  return [
    timeResult(
      `a message arrives in ${maxMs.closedMessage} ms while the chat is closed`,
      maxMs.closedMessage,
      closedMessageMs,
    ),
    timeResult(`and in ${maxMs.openMessage} ms while it is open`, maxMs.openMessage, openMessageMs),
    timeResult(`a chat of 2,000 lines opens in ${maxMs.opening} ms`, maxMs.opening, openingMs),
    timeResult(`and scrolls by a step in ${maxMs.scrollStep} ms`, maxMs.scrollStep, scrollStepMs),
    ...memoryResults,
  ];
}
