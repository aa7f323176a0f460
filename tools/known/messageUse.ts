import { clientSources } from './clientSources.ts';

const calledSenders = new Set(clientSources.flatMap((source) => source.match(/(?<=\.)Send\w+/g) ?? []));

/** Returns false for a method `Send…` that nothing calls. */
function isUsed(method: string): boolean {
  const [sender] = /(?<=^ {2})Send\w+/.exec(method) ?? [];
  return !sender || calledSenders.has(sender);
}

/** Names of the messages that the client creates. Declared requests that are missing here are never sent. */
export const createdMessages: ReadonlySet<string> = new Set(
  clientSources
    .flatMap((source) => source.split(/^(?= {2}\w+\()/m).filter(isUsed))
    .flatMap((method) => method.match(/(?<=\bnew )\w+Message\b/g) ?? []),
);
