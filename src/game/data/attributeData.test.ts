/*
 * Checks how AttributeData stores values by kind, and what it derives from them: falls, sums of
 * gold and the rage percentage.
 */
import { expect, test } from 'vitest';
import { AttributeData } from './attributeData';
import { EnumAttribute, EnumBaseAttribute, EnumMoney } from './attributeIds';

const { Fight, Base, Money } = AttributeData;

test('updating a value returns by how much it has fallen, and kinds of values don’t mix', () => {
  const data = new AttributeData();
  expect([data.curHp, data.nuqiPercent, data.gold]).toEqual([0, 0, 0]);
  // Starts from 0, as nothing is stored: 0 - 250, then 250 - 200, then no change.
  const changes = [250, 200, 200].map((value) => data.UpdateAttribute(EnumBaseAttribute.HP, value, Base));
  expect(changes).toEqual([-250, 50, 0]);
  data.PutAttribute(EnumAttribute.ATTACK, 7, Fight);
  expect([data.curHp, data.GetAttribute(EnumAttribute.ATTACK, Fight)]).toEqual([200, 7]);
});

test('gold is the sum of free and paid gold without bound gold, and rage can exceed 100 %', () => {
  const data = new AttributeData();
  data.PutAttribute(EnumMoney.GOLD, 10, Money);
  data.PutAttribute(EnumMoney.TIME_GOLD, 5, Money);
  data.PutAttribute(EnumMoney.BIND_GOLD, 20, Money);
  expect([data.gold, data.bind_gold, data.TotalGold()]).toEqual([15, 20, 35]);
  // The maximum is static and shared by all instances, so it is set back to 100 below. Fractions
  // are cut off: 700 / 30 gives 23, 3100 / 30 gives 103.
  AttributeData.Nuqi_Max_Value = 30;
  const percents = [7, 31].map((rage) => {
    data.PutAttribute(EnumBaseAttribute.NUQI, rage, Base);
    return data.nuqiPercent;
  });
  AttributeData.Nuqi_Max_Value = 100;
  expect(percents).toEqual([23, 103]);
});
