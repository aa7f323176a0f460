import type { Files } from './files.ts';
import { makers } from './makers.ts';
import type { Call, Maker } from './workers.ts';

const dataByText = new Map<string, unknown>();
/** Returns the same object for the same data, so that results that painters store by object are found again. */
const sharedData = (data: unknown) => {
  const text = JSON.stringify(data);
  if (!dataByText.has(text)) dataByText.set(text, data);
  return dataByText.get(text);
};

/** Sends the result; fails silently if the parent process has ended. */
const sendResult = (made: { files?: Files; error?: string }) => process.send!(made, undefined, undefined, () => {});

// The parent process decides when the worker ends.
process.on('SIGINT', () => {});
process.on('disconnect', () => process.exit());
process.on('message', async ({ from, make, args }: Call) => {
  try {
    const module = (await makers[from as keyof typeof makers]()) as unknown as Record<string, Maker>;
    sendResult({ files: await module[make](...args.map(sharedData)) });
  } catch (error) {
    sendResult({ error: `${make} of ${from}: ${(error as Error).stack}` });
  }
});
