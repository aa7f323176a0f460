import type { Files } from './files.ts';
import { makers } from './makers.ts';
import type { Call, Maker } from './workers.ts';

const known = new Map<string, unknown>();
/** The same data is the same object, so that what has been found out about it is found again. */
const same = (data: unknown) => {
  const text = JSON.stringify(data);
  if (!known.has(text)) known.set(text, data);
  return known.get(text);
};

/** What nobody takes any more is no fault. */
const answer = (made: { files?: Files; error?: string }) => process.send!(made, undefined, undefined, () => {});

// Whoever has started it says when it ends, and takes it along.
process.on('SIGINT', () => {});
process.on('disconnect', () => process.exit());
process.on('message', async ({ from, make, args }: Call) => {
  try {
    const module = (await makers[from as keyof typeof makers]()) as unknown as Record<string, Maker>;
    answer({ files: await module[make](...args.map(same)) });
  } catch (error) {
    answer({ error: `${make} of ${from}: ${(error as Error).stack}` });
  }
});
