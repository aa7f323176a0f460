import type { HashMap } from '#engine/common/hashMap';
import { Mgr } from '#game/main/mgr';
import type { ActivityVo } from '#game/module/dailyactivity/activityVo';
import type { CostActivityInfo } from '#game/module/dailyactivity/dailyactivityRecords';
import { Mark } from '#game/utils/mark';
import { ActivityStatus, EnumActivityType, EnumActivityKey as keys } from './activityKinds';
import { activityRules } from './activityRules';

/** What ways need to know of an activity. */
type Activity = Pick<ActivityVo, 'activityId'> & Partial<ActivityVo>;

const claimable = 1;
const { M_SHOU_CHONG: firstCharge, M_WU_LIN: festival, M_XSHK: feedback, M_XYZP: wheel } = keys;
const { M_REAL_DOUBLE_RECHARGE: doubleRebate, M_DOUBLE_RECHARGE: doubleRecharge } = keys;
/** Other ways lead to them. */
const hidden: readonly number[] = [keys.M_BBGS, doubleRebate];
/** They have presents that come once: with the last one taken, nothing is left to look at. */
const onceOnly: readonly number[] = [keys.M_TE_HUI, keys.M_LEI_JI, keys.M_MRTH, feedback, keys.M_TTFL];

/** By group, the tab on which its panel opens when the details have come. */
const guides = new Map<number, number | undefined>();
const marks = new Map<number, Mark>();
/** What the server runs has changed, or what of it can be taken. */
const news = new Mark(() => 0);

/** The festival pays for some beasts, whenever he can get at one of them. */
const bounties = new Mark(() => {
  void news.count;
  return Mgr.monster.xuanShangBossList.Values().some((boss) => Mgr.monster.IsPrey(boss));
});

/** The server tells what he has spent today, and not that it is enough. */
function HasSpentEnough({ mainPanelKey, status, special }: ActivityVo): boolean {
  if (mainPanelKey !== feedback || status !== ActivityStatus.LATER) return false;
  const { need = 0 } = (special[0]?.beanInfo ?? {}) as Partial<CostActivityInfo>;
  return need > 0 && Mgr.player.todayGoldCost >= need;
}

/** Points are saved for what one wants: their shelves call nobody. */
const IsPresent = (activity: ActivityVo) => {
  const { mainPanelKey: key, subPanelType: page, status } = activity;
  const isReady = status === claimable || HasSpentEnough(activity);
  return isReady && !(page === EnumActivityType.EXCHANGE && (key === festival || key === wheel));
};

/** Ways to what the server runs for a while. */
export const ActivityUtil = {
  ...activityRules,
  bounties,

  /** Asks for the details of a group, or of one of its tabs: its panel opens with the answer. */
  OpenGuidePanel(mainKey: number, subKey?: number, onlySub = false): void {
    const group = ActivityUtil.GroupOf(mainKey);
    if (!group.length) return;
    const asked = onlySub ? group.filter(({ tabKey }) => Number(tabKey) === subKey) : group;
    const ids = asked.map(({ activityId }) => activityId);
    guides.set(mainKey, subKey);
    Mgr.dailyactivity.SendReqDailyActivitiesDetailedInfoMessage(ids);
  },

  /** Whoever opens the panel takes it, once. */
  GetGuideSubKey(mainKey: number): number | undefined {
    const subKey = guides.get(mainKey);
    guides.delete(mainKey);
    return subKey;
  },

  /** Marks and buttons that have asked for a group follow it. */
  GroupOf(mainKey: number): readonly ActivityVo[] {
    void news.count;
    return Mgr.dailyactivity.GetActivityByKey(mainKey) ?? [];
  },

  GetHashByTabKey: (mainKey: number): HashMap<ActivityVo[]> =>
    activityRules.GetTabHashByKey(ActivityUtil.GroupOf(mainKey)),

  GetActivityList: (mainKey: number, tabKey: number): ActivityVo[] =>
    ActivityUtil.GroupOf(mainKey).filter((activity) => activity.tabKey === tabKey),

  GetActivityBySubPanelType: (mainKey: number, type: number): ActivityVo[] =>
    ActivityUtil.GroupOf(mainKey).filter(({ subPanelType }) => subPanelType === type),

  /** One with steps is ready while a step is. */
  ResetRewardStatus(activity: ActivityVo): void {
    if (activity.subPanelType !== EnumActivityType.S_SINGLE_RECHARGE) return;
    const isReady = Mgr.dailyactivity.HasSingleRechargeReward(activity.activityId);
    activity.status = isReady ? ActivityStatus.READY : ActivityStatus.LATER;
  },

  /** How many of a group's presents can be taken now. */
  MarkOf(mainKey: number): Mark {
    let mark = marks.get(mainKey);
    if (!mark) {
      mark = new Mark(
        () =>
          ActivityUtil.GroupOf(mainKey).filter(IsPresent).length +
          (mainKey === festival ? bounties.count : 0) +
          Number(mainKey === wheel && !!Mgr.luckydraw.wheel?.freeLuckyDrawNums),
      );
      marks.set(mainKey, mark);
    }
    return mark;
  },

  Changed: (): void => news.Changed(),

  /** Nothing of the group is left to be had. */
  IsActivityFinishedStatus: (mainKey: number): boolean => ActivityUtil.GroupOf(mainKey).every(({ status }) => !status),

  /** Whether a group has no entry of its own just now. */
  IsFilterActivity(group: readonly Activity[] | null | undefined): boolean {
    const key = group?.[0]?.mainPanelKey;
    if (key === undefined || hidden.includes(key)) return true;
    if (key === doubleRecharge) return !ActivityUtil.IsActivityFinishedStatus(firstCharge);
    if (key === keys.M_TTFL && ActivityUtil.GroupOf(firstCharge).length) return true;
    return onceOnly.includes(key) && group!.every(({ status }) => status === 0);
  },

  /** Who has had the presents of the first recharge is led to what comes after it. */
  OpenRecharge(): void {
    if (ActivityUtil.IsActivityFinishedStatus(firstCharge)) ActivityUtil.OpenGuidePanel(doubleRebate, 1, true);
    else ActivityUtil.OpenGuidePanel(firstCharge);
  },
};
