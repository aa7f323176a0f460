import { EnumItemType } from '#game/data/enumItemType';
import { lineNames, linesWithGear } from '#game/data/lineNames';

/** A category of the market. `maxType` and `minType` of the protocol are its type and subtype. */
export interface MarketCategory {
  label: string;
  maxType?: number;
  /** The subcategories: subtypes if there is a `maxType`, otherwise types of their own. */
  subcategories: readonly (readonly [id: number, label: string])[];
}

/** Subtype of weapons. Their slot is 0, which stands for all subtypes in a request. */
export const weaponSubtype = 99;
/** Type of all items that belong to no other category. */
export const otherType = 1000;
/** Growth lines whose gear has a category of its own. */
const listedLines = linesWithGear.filter((line) => lineNames[line].gearItemType <= EnumItemType.EQUIP_MARTIALARTS);

export const marketCategories: readonly MarketCategory[] = [
  {
    label: '角色装备',
    maxType: EnumItemType.Equip,
    subcategories: [
      [weaponSubtype, '武器'],
      [1, '衣服'],
      [2, '护手'],
      [3, '头盔'],
      [4, '护腿'],
      [5, '鞋子'],
      [6, '护符·左'],
      [7, '护符·右'],
      [8, '戒指·左'],
      [9, '戒指·右'],
      [10, '宝物·倚天'],
      [11, '宝物·屠龙'],
      [12, '宝物·太极'],
      [13, '宝物·乾坤'],
    ],
  },
  {
    label: '资源装备',
    subcategories: listedLines.map((line) => [lineNames[line].gearItemType, `${lineNames[line].name}装备`]),
  },
  {
    label: '宝石',
    maxType: EnumItemType.GEM,
    subcategories: [
      [1, '生命宝石'],
      [2, '攻击宝石'],
      [3, '防御宝石'],
    ],
  },
  { label: '材料', subcategories: [[EnumItemType.MATERIAL, '材料']] },
  { label: '其他', subcategories: [[otherType, '其他']] },
];

/** Maximum number of listings that a player can have. */
export const maxListings = 8;
export const maxListingPrice = 9_999_999;
