import type { Bean, BinStream } from '#engine/net/binStream';
import { list, Str, UShort, VarInt } from '#engine/net/codec';
import { TopInfo } from '#game/module/top/topMessages';
import { protocol } from '#game/net/protocol';

// Rewards are JSON lists of items. `status` 0: has been taken, 1: can be claimed, 2: isn't earned yet.
const { record } = protocol({ module: 130, manager: 'dailyactivity', lists: UShort });

/**
 * Where a deal is shown: `mainPanelKey` is its group, an `EnumActivityKey`; `mainPanelType` its kind of window and
 * `childPanelType` its kind of page, both an `EnumActivityType`.
 */
export class ActivityBriefInfo extends record({
  activityId: VarInt, // known by id: 151 the golden eggs
  activityType: VarInt,
  repeatTimes: VarInt,
  startTime: VarInt,
  endTime: VarInt,
  overTime: VarInt,
  entranceIcon: Str, // a picture in other/zhujiemian/huodongicon
  groupType: VarInt,
  mainPanelKey: VarInt,
  correlation: VarInt,
  mainPanelType: VarInt,
  childPanelType: VarInt,
  row: VarInt,
  rowValue: VarInt,
  activityTabKey: VarInt,
  status: VarInt, // 0: claimed; 1: can be claimed, which lights the red dot of the group's button; 2: can't be claimed
}) {}

/** Titles are "0:text" or "1:picture"; `resflag` is "key:value", joined by commas, with keys of `EnumActivityFlag`. */
export class BaseDetailedInfo extends record({
  activityId: VarInt,
  activityName: Str,
  activityReward: Str,
  status: VarInt,
  rewardTimes: VarInt,
  allTimes: VarInt, // how often an exchange can be made; -1: without limit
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

/** If `mainType` is 1, `subType` is a growth line. */
export class ConditionActivityInfo extends record({
  mainType: VarInt,
  subType: VarInt,
  condition: list(VarInt),
  conditionNum: list(VarInt),
}) {}

export class RankingActivityInfo extends record({ rankInfos: list(TopInfo) }) {}

/** `items` is a JSON list of pairs: an item's model, and how many the player gives. */
export class ExchangeActivityInfo extends record({ items: Str }) {}

/** Recharges on `needDay` days. `day` of them are done, and `buqianday` missed ones can be made up for. */
export class DailyRechargeActivityInfo extends record({
  gold: VarInt,
  needDay: VarInt,
  day: VarInt,
  buqianday: VarInt,
}) {}

/** Progress of growth lines: 1 counts what it has cost, 2 how often they have advanced. */
export class AchievementActivityInfo extends record({
  mainType: VarInt,
  subType: VarInt,
  condition: VarInt,
  conditionNum: VarInt,
}) {}

type DealCondition =
  | RechargeActivityInfo
  | CostActivityInfo
  | ConditionActivityInfo
  | RankingActivityInfo
  | ExchangeActivityInfo
  | DailyRechargeActivityInfo
  | AchievementActivityInfo;

/** Records for the types from 1 on. */
const conditionRecords: (new () => DealCondition)[] = [
  RechargeActivityInfo,
  CostActivityInfo,
  ConditionActivityInfo,
  RankingActivityInfo,
  ExchangeActivityInfo,
  DailyRechargeActivityInfo,
  AchievementActivityInfo,
];

/** The condition of a deal. `type` decides which record follows; an unknown type has none. */
export class SpecialDetailedInfo implements Bean {
  type = 0;
  beanInfo: DealCondition | null = null;

  constructor(values?: Pick<SpecialDetailedInfo, 'type' | 'beanInfo'>) {
    Object.assign(this, values);
  }

  /** Creates a condition with the type that belongs to the record. */
  static of(beanInfo: DealCondition): SpecialDetailedInfo {
    return new SpecialDetailedInfo({
      type: conditionRecords.indexOf(beanInfo.constructor as new () => DealCondition) + 1,
      beanInfo,
    });
  }

  writing(stream: BinStream): void {
    stream.WriteVarInt(this.type);
    if (conditionRecords[this.type - 1]) this.beanInfo!.writing(stream);
  }

  reading(stream: BinStream): void {
    this.type = stream.ReadVarInt();
    const ConditionRecord = conditionRecords[this.type - 1];
    this.beanInfo = ConditionRecord ? stream.ReadBean(ConditionRecord) : null;
  }
}

export class ActivityDetailedInfo extends record({
  baseInfo: BaseDetailedInfo,
  specialDetaileds: list(SpecialDetailedInfo),
}) {}

/** A step of a recharge rebate. `receiveFlag` 0: can be claimed, 1: has been taken. */
export class GradeTebateInfo extends record({ actId: VarInt, gold: VarInt, receiveFlag: VarInt }) {}

/** All steps of a recharge rebate. The lists have an entry for each step, in the same order. */
export class GradeTebateActivityInfos extends record({
  actId: VarInt,
  danci: list(VarInt),
  rewards: list(Str),
  infos: list(Str),
  resFlag: list(Str),
}) {}
