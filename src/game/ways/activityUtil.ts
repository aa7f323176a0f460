import type { HashMap } from '#engine/common/hashMap';
import { Mgr } from '#game/main/mgr';
import type { ActivityVo } from '#game/module/dailyactivity/activityVo';
import type { CostActivityInfo } from '#game/module/dailyactivity/dailyactivityRecords';
import { Mark } from '#game/utils/mark';
import { ActivityStatus, EnumActivityType, EnumActivityKey as keys } from './activityKinds';
import { activityRules } from './activityRules';

/** The part of an activity that is needed here. */
type Activity = Pick<ActivityVo, 'activityId'> & Partial<ActivityVo>;

const { M_SHOU_CHONG: firstRechargeGroup, M_WU_LIN: festivalGroup, M_XSHK: feedbackGroup, M_XYZP: wheelGroup } = keys;
const { M_REAL_DOUBLE_RECHARGE: doubleRebateGroup, M_DOUBLE_RECHARGE: doubleRechargeGroup } = keys;
/** Groups without a button of their own: others lead to them. */
const groupsWithoutButton: readonly number[] = [keys.M_BBGS, doubleRebateGroup];
/** Groups whose rewards come only once. Their button disappears with the last one. */
const onceOnlyGroups: readonly number[] = [keys.M_TE_HUI, keys.M_MRTH, feedbackGroup, keys.M_TTFL];

/** By group, the tab on which its panel opens when the server has answered. */
const tabsToOpen = new Map<number, number | undefined>();
const redDotByGroup = new Map<number, Mark>();
/** Changes with the activities and their rewards. Its count isn't used. */
const activitiesChanged = new Mark(() => 0);

/** True while a monster is alive for which the festival gives a reward. */
const festivalBountyMark = new Mark(() => {
  void activitiesChanged.count;
  return Mgr.monster.xuanShangBossList.Values().some(({ status }) => status === 0);
});

/** The server sends how much the player has spent today, but not that it is enough for the reward. */
function HasSpentEnough({ mainPanelKey, status, special }: ActivityVo): boolean {
  if (mainPanelKey !== feedbackGroup || status !== ActivityStatus.LATER) return false;
  const { need = 0 } = (special[0]?.beanInfo ?? {}) as Partial<CostActivityInfo>;
  return need > 0 && Mgr.player.todayGoldCost >= need;
}

/** True if a reward can be taken. Exchanges of saved points don't count. */
const HasReward = (activity: ActivityVo) => {
  const { mainPanelKey: key, subPanelType: page, status } = activity;
  const isReady = status === ActivityStatus.READY || HasSpentEnough(activity);
  return isReady && !(page === EnumActivityType.EXCHANGE && (key === festivalGroup || key === wheelGroup));
};

/** Activities (活动) that the server runs for a limited time: their state, and how to open them. */
export const ActivityUtil = {
  ...activityRules,
  bounties: festivalBountyMark,

  /** Asks for the details of a group, or of one of its tabs: its panel opens with the answer. */
  OpenGuidePanel(mainKey: number, subKey?: number, onlySub = false): void {
    const group = ActivityUtil.GroupOf(mainKey);
    if (!group.length) return;
    const requestedActivities = onlySub ? group.filter(({ tabKey }) => Number(tabKey) === subKey) : group;
    const ids = requestedActivities.map(({ activityId }) => activityId);
    tabsToOpen.set(mainKey, subKey);
    Mgr.dailyactivity.SendReqDailyActivitiesDetailedInfoMessage(ids);
  },

  /** The tab on which the panel has to open. It is returned only once. */
  GetGuideSubKey(mainKey: number): number | undefined {
    const subKey = tabsToOpen.get(mainKey);
    tabsToOpen.delete(mainKey);
    return subKey;
  },

  /** The activities of a group. A `Mark` that reads them is counted again when they change. */
  GroupOf(mainKey: number): readonly ActivityVo[] {
    void activitiesChanged.count;
    return Mgr.dailyactivity.GetActivityByKey(mainKey) ?? [];
  },

  GetHashByTabKey: (mainKey: number): HashMap<ActivityVo[]> =>
    activityRules.GetTabHashByKey(ActivityUtil.GroupOf(mainKey)),

  GetActivityList: (mainKey: number, tabKey: number): ActivityVo[] =>
    ActivityUtil.GroupOf(mainKey).filter((activity) => activity.tabKey === tabKey),

  GetActivityBySubPanelType: (mainKey: number, type: number): ActivityVo[] =>
    ActivityUtil.GroupOf(mainKey).filter(({ subPanelType }) => subPanelType === type),

  /** An activity with steps is ready while one of its steps is. */
  ResetRewardStatus(activity: ActivityVo): void {
    if (activity.subPanelType !== EnumActivityType.S_SINGLE_RECHARGE) return;
    const isReady = Mgr.dailyactivity.HasSingleRechargeReward(activity.activityId);
    activity.status = isReady ? ActivityStatus.READY : ActivityStatus.LATER;
  },

  /** How many rewards of a group can be taken now. */
  MarkOf(mainKey: number): Mark {
    let mark = redDotByGroup.get(mainKey);
    if (!mark) {
      mark = new Mark(
        () =>
          ActivityUtil.GroupOf(mainKey).filter(HasReward).length +
          (mainKey === festivalGroup ? festivalBountyMark.count : 0) +
          Number(mainKey === wheelGroup && !!Mgr.luckydraw.wheelInfo?.freeLuckyDrawNums),
      );
      redDotByGroup.set(mainKey, mark);
    }
    return mark;
  },

  Changed: (): void => activitiesChanged.Changed(),

  /** True if all rewards of the group are taken. */
  IsActivityFinishedStatus: (mainKey: number): boolean => ActivityUtil.GroupOf(mainKey).every(({ status }) => !status),

  /** True if the group has no button of its own at present. */
  IsFilterActivity(group: readonly Activity[] | null | undefined): boolean {
    const key = group?.[0]?.mainPanelKey;
    if (key === undefined || groupsWithoutButton.includes(key)) return true;
    if (key === doubleRechargeGroup) return !ActivityUtil.IsActivityFinishedStatus(firstRechargeGroup);
    if (key === keys.M_TTFL && ActivityUtil.GroupOf(firstRechargeGroup).length) return true;
    return onceOnlyGroups.includes(key) && group!.every(({ status }) => status === 0);
  },
};
