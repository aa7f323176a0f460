import { Mgr } from '#game/main/mgr';
import { FeatureUtil } from './featureUtil';

interface Activity {
  activityId: number;
  tabKey?: number | string;
}

/** By group, the tab on which its panel opens when the details have come. */
const guides = new Map<number, number | undefined>();

/** Ways to what the server runs for a while. */
export const ActivityUtil = {
  /** Asks for the details of a group, or of one of its tabs: its panel opens with the answer. */
  OpenGuidePanel(mainKey: number, subKey?: number, onlySub = false): void {
    const group = FeatureUtil.Call(Mgr.dailyactivity, 'GetActivityByKey', mainKey) as Activity[] | null | undefined;
    if (!group?.length) return;
    const asked = onlySub ? group.filter(({ tabKey }) => Number(tabKey) === subKey) : group;
    const ids = asked.map(({ activityId }) => activityId);
    FeatureUtil.Call(Mgr.dailyactivity, 'SendReqDailyActivitiesDetailedInfoMessage', ids);
    guides.set(mainKey, subKey);
  },

  /** Whoever opens the panel takes it, once. */
  GetGuideSubKey(mainKey: number): number | undefined {
    const subKey = guides.get(mainKey);
    guides.delete(mainKey);
    return subKey;
  },
};
