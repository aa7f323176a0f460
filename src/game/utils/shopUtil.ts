import { EnumMoney as money } from '#game/data/attributeIds';

const moneyNames: Readonly<Record<number, string>> = {
  [money.GOLD]: '充值元宝',
  [money.BIND_GOLD]: '元宝',
  [money.EXP]: '经验',
  [money.PRESTIGE]: '声望',
  [money.HONOR]: '荣誉',
  [money.GONGXUN]: '功勋',
  [money.TIME_GOLD]: '元宝',
  [money.GUILDDEVOTE]: '帮会贡献度',
  [money.CRYSTAL]: '水晶',
  [money.EXCHANGE]: '红色装备兑换券',
};

export const ShopUtil = {
  GetMoneyNameByType: (type: number): string => moneyNames[type] ?? '',
};
