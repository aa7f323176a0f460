import type { Item } from '#game/data/item';
import { ItemUtil } from '#game/utils/itemUtil';
import { TimeUtil } from '#game/utils/timeUtil';
import {
  type ActivityBriefInfo,
  type ActivityDetailedInfo,
  ExchangeActivityInfo,
  type SpecialDetailedInfo,
} from './dailyactivityRecords';

/** Parses `0:text` or `1:picture`. */
function ParseTitle(text: string | null): [type: number, name: string | undefined] {
  const [type, name] = (text ?? '').split(':');
  return [Number.parseInt(type, 10) || 0, name];
}

/** Parses pairs `key:value` that are joined by commas. */
function ParseFlags(text: string): Map<string, string> {
  const entries = text.split(',').map((entry) => entry.split(':'));
  return new Map(entries.filter((entry): entry is [string, string] => entry.length === 2));
}

/** One deal of a promotion. Its condition and reward are known once the server has sent its details. */
export class ActivityVo {
  activityId = 0;
  activityType = 0;
  groupType = 0;
  startTime = 0;
  endTime = 0;
  overTime = 0;
  repeatTimes = 0;
  activityIcon = '';
  mainPanelKey = 0;
  mainPanelType = 0;
  subPanelType = 0;
  tabKey = 0;
  /** 0: has been taken, 1: can be claimed, 2: isn't earned yet. */
  status = 0;

  activityName: string | null = null;
  activityReward: string | null = null;
  rewardTimes = 0;
  allTimes = 0;
  introduction = '';
  /** Position in a list. */
  top = 0;
  resFlag: ReadonlyMap<string, string> | null = null;
  activityImgName: string | null = null;
  tabType = 0;
  tabName: string | undefined;
  titleType = 0;
  titleName: string | undefined;
  special: readonly SpecialDetailedInfo[] = [];
  thirdPanelKey: string | undefined;
  thirdPanelName: string | undefined;
  private _rewards: { text: string; items: Item[] } | null = null;

  SetBriefInfo(info: ActivityBriefInfo): void {
    this.activityId = info.activityId;
    this.activityType = info.activityType;
    this.groupType = info.groupType;
    this.startTime = info.startTime;
    this.endTime = info.endTime;
    this.overTime = info.overTime;
    this.repeatTimes = info.repeatTimes;
    this.activityIcon = info.entranceIcon ?? '';
    this.mainPanelKey = info.mainPanelKey;
    this.mainPanelType = info.mainPanelType;
    this.subPanelType = info.childPanelType;
    this.tabKey = info.activityTabKey;
    this.status = info.status;
  }

  /** Fields that the details leave out keep their value. */
  SetDetail({ baseInfo, specialDetaileds }: ActivityDetailedInfo): void {
    this.activityName = baseInfo.activityName;
    this.activityReward = baseInfo.activityReward;
    this.status = baseInfo.status;
    this.rewardTimes = baseInfo.rewardTimes;
    this.allTimes = baseInfo.allTimes;
    this.introduction = baseInfo.info ?? '';
    this.top = baseInfo.top;
    this.tabKey = baseInfo.activityTabKey;
    this.activityImgName = baseInfo.activityImgName;
    this.special = specialDetaileds;
    if (baseInfo.resflag) this.resFlag = ParseFlags(baseInfo.resflag);
    [this.tabType, this.tabName] = ParseTitle(baseInfo.activityTabName);
    [this.titleType, this.titleName] = ParseTitle(baseInfo.titleUrl);
    if (baseInfo.thirdPanel) [this.thirdPanelKey, this.thirdPanelName] = baseInfo.thirdPanel.split(':');
  }

  get durationStr(): string {
    const { startTime, endTime } = this;
    return startTime && endTime ? `${TimeUtil.GetDateStr(startTime)} - ${TimeUtil.GetDateStr(endTime)}` : '永久';
  }

  /** How often the reward can still be taken. Infinite without a limit. */
  get timesLeft(): number {
    return this.allTimes < 0 ? Number.POSITIVE_INFINITY : Math.max(0, this.allTimes - this.rewardTimes);
  }

  /** How often the reward can be taken in all, as a text. */
  get limitText(): string {
    return Number.isFinite(this.timesLeft) ? String(this.allTimes) : '不限制';
  }

  GetFlagValue = (key: string): string | undefined => this.resFlag?.get(key);

  /** The price of an exchange, as written in the first pair of `[[currency,price]]`. */
  GetPriceText(): string {
    const condition = this.special[0]?.beanInfo;
    const text = condition instanceof ExchangeActivityInfo ? (condition.items ?? '') : '';
    return text.split(',')[1]?.replace(/\]/g, '') ?? '';
  }

  /** Rows call this each time that they are shown, so the parsed list is cached. */
  GetRewardList = (): Item[] | null => {
    const text = this.activityReward;
    if (!text) return null;
    if (this._rewards?.text !== text) this._rewards = { text, items: ItemUtil.ParseReward(text) };
    return this._rewards.items;
  };
}
