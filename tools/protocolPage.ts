import { readFileSync, writeFileSync } from 'node:fs';
import { comments } from './known/comments.ts';

/**
 * Writes two lists into docs/protocol.md, from the comments on the declared messages: what the server sends unasked, and
 * what the client requests without a tap. `npm run check` runs it before the tests.
 */

const pageUrl = new URL('../docs/protocol.md', import.meta.url);

/** Returns a line for each message with this comment. Those of the login come first, as a list of their own. */
function linesOf(kind: 'unasked' | 'automatic'): string {
  const namesByComment = new Map<string, string[]>();
  for (const [name, { [kind]: comment }] of comments)
    if (comment) namesByComment.set(comment, [...(namesByComment.get(comment) ?? []), `\`${name}\``]);
  const lines = [...namesByComment].map(([comment, names]) => `- ${names.join(', ')}: ${comment}\n`);
  const isLogin = (line: string) => line.includes(': after each login');
  const loginLines = lines.filter(isLogin);
  return [...loginLines, ...(loginLines.length ? ['\n'] : []), ...lines.filter((line) => !isLogin(line))].join('');
}

export const readPage = (): string => readFileSync(pageUrl, 'utf8');

/** Returns the page with the lists as the declarations have them now. */
export const withLists = (page: string): string =>
  page.replace(
    /(<!-- (unasked|automatic) -->\n)[\s\S]*?(<!-- end -->)/g,
    (_, begin, kind, end) => begin + linesOf(kind) + end,
  );

if (process.argv[1]?.endsWith('protocolPage.ts')) writeFileSync(pageUrl, withLists(readPage()));
