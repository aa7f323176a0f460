import { Q_godarms_base, Q_godarms_up } from '../../src/game/data/bean/appearance.ts';
import { Q_item } from '../../src/game/data/bean/items.ts';
import { EnumItemType } from '../../src/game/data/enumItemType.ts';
import type { ItemIconName } from '../content/atlases.ts';
import { type Attributes, attributeText, multiplyAttributes, toJson } from './cells.ts';
import { item, itemKind } from './items.ts';
import { range, roundToThreeDigits, rows } from './rows.ts';
import { divineWeaponSkillId } from './skillIds.ts';
import { divineWeapons } from './wardrobe.ts';

type Material = readonly [name: string, icon: ItemIconName, text: string];

/** Materials of the four divine weapons, the smallest first. Two of the first weapon have ids among the items. */
const materials: readonly (readonly Material[])[] = [
  [['玄天璧', 'jade-coin', '黑得照不见人。湛卢一见便静。']],
  [
    ['赤焰砂', 'powder', '大漠正午的沙，夜里还是烫的。可喂养赤霄。'],
    ['朱雀铁', 'gold-ore', '敲一下，溅出的火星会飞。可喂养赤霄。'],
    ['火凤翎', 'feather', '烧不尽，也扑不灭。赤霄等它很久了。'],
  ],
  [
    ['晨雾砂', 'powder', '天亮之前才抓得住。可喂养承影。'],
    ['无影铁', 'ore', '放在灯下，桌上没有影子。可喂养承影。'],
    ['昏晓珠', 'pearl', '一半是昨天，一半是今天。承影只认它。'],
  ],
  [
    ['星屑砂', 'powder', '落在铸剑谷的星星，碎成了这样。可喂养纯钧。'],
    ['紫微铁', 'ore', '夜里自己朝北。可喂养纯钧。'],
    ['北斗玉', 'crystal', '七点寒光，缺一不可。纯钧因它而醒。'],
  ],
];
/** By the material's size. */
const experienceOfFeed = [10, 100, 1000];

/** The item id of a weapon's material. Weapons count from 1, sizes from 0. */
export const divineMaterial = (weapon: number, size: number): number =>
  weapon === 1 && size < 2 ? [item.divineSand, item.divineOre][size] : 508_000 + 10 * weapon + size;

const material = itemKind({ q_type: EnumItemType.MATERIAL, q_append: '神兵材料' });

export const divineMaterialRows = rows(
  Q_item,
  materials.flatMap((list, i) =>
    list.map(([name, icon, text], k) => {
      const size = k + experienceOfFeed.length - list.length;
      return material(divineMaterial(i + 1, size), name, icon, 2 + size, text);
    }),
  ),
);

/** The levels at which a divine weapon learns its skills. */
const skillLevels = [3, 10];

export const divineWeaponRows = rows(
  Q_godarms_base,
  divineWeapons.map(({ name, skills }, i) => ({
    q_id: i + 1,
    q_item_cost: toJson(experienceOfFeed.map((experience, size) => [divineMaterial(i + 1, size), experience])),
    q_skill_activate: toJson(skills.map((_, k) => [skillLevels[k], divineWeaponSkillId(i + 1, k + 1)])),
    q_name: i + 1,
    q_show: i + 1,
    q_name_word: name,
  })),
);

const topLevel = 30;
const attributesAt = (attributes: Attributes, level: number) => multiplyAttributes(attributes, 1 + level * 0.6);

export const divineLevels = rows(
  Q_godarms_up,
  divineWeapons.flatMap(({ attributes }, i) =>
    range(0, topLevel).map((level) => ({
      q_modelID: `${i + 1}_${level}`,
      q_id: i + 1,
      q_star: level,
      q_top: level === topLevel ? 1 : 0,
      q_exp: roundToThreeDigits(100 * (level + 1) ** 1.7),
      q_attribute: attributeText(attributesAt(attributes, level)),
    })),
  ),
);
