import { readdirSync, readFileSync } from 'node:fs';

const folder = new URL('../../src/', import.meta.url);
/** The client's code, without its tests and without the declared messages. */
const sources = readdirSync(folder, { recursive: true, encoding: 'utf8' })
  .filter((path) => path.endsWith('.ts') && !/(\.test|Messages|Records)\.ts$/.test(path))
  .map((path) => readFileSync(new URL(path.replaceAll('\\', '/'), folder), 'utf8'));
const calledSenders = new Set(sources.flatMap((source) => source.match(/(?<=\.)Send\w+/g) ?? []));

/** Returns false for a method `Send…` that nothing calls. */
function isUsed(method: string): boolean {
  const [sender] = /(?<=^ {2})Send\w+/.exec(method) ?? [];
  return !sender || calledSenders.has(sender);
}

/** Names of the messages that the client creates. Declared requests that are missing here are never sent. */
export const createdMessages: ReadonlySet<string> = new Set(
  sources
    .flatMap((source) => source.split(/^(?= {2}\w+\()/m).filter(isUsed))
    .flatMap((method) => method.match(/(?<=\bnew )\w+Message\b/g) ?? []),
);
