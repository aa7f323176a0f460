import { Long } from '#engine/net/long';
import { Mgr } from '#game/main/mgr';
import { BriefItemInfo } from '#game/module/backpack/backpackMessages';
import {
  ResBankLevelInfoToClientMessage,
  ResBankMonthInfoToClientMessage,
  ResBankWeekInfoToClientMessage,
} from '#game/module/bank/bankMessages';
import { RechargeActivityInfo } from '#game/module/dailyactivity/dailyactivityRecords';
import { DrawRecordInfo } from '#game/module/luckydraw/luckydrawMessages';
import { ResRechargeInfoMessage } from '#game/module/player/playerMessages';
import { RechargeTypeEnum as pages } from '#game/module/recharge/rechargePages';
import { ResSpecialDataInfoToClientMessage, SpecialDataInfo, SpecialInfo } from '#game/module/special/specialMessages';
import { VipDataInfo } from '#game/module/vip/vipMessages';
import { EnumActivityKey as keys, EnumActivityType as types } from '#game/ways/activityKinds';
import { BtnGroupUtil } from '#game/ways/btnGroupUtil';
import { functionIds as ids } from '#game/ways/functionIds';
import type { Entries } from '../page';
import { loadAtlases } from '../sampling';
import { showPromotions, showSingleRecharges } from './activities';

const atlasNames = ['touzi', 'guibin', 'zhizuntequan', 'fulidating', 'zhujiemian', 'shouchong'] as const;
const daySeconds = 86_400;
const greenCardType = 1;
const rechargedGold = 5000;

/** Opens a page of the recharge window for a player of VIP level 6. */
async function openRechargePage(page: number): Promise<undefined> {
  await loadAtlases(...atlasNames);
  const openFeatures = (features: readonly (readonly [number, number])[]) => {
    for (const [main, sub] of features) BtnGroupUtil.SetFunctionOpen(main, sub);
  };
  openFeatures([
    [ids.M_RECHARGE, ids.RECHARGE_VIP],
    [ids.M_RECHARGE, ids.RECHARGE_GOLDINVEST],
    [ids.M_RECHARGE, ids.RECHARGE_CHANGWAN],
    [ids.M_MINIMAP1, ids.MINIMAP1_SUPER_VIP],
  ]);
  Mgr.recharge.creditInGold = 1500;
  Mgr.player.rechargeInfo = new ResRechargeInfoMessage({ day: 0, month: 0, all: rechargedGold, allMax: rechargedGold });
  const levelReward = [1, 2, 3, 4, 5];
  Mgr.vip.info = new VipDataInfo({ exp: 3860, vipLevel: 6, levelReward, weekRewardGift: [], buyRewardGift: [] });
  const today = Math.floor(Mgr.login.GetServerTime() / 1000 / daySeconds);
  Mgr.bank.month = new ResBankMonthInfoToClientMessage({ buyMonthTime: today, flage: 1 });
  Mgr.bank.level = new ResBankLevelInfoToClientMessage({ buyLevelGold: 1000, levels: [20], getLevelGold: [150] });
  const infoList = [new SpecialInfo({ type: greenCardType, time: 26 * daySeconds + 18_429, state: 1 })];
  Mgr.special.RecvResSpecialDataInfoToClientMessage(
    new ResSpecialDataInfoToClientMessage({ specialDataInfo: new SpecialDataInfo({ infoList }) }),
  );
  const panel = Mgr.uiMgr.ShowPanelByType('RechargePanelExt');
  panel.ChangePanel(page);
  return undefined;
}

export default {
  cards: () => openRechargePage(pages.TYPE_TEQUAN),
  vipLevels: () => openRechargePage(pages.TYPE_VIP),

  async gold() {
    await openRechargePage(pages.TYPE_VIP);
    const tiers = [500, 1000, 2500, 5000, 10_000, 15_000];
    showSingleRecharges(types.S_DOUBLE_RECHARGE, tiers, { key: keys.M_REAL_DOUBLE_RECHARGE });
    return undefined;
  },

  levels: () => openRechargePage(pages.TYPE_INVEST_GOLEDEN),
  async month() {
    await openRechargePage(pages.TYPE_CHANGWAN);
    Object.assign(globalThis, { sampleMonthPage: Mgr.uiMgr.GetPanelByType('RechargePanelExt')!.showPanel });
    return undefined;
  },

  async week() {
    await loadAtlases(...atlasNames);
    Mgr.bank.weekInfo = new ResBankWeekInfoToClientMessage({ indexDay: 3, getRwardNum: 2 });
    Mgr.uiMgr.ShowPanelByType('InvestPlanMainExt');
    return undefined;
  },

  async firstRecharge() {
    await loadAtlases(...atlasNames);
    Mgr.recharge.creditInGold = 5000;
    const goods = [
      [129, 2],
      [508001, 30],
      [5301, 5],
      [2101, 1],
      [-6, 60],
    ] as const;
    const details = new RechargeActivityInfo({ gold: 0, need: rechargedGold });
    showPromotions(types.M_SHOU_CHONG, [{ text: '', goods, details, flags: 'power:2386' }], {
      key: keys.M_SHOU_CHONG,
      window: types.M_SHOU_CHONG,
    });
    return undefined;
  },

  async box() {
    await loadAtlases('shenjibox', 'zhujiemian');
    const drawRecords = [
      ['一剑霜寒', 508001, 5],
      ['月下仙', 132, 1],
      ['斗笠客', 3005, 2],
      ['红袖添香', 510103, 3],
      ['桂花满袖', 508002, 10],
    ] as const;
    const records = drawRecords.map(
      ([playerName, itemModelId, num], i) =>
        new DrawRecordInfo({
          drawTime: Math.floor(Mgr.login.GetServerTime() / 1000),
          playerId: new Long(i + 1),
          playerName,
          briefItemInfo: new BriefItemInfo({ itemModelId, num, bind: 1, othertype: 1 }),
        }),
    );
    Mgr.uiMgr.ShowPanelByType('ShenjiBoxPanelExt').SetData(records);
    return undefined;
  },
} satisfies Entries;
