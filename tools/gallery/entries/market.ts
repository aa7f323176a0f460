import { Long } from '#engine/net/long';
import { AttributeData } from '#game/data/attributeData';
import { EnumBaseAttribute, EnumMoney } from '#game/data/attributeIds';
import { Mgr } from '#game/main/mgr';
import { ItemInfo, ResItemInfosMessage } from '#game/module/backpack/backpackMessages';
import {
  ResLookStallLogMessage,
  ResStallGoodsMessage,
  ResStallInfoMessage,
  StallGoodsInfo,
  StallInfo,
  StallLogInfo,
  searchTypes,
} from '#game/module/stall/stallMessages';
import type { Entries } from '../page';
import { loadAtlases } from '../sampling';
import { gearItemIdOf } from './player';

const offers = [
  [gearItemIdOf(8, 0), 1, 1288],
  [gearItemIdOf(7, 0), 1, 866],
  [gearItemIdOf(9, 0), 1, 5200],
  [gearItemIdOf(6, 0), 1, 320],
  [gearItemIdOf(5, 0), 1, 128],
  [gearItemIdOf(4, 0), 1, 66],
] as const;
const ownListings = [
  [500102, 40, 720],
  [4102, 3, 240],
  [gearItemIdOf(7, 3), 1, 1888],
  [508001, 12, 460],
  [5404, 1, 255],
] as const;
const bagItemIds = [
  500101,
  4401,
  2102,
  5301,
  gearItemIdOf(6, 2),
  3005,
  2003,
  510101,
  508002,
  128,
  2010,
  4201,
  5405,
  gearItemIdOf(5, 4),
  2204,
  116,
  120,
  500201,
  2101,
  4402,
];
const tradeLog = [
  [1, 4203, 2, 198, 0, '2026-12-20T08:16:44'],
  [0, gearItemIdOf(6, 1), 1, 350, 70, '2026-12-21T12:30:18'],
  [0, 508001, 12, 460, 92, '2026-12-22T22:05:31'],
  [1, gearItemIdOf(8, 5), 1, 1288, 0, '2026-12-23T19:12:50'],
  [0, 500102, 40, 720, 144, '2026-12-23T20:41:06'],
] as const;

const createItem = (itemModelId: number, num: number, i = 0, isbind = 0) =>
  new ItemInfo({ itemId: new Long(i + 1), itemModelId, num, gridId: i + 1, isbind });

const createListing = ([model, num, gold]: readonly [number, number, number], i: number) =>
  new StallGoodsInfo({ playerId: new Long(1), goodsIndex: i, gold, iteminfo: createItem(model, num, i) });

async function openMarket() {
  await loadAtlases('ground-market', 'tanwei', 'shangcheng', 'ground-ledger');
  Mgr.player.mainPlayer.attributeData.PutAttribute(EnumBaseAttribute.LEVEL, 42, AttributeData.Base);
  Mgr.player.mainPlayer.attributeData.PutAttribute(EnumMoney.TIME_GOLD, 12860, AttributeData.Money);
  const items = bagItemIds.map((model, i) => createItem(model, 1, i, i % 5 === 3 ? 1 : 0));
  Mgr.backpack.RecvResItemInfosMessage(new ResItemInfosMessage({ cellnum: 100, items }));
  const window = Mgr.uiMgr.ShowPanelByType('TanweiPanelExt');
  Mgr.stall.RecvResStallGoodsMessage(
    new ResStallGoodsMessage({ searchType: searchTypes.category, stallGoodsInfoList: offers.map(createListing) }),
  );
  const stallInfo = new StallInfo({ stallgoodsinfo: ownListings.map(createListing) });
  Mgr.stall.RecvResStallInfoMessage(new ResStallInfoMessage({ stallInfo }));
  const stallLogList = tradeLog.map(
    ([type, model, num, gold, taxGold, time]) =>
      new StallLogInfo({ type, gold, taxGold, time: Date.parse(time) / 1000, iteminfo: createItem(model, num) }),
  );
  Mgr.stall.RecvResLookStallLogMessage(new ResLookStallLogMessage({ stallLogList }));
  return window;
}

export default {
  async offers() {
    await openMarket();
    return undefined;
  },
  async own() {
    (await openMarket()).ShowPage('ownListings');
    return undefined;
  },
  async book() {
    (await openMarket()).ShowPage('log');
    return undefined;
  },
  async listing() {
    (await openMarket()).ShowPage('ownListings');
    const item = Mgr.backpack.GetItems()[0];
    item.itemNum = 40;
    Mgr.stall.OpenListingDialog(item, { lastPrice: 17, minPrices: [18, 19, 22] });
    return undefined;
  },
  async purse() {
    await openMarket();
    Mgr.uiMgr.ShowPanelByType('GoldCueExt');
    return undefined;
  },
} satisfies Entries;
