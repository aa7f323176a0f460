import type { Bean, BinStream } from '#engine/net/binStream';
import { list, Str, UShort, VarInt } from '#engine/net/codec';
import { TopInfo } from '#game/module/top/topMessages';
import { protocol } from '#game/net/protocol';

// Rewards are JSON lists of items. Status 0 has been taken, 1 is waiting, 2 is still to be earned.
const { record } = protocol({ module: 130, manager: 'dailyactivity', lists: UShort });

/** What places an activity: the entry it shares, the template of its window, and that of its page. */
export class ActivityBriefInfo extends record({
  activityId: VarInt,
  activityType: VarInt,
  repeatTimes: VarInt,
  startTime: VarInt,
  endTime: VarInt,
  overTime: VarInt,
  entranceIcon: Str,
  groupType: VarInt,
  mainPanelKey: VarInt,
  correlation: VarInt,
  mainPanelType: VarInt,
  childPanelType: VarInt,
  row: VarInt,
  rowValue: VarInt,
  activityTabKey: VarInt,
  status: VarInt,
}) {}

/** Titles are "0:text" or "1:picture"; flags are "key:value", joined by commas. */
export class BaseDetailedInfo extends record({
  activityId: VarInt,
  activityName: Str,
  activityReward: Str,
  status: VarInt,
  rewardTimes: VarInt,
  allTimes: VarInt,
  startTime: VarInt,
  endTime: VarInt,
  overTime: VarInt,
  info: Str,
  resflag: Str,
  top: VarInt,
  titleUrl: Str,
  activityTabKey: VarInt,
  activityImgName: Str,
  activityTabName: Str,
  thirdPanel: Str,
}) {}

export class RechargeActivityInfo extends record({ gold: VarInt, need: VarInt }) {}

export class CostActivityInfo extends record({ gold: VarInt, need: VarInt }) {}

/** With main type 1 the sub type is a growth line. */
export class ConditionActivityInfo extends record({
  mainType: VarInt,
  subType: VarInt,
  condition: list(VarInt),
  conditionNum: list(VarInt),
}) {}

export class RankingActivityInfo extends record({ rankInfos: list(TopInfo) }) {}

/** A JSON list of pairs: an item's model, and how many are given away. */
export class ExchangeActivityInfo extends record({ items: Str }) {}

/** So much on so many days; some of those missed may be made up for. */
export class DailyRechargeActivityInfo extends record({
  gold: VarInt,
  needDay: VarInt,
  day: VarInt,
  buqianday: VarInt,
}) {}

/** Growth lines: 1 counts what they have cost, 2 how often they rose. */
export class AchievementActivityInfo extends record({
  mainType: VarInt,
  subType: VarInt,
  condition: VarInt,
  conditionNum: VarInt,
}) {}

type Demand =
  | RechargeActivityInfo
  | CostActivityInfo
  | ConditionActivityInfo
  | RankingActivityInfo
  | ExchangeActivityInfo
  | DailyRechargeActivityInfo
  | AchievementActivityInfo;

/** In the order of their types, from 1. */
const demands: (new () => Demand)[] = [
  RechargeActivityInfo,
  CostActivityInfo,
  ConditionActivityInfo,
  RankingActivityInfo,
  ExchangeActivityInfo,
  DailyRechargeActivityInfo,
  AchievementActivityInfo,
];

/** What an activity asks for. Its type decides which record follows; after an unknown one comes none. */
export class SpecialDetailedInfo implements Bean {
  type = 0;
  beanInfo: Demand | null = null;

  constructor(values?: Pick<SpecialDetailedInfo, 'type' | 'beanInfo'>) {
    Object.assign(this, values);
  }

  /** The record tells the type. */
  static of(beanInfo: Demand): SpecialDetailedInfo {
    return new SpecialDetailedInfo({ type: demands.indexOf(beanInfo.constructor as new () => Demand) + 1, beanInfo });
  }

  writing(stream: BinStream): void {
    stream.WriteVarInt(this.type);
    if (demands[this.type - 1]) this.beanInfo!.writing(stream);
  }

  reading(stream: BinStream): void {
    this.type = stream.ReadVarInt();
    const Demanded = demands[this.type - 1];
    this.beanInfo = Demanded ? stream.ReadBean(Demanded) : null;
  }
}

export class ActivityDetailedInfo extends record({
  baseInfo: BaseDetailedInfo,
  specialDetaileds: list(SpecialDetailedInfo),
}) {}

/** A step of what is paid back on a recharge: 0 is waiting, 1 has been taken. */
export class GradeTebateInfo extends record({ actId: VarInt, gold: VarInt, receiveFlag: VarInt }) {}

/** All its steps: the lists run side by side. */
export class GradeTebateActivityInfos extends record({
  actId: VarInt,
  danci: list(VarInt),
  rewards: list(Str),
  infos: list(Str),
  resFlag: list(Str),
}) {}
