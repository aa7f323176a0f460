/*
 * Checks on small made-up modules how uses of `Mgr` become links between features, and how links
 * are compared with the list.
 */
import { expect, test } from 'vitest';
import { linkFaults, linksOf } from './featureLinks.ts';

/** Returns the features whose managers a module of the shop uses. */
const linksOfShop = (code: string) =>
  linksOf(
    new Map([
      ['mail/mailModMgr.ts', ''],
      ['player/attributeMgr.ts', ''],
      ['shop/shopModMgr.ts', ''],
      ['shop/page/shopPageExt.ts', code],
    ]),
  ).map(([from, to]) => `${from} ${to}`);

// The file mailModMgr.ts gives the manager `mail`, but attributeMgr.ts keeps its whole name. A
// feature's own manager and names without a module, such as `uiMgr`, give no link.
test.each([
  ['Mgr.mail.Open()', ['shop mail']],
  ['Mgr.attributeMgr.rates', ['shop player']],
  ['const { shop, mail } = Mgr;', ['shop mail']],
  ['const { mail } = Mgr.shop;', []],
  ['// Mgr.mail shows it.', []],
  ['Mgr.shop.Open(Mgr.uiMgr)', []],
])('%s links %j', (code, links) => {
  expect(linksOfShop(code)).toEqual(links);
});

test('a new link is refused, and one that is gone must leave the list', () => {
  // Direction counts: `shop mail` doesn't match the listed `mail: shop`, so one link is new and
  // two are gone.
  const faults = linkFaults([['shop', 'mail', 'shop/shopPageExt.ts']], 'mail: shop\nshop: tips\n');
  expect(faults).toEqual([
    'src/game/module/shop/shopPageExt.ts: "shop" must do without managers of "mail"',
    expect.stringContaining('"mail shop"'),
    expect.stringContaining('"shop tips"'),
  ]);
});
