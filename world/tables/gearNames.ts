import { EnumItemType } from '../../src/game/data/enumItemType.ts';

/** Names of the gear slots, of the hero and of the book boy. Cards show them, and every window on empty slots. */
export const gearSlotNames = {
  [EnumItemType.Equip]: ['武器', '衣服', '护腕', '头盔', '护腿', '鞋子', '玉佩', '香囊', '戒指', '手环'],
  [EnumItemType.Equip_Shutong]: ['笔', '衫', '袖', '巾', '裤', '履', '墨锭', '砚台', '印', '镇纸'],
} as const;
