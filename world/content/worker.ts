import type { Files } from './files.ts';
import { makers } from './makers.ts';
import type { Call, Maker } from './workers.ts';

const dataByText = new Map<string, unknown>();
/** Returns the same object for the same data, so that results that painters store by object are found again. */
const shareEqualData = (data: unknown) => {
  const text = JSON.stringify(data);
  if (!dataByText.has(text)) dataByText.set(text, data);
  return dataByText.get(text);
};

/** Sends the result; fails silently if the parent process has ended. */
const sendResult = (result: { files?: Files; error?: string }) => process.send!(result, undefined, undefined, () => {});

// The parent process decides when the worker ends.
process.on('SIGINT', () => {});
process.on('disconnect', () => process.exit());
process.on('message', async ({ modulePath, functionName, args }: Call) => {
  try {
    const module = (await makers[modulePath as keyof typeof makers]()) as unknown as Record<string, Maker>;
    sendResult({ files: await module[functionName](...args.map(shareEqualData)) });
  } catch (error) {
    sendResult({ error: `${functionName} of ${modulePath}: ${(error as Error).stack}` });
  }
});
