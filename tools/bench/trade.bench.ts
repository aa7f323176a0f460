import { BinStream } from '../../src/engine/net/binStream.ts';
import { list } from '../../src/engine/net/codec.ts';
import { Long } from '../../src/engine/net/long.ts';
import { ItemInfo } from '../../src/game/module/backpack/backpackMessages.ts';
import { ResStallGoodsMessage, StallGoodsInfo } from '../../src/game/module/stall/stallMessages.ts';
import { protocol } from '../../src/game/net/protocol.ts';
import { openGallery } from '../gallery/open.ts';

const offers = 500;
const maxShopSwitchMs = 8;
const tabGoods = 60;

const { received } = protocol({ module: 142, manager: 'stall' });
class PlainItems extends received(142199, { items: list(ItemInfo) }) {}

const items = Array.from(
  { length: offers },
  (_, i) => new ItemInfo({ itemId: new Long(i + 1), itemModelId: 500_101 + (i % 9), num: 1 + (i % 40) }),
);

/** Returns the shortest of 60 measured times, in milliseconds, for decoding the message ten times. */
function measureDecodingMs(message: ResStallGoodsMessage | PlainItems): number {
  const stream = new BinStream();
  message.writing(stream);
  const bytes = stream.Bytes();
  const Class = message.constructor as new () => typeof message;
  let best = Number.POSITIVE_INFINITY;
  for (let round = 0; round < 60; round++) {
    const start = performance.now();
    for (let i = 0; i < 10; i++) new Class().reading(new BinStream(bytes));
    best = Math.min(best, performance.now() - start);
  }
  return best;
}

/** Turns from shop to shop. Returns how long that takes, and how many nodes exist in the end. */
const switchShopsScript = `(() => {
  const rounds = 50;
  const count = (node) => node.children.reduce((sum, child) => sum + count(child), 1);
  const times = [];
  for (let i = 0; i < rounds; i++) {
    const start = performance.now();
    sampleShop.ChangeView(i % 2 ? 1 : 3);
    times.push(performance.now() - start);
  }
  times.sort((a, b) => a - b);
  return { time: times[Math.floor(rounds * 0.95)], nodes: count(sampleShop) };
})()`;

export default async function bench() {
  const stallGoodsInfoList = items.map(
    (iteminfo, i) =>
      new StallGoodsInfo({
        ...{ playerId: new Long(i), playerName: '卖花小满', time: new Long(0) },
        ...{ goodsIndex: i, gold: 10 * i, iteminfo },
      }),
  );
  const market = new ResStallGoodsMessage({ stallGoodsInfoList });
  const plain = new PlainItems({ items });
  for (const warm of [market, plain]) measureDecodingMs(warm);
  const ratio = measureDecodingMs(plain) / measureDecodingMs(market);

  const { page, ask, close } = await openGallery();
  await ask('show', 'shop/full');
  const first: { time: number; nodes: number } = await page.evaluate(switchShopsScript);
  const second: { time: number; nodes: number } = await page.evaluate(switchShopsScript);
  await close();
  return [
    { name: `${offers} offers of the market are read, beside as many plain items`, ratio, goal: 0.4 },
    {
      name: `another shop with ${tabGoods} goods in ${maxShopSwitchMs} ms (p95)`,
      ratio: maxShopSwitchMs / second.time,
      goal: 1,
    },
    { name: 'going from shop to shop leaves nothing behind', ratio: first.nodes / second.nodes, goal: 1 },
  ];
}
