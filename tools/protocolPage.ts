import { readFileSync, writeFileSync } from 'node:fs';
import { type Comments, comments } from './known/comments.ts';

/**
 * Writes two lists into docs/protocol.md, from the comments on the declared messages: what the server sends unasked, and
 * what the client requests without a tap.
 */

const pageUrl = new URL('../docs/protocol.md', import.meta.url);

/** Returns a line for each message with this comment. What belongs to the login comes first. */
function linesOf(kind: keyof Comments & ('unasked' | 'untapped')): string {
  const namesByComment = new Map<string, string[]>();
  for (const [name, { [kind]: comment }] of comments)
    if (comment) namesByComment.set(comment, [...(namesByComment.get(comment) ?? []), `\`${name}\``]);
  const lines = [...namesByComment].map(([comment, names]) => `- ${names.join(', ')}: ${comment}`);
  const isLogin = (line: string) => line.includes(': after each login');
  return [...lines.filter(isLogin), ...lines.filter((line) => !isLogin(line))].join('\n');
}

export function writeProtocolPage(): void {
  let page = readFileSync(pageUrl, 'utf8');
  for (const kind of ['unasked', 'untapped'] as const)
    page = page.replace(new RegExp(`(<!-- ${kind} -->\n)[^]*?(<!-- end -->)`), (_, begin, end) =>
      [begin, linesOf(kind), '\n', end].join(''),
    );
  writeFileSync(pageUrl, page);
}
