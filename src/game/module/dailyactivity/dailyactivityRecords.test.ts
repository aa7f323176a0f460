import { expect, test } from 'vitest';
import { BinStream } from '#engine/net/binStream';
import {
  AchievementActivityInfo,
  ConditionActivityInfo,
  CostActivityInfo,
  DailyRechargeActivityInfo,
  ExchangeActivityInfo,
  RankingActivityInfo,
  RechargeActivityInfo,
  SpecialDetailedInfo,
} from './dailyactivityRecords';

test.each([
  [1, new RechargeActivityInfo()],
  [2, new CostActivityInfo()],
  [3, new ConditionActivityInfo()],
  [4, new RankingActivityInfo()],
  [5, new ExchangeActivityInfo({ items: '[[101,3]]' })],
  [6, new DailyRechargeActivityInfo()],
  [7, new AchievementActivityInfo({ mainType: 2, subType: 4, condition: 10, conditionNum: 3 })],
  [99, null],
])('the condition of a deal is written and read by its type: %i', (type, beanInfo) => {
  const stream = new BinStream();
  new SpecialDetailedInfo({ type, beanInfo }).writing(stream);
  stream.WriteVarInt(12345);
  stream.Rewind();

  const received = stream.ReadBean(SpecialDetailedInfo);
  expect(received).toEqual(new SpecialDetailedInfo({ type, beanInfo }));
  expect(received.beanInfo?.constructor).toBe(beanInfo?.constructor);
  expect(stream.ReadVarInt()).toBe(12345);
});
