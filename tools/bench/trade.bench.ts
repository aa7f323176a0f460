import { BinStream } from '../../src/engine/net/binStream.ts';
import { list } from '../../src/engine/net/codec.ts';
import { Long } from '../../src/engine/net/long.ts';
import { ItemInfo } from '../../src/game/module/backpack/backpackMessages.ts';
import { ResStallGoodsMessage, StallGoodsInfo } from '../../src/game/module/stall/stallMessages.ts';
import { protocol } from '../../src/game/net/protocol.ts';
import { openGallery } from '../gallery/open.ts';

const offerCount = 500;
const maxShopSwitchMs = 8;
const goodsPerTab = 60;

const { received } = protocol({ module: 142, manager: 'stall' });
class PlainItems extends received(142199, { items: list(ItemInfo) }) {}

const items = Array.from(
  { length: offerCount },
  (_, i) => new ItemInfo({ itemId: new Long(i + 1), itemModelId: 500_101 + (i % 9), num: 1 + (i % 40) }),
);

/** Returns the shortest of 60 measured times, in milliseconds, for decoding the message ten times. */
function measureDecodingMs(message: ResStallGoodsMessage | PlainItems): number {
  const stream = new BinStream();
  message.writing(stream);
  const bytes = stream.Bytes();
  const Class = message.constructor as new () => typeof message;
  let shortestMs = Number.POSITIVE_INFINITY;
  for (let round = 0; round < 60; round++) {
    const start = performance.now();
    for (let i = 0; i < 10; i++) new Class().reading(new BinStream(bytes));
    shortestMs = Math.min(shortestMs, performance.now() - start);
  }
  return shortestMs;
}

/** Switches between two shops 50 times. Returns the p95 of the times, and the number of nodes in the end. */
const switchShopsScript = `(() => {
  const rounds = 50;
  const count = (node) => node.children.reduce((sum, child) => sum + count(child), 1);
  const times = [];
  for (let i = 0; i < rounds; i++) {
    const start = performance.now();
    sampleShopWindow.ChangeView(i % 2 ? 1 : 3);
    times.push(performance.now() - start);
  }
  times.sort((a, b) => a - b);
  return { time: times[Math.floor(rounds * 0.95)], nodes: count(sampleShopWindow) };
})()`;

export default async function bench() {
  const stallGoodsInfoList = items.map(
    (iteminfo, i) =>
      new StallGoodsInfo({
        ...{ playerId: new Long(i), playerName: '卖花小满', time: new Long(0) },
        ...{ goodsIndex: i, gold: 10 * i, iteminfo },
      }),
  );
  const marketMessage = new ResStallGoodsMessage({ stallGoodsInfoList });
  const plainMessage = new PlainItems({ items });
  for (const message of [marketMessage, plainMessage]) measureDecodingMs(message);
  const speedRatio = measureDecodingMs(plainMessage) / measureDecodingMs(marketMessage);

  const { page, ask, close } = await openGallery();
  await ask('show', 'shop/full');
  const firstRun: { time: number; nodes: number } = await page.evaluate(switchShopsScript);
  const secondRun: { time: number; nodes: number } = await page.evaluate(switchShopsScript);
  await close();
  return [
    {
      name: `${offerCount} market offers are decoded, compared with as many plain items`,
      ratio: speedRatio,
      goal: 0.4,
    },
    {
      name: `switching to a shop with ${goodsPerTab} goods in ${maxShopSwitchMs} ms (p95)`,
      ratio: maxShopSwitchMs / secondRun.time,
      goal: 1,
    },
    { name: 'switching shops leaks no nodes', ratio: firstRun.nodes / secondRun.nodes, goal: 1 },
  ];
}
