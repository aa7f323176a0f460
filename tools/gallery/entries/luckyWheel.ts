import { Q_lucky_draw } from '#game/data/bean/lotteries';
import { Mgr } from '#game/main/mgr';
import { BriefItemInfo } from '#game/module/backpack/backpackMessages';
import { ConditionActivityInfo, ExchangeActivityInfo } from '#game/module/dailyactivity/dailyactivityRecords';
import { ResLuckyDrawRouletteInfoGameToClientMessage } from '#game/module/luckydraw/luckydrawMessages';
import type { XingYunZhuanPanPanelExt } from '#game/module/xingyunzhuanpan/xingYunZhuanPanPanelExt';
import { ParseUtil } from '#game/utils/parseUtil';
import { EnumActivityKey, EnumActivityType } from '#game/ways/activityKinds';
import type { Entries } from '../page';
import { loadAtlases } from '../sampling';
import { showPromotions } from './activities';

const wheelDrawType = 21;
const score = 680;
const rewards = [
  [50, 500101, 10],
  [100, 129, 2],
  [200, 500102, 5],
  [400, 3006, 1],
  [600, 3005, 1],
  [800, 132, 1],
  [1200, 508001, 5],
  [2000, 508002, 5],
  [3000, 103, 5],
  [5000, 6418, 1],
] as const;
const shopOffers = [
  [3000, 6418],
  [300, 508001],
  [500, 132],
  [260, 3005],
  [200, 103],
  [40, 500102],
  [120, 510103],
  [30, 2010],
] as const;

async function openLuckyWheel(): Promise<XingYunZhuanPanPanelExt> {
  await loadAtlases('xingyunzhuanpan', 'fulidating', 'zhujiemian');
  showPromotions(
    1,
    [
      ...rewards.map(([need, model, num], i) => ({
        text: '',
        tab: 2,
        goods: [[model, num]] as const,
        status: need > score ? 2 : i < 3 ? 0 : 1,
        details: new ConditionActivityInfo({ mainType: 0, subType: 0, condition: [need], conditionNum: [score] }),
      })),
      ...shopOffers.map(([price, model], i) => ({
        text: '',
        tab: 3,
        goods: [[model, 1]] as const,
        times: [i === 1 ? 5 : i, 5] as const,
        details: new ExchangeActivityInfo({ items: `[[-19,${price}]]` }),
      })),
    ],
    { key: EnumActivityKey.M_XYZP, window: EnumActivityType.M_XYZP, name: '鸿运轮盘' },
  );
  Mgr.luckydraw.RecvResLuckyDrawRouletteInfoGameToClientMessage(
    new ResLuckyDrawRouletteInfoGameToClientMessage({
      freeLuckyDrawNums: 0,
      freeLuckyDrawTime: Math.floor(Mgr.login.GetServerTime() / 1000) + 3725,
      score,
      records: [],
      playerRecords: [],
      drawItems: Q_lucky_draw.GetList()
        .filter(({ q_type }) => q_type === wheelDrawType)
        .map(({ q_item_set }) => {
          const [{ mod, num = 1 }] = ParseUtil.ReadItems(q_item_set);
          return new BriefItemInfo({ itemModelId: mod, num, bind: 1, othertype: 0 });
        }),
    }),
  );
  return Mgr.luckydraw.xingYunPanel!;
}

export default {
  async wheel() {
    await openLuckyWheel();
    return undefined;
  },

  async rewards() {
    (await openLuckyWheel()).ShowLuckyShop();
    return undefined;
  },

  async shop() {
    const window = await openLuckyWheel();
    window.ShowLuckyShop();
    window.luckyShopPanel!.page!.ShowShopPanel();
    return undefined;
  },

  async purchase() {
    const window = await openLuckyWheel();
    Mgr.uiMgr.ShowPanelByType('GouMaiPanelExt').BuyItem(window.GetInfosByTabKey(3)[2]);
    return undefined;
  },
} satisfies Entries;
