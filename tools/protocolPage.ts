import { readFileSync, writeFileSync } from 'node:fs';
import { neededConstants } from '../world/tables/global.ts';
import { comments } from './known/comments.ts';

/**
 * Writes lists into docs/protocol.md: from the comments on the declared messages what the server sends unasked, and what
 * the client requests without a tap; from those on tables, and from the constants, what features can't do without.
 * `npm run check` runs it before the tests.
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

/** Returns a line for each feature that can't do without some constants or rows. */
function linesOfNeeds(): string {
  const needs: [feature: string, text: string][] = [];
  for (const [id, feature, otherwise] of neededConstants) needs.push([feature, `constant ${id}, or ${otherwise}`]);
  for (const [table, { needed = {} }] of comments)
    for (const [need, otherwise] of Object.entries(needed)) {
      const [, feature, rows = ''] = /^(.*?)( \(.*\))?$/.exec(need)!;
      needs.push([feature, `\`${table}\`${rows}, or ${otherwise}`]);
    }
  const features = [...new Set(needs.map(([feature]) => feature))].sort();
  const textsOf = (feature: string) => needs.filter(([one]) => one === feature).map(([, text]) => text);
  return features.map((feature) => `- **${feature}**: ${textsOf(feature).join('; ')}\n`).join('');
}

export const readPage = (): string => readFileSync(pageUrl, 'utf8');

/** Returns the page with the lists as the declarations have them now. */
export const withLists = (page: string): string =>
  page.replace(
    /(<!-- (unasked|automatic|needed) -->\n)[\s\S]*?(<!-- end -->)/g,
    (_, begin, kind, end) => begin + (kind === 'needed' ? linesOfNeeds() : linesOf(kind)) + end,
  );

if (process.argv[1]?.endsWith('protocolPage.ts')) writeFileSync(pageUrl, withLists(readPage()));
