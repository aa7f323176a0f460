import { clientSources } from './clientSources.ts';
import { comments } from './comments.ts';

const mentionedWords = new Set(JSON.stringify([...comments.values()]).match(/\w+/g));
const codeComment = /\/\*[\s\S]*?\*\/|\/\/.*/g;

/** The values of an enum, from the text between its braces. */
const valuesIn = (body: string) =>
  Object.fromEntries(
    [...body.matchAll(/(\w+): (?:'(.*?)'|(-?\w+))/g)].map(([, name, text, number]) => [
      name,
      text ?? Number(number.replaceAll('_', '')),
    ]),
  );

/** The client's enums that comments on messages, records and tables mention. */
export const enums = Object.fromEntries(
  clientSources
    .flatMap((source) => [
      ...source.replace(codeComment, '').matchAll(/^export const ([A-Z]\w+) = \{([^{}]*)\} as const/gm),
    ])
    .filter(([, name]) => mentionedWords.has(name))
    .map(([, name, body]) => [name, valuesIn(body)]),
);
