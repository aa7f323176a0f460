import { Q_fashion, Q_illusion, Q_monicker, Q_title } from '../../src/game/data/bean/appearance.ts';
import { Q_item } from '../../src/game/data/bean/items.ts';
import { EnumItemType } from '../../src/game/data/enumItemType.ts';
import type { ItemIconName } from '../content/atlases.ts';
import { itemIcon } from '../content/icons.ts';
import { combatPowerOf, expectedPowerAt } from './balance.ts';
import { type Attributes, attributeText, multiplyAttributes, toJson } from './cells.ts';
import { disguisePillId, disguises, maskItemId } from './disguises.ts';
import { type ItemRow, item } from './items.ts';
import { findNamed, roundToThreeDigits, rows } from './rows.ts';
import { cloakSkillId } from './skillIds.ts';
import { isAnimated, titleId, titles, titleTabs } from './titles.ts';
import {
  bodyOfClothes,
  cloaks,
  clothesOfOutfit,
  headTitles,
  type Outfit,
  outfits,
  pets,
  showWeapons,
} from './wardrobe.ts';

// Items that unlock looks
export const cloakItemId = (number: number) => 6500 + number;
export const petItemId = (number: number) => 6600 + number;
const titleItemId = (number: number) => 6700 + number;
export const titleItemNamed = (title: string) => titleItemId(titleId(title));
const outfitItemId = (number: number) => 6800 + number;

export const illusions = rows(Q_illusion, [
  ...cloaks.map(({ name, look, attributes }, i) => ({
    q_id: `100_${i + 1}`,
    q_name: name,
    // A cloak can be unlocked once the player owns the one before it.
    q_need_id: i,
    q_order: i + 1,
    q_type: 100,
    q_show_player: 1,
    q_head: i + 1,
    q_show: look,
    q_activate_type: 3,
    q_activate_need: toJson([cloakItemId(i + 1), 1]),
    q_skill: cloakSkillId(i + 1),
    q_attribute: attributeText(attributes),
  })),
  ...pets.map(({ name, look, attributes }, i) => ({
    q_id: `102_${i + 1}`,
    q_name: name,
    q_order: i + 1,
    q_type: 102,
    q_show_player: 1,
    q_head: i + 1,
    q_show: look,
    q_activate_type: 3,
    q_activate_need: toJson([petItemId(i + 1), 1]),
    q_attribute: attributeText(attributes),
  })),
]);

/** Weapons that are worn for their looks have ids above this. */
const showWeaponIdOffset = 100;
interface Fashion extends Outfit {
  id: number;
  pictureId: number;
}
const fashions: readonly Fashion[] = [
  ...outfits.map((outfit, i) => ({ ...outfit, id: i + 1, pictureId: bodyOfClothes(clothesOfOutfit(i + 1), 1) })),
  ...showWeapons.map((weapon) => ({ ...weapon, id: showWeaponIdOffset + weapon.look, pictureId: weapon.look })),
];

export const outfitItemNamed = (name: string): number => outfitItemId(findNamed(fashions, name).itemNumber);

/** Additional attributes of an outfit while it is worn. */
const wornAttributes = (attributes: Attributes) => multiplyAttributes(attributes, 0.5);

export const outfitRows = rows(
  Q_fashion,
  fashions.map(({ id, pictureId, name, attributes, text, itemNumber }, i) => ({
    q_id: id,
    q_type: id > showWeaponIdOffset ? 2 : 1,
    q_name: name,
    q_name_show: i + 1,
    q_item_show: i + 1,
    q_art: pictureId,
    q_introduce: `${text}{from}。穿上它，战力再加${Math.round(combatPowerOf(wornAttributes(attributes)))}。`,
    q_activate: toJson([[3, outfitItemId(itemNumber)]]),
    q_activate_item: toJson([[outfitItemId(itemNumber), 1]]),
    q_time: -1,
    q_attribute: attributeText(attributes),
    q_attribute_puton: attributeText(wornAttributes(attributes)),
  })),
);

const titleColorByGrade = ['ffffff', '7fe09a', '7fc4f5', 'c99af5', 'ffb84a', 'ff7a5c'];

export const titleRows = rows(
  Q_title,
  titles.map((title, i) => {
    const { tab, name, grade, text, attributes, itemSource } = title;
    return {
      q_id: i + 1,
      q_subfield: tab,
      q_subfield_name: titleTabs[tab - 1],
      q_name: `<font color='#${titleColorByGrade[grade]}'>${name}</font>`,
      q_art_type: isAnimated(title) ? 1 : 0,
      q_art: isAnimated(title) ? `title/${i + 1}` : i + 1,
      q_introduce: text,
      // With an empty list the client offers no activation: these titles come by themselves.
      q_activate_item: itemSource !== undefined ? toJson([[titleItemId(i + 1), 1]]) : '[]',
      q_time: -1,
      q_attribute: attributeText(attributes),
    };
  }),
);

/** The last head titles need the combat power that players usually have at these levels. */
const levelByLastRanks = [65, 80, 90, 100];
const powerOfHeadTitle = (rank: number) => {
  const level = levelByLastRanks[rank - 1 - (headTitles.length - levelByLastRanks.length)];
  return level ? expectedPowerAt(level) : roundToThreeDigits(2000 * 2.6 ** (rank - 1));
};

export const monickers = rows(
  Q_monicker,
  headTitles.map((name, i) => ({
    q_level: i + 1,
    q_name: name,
    q_introduce: `江湖人称${name}`,
    q_fighting_capacity: powerOfHeadTitle(i + 1),
    q_activate_item: i > 2 ? toJson([item.meltingAsh, 10 * i]) : '[]',
    q_attribute: attributeText({ attack: 20 * 1.7 ** i, defence: 14 * 1.7 ** i, life: 240 * 1.7 ** i }),
  })),
);

const bellIcons: readonly ItemIconName[] = [
  'pet-snow-fox',
  'pet-red-bird',
  'pet-fox',
  'pet-rabbit',
  'pet-tiger',
  'harnessBell',
];
const cloakIcons: readonly ItemIconName[] = ['朱砂披风', '墨云遮天', '剑起微澜'];

const unlockItemRow = (
  q_id: number,
  q_name: string,
  q_type: number,
  icon: ItemIconName,
  text: string,
  sourceText?: string,
): ItemRow => ({
  q_id,
  q_name,
  q_type,
  q_max: 99,
  q_drop: 1,
  q_default: 4,
  q_append: '外观',
  q_describe: text,
  q_tiny_icon: itemIcon[icon],
  q_output: sourceText || null,
});
const { Fashion, Disguise, PifengActivi, PetActivi, TiTle } = EnumItemType;

export const lookItems = rows(Q_item, [
  {
    ...unlockItemRow(disguisePillId, '易容丹', Disguise, 'mortar', '点亮易容星图所需，野外打怪、首领宝箱可得。'),
    q_max: 999,
  },
  // The first mask is used automatically when it is found.
  ...disguises.flatMap(({ id, name, unlockCondition, text }, i) =>
    unlockCondition
      ? []
      : [{ ...unlockItemRow(maskItemId(id), `${name}面具`, Fashion, 'mask', text), q_auto_use: i ? 0 : 1 }],
  ),
  ...cloaks.map(({ name }, i) =>
    unlockItemRow(cloakItemId(i + 1), name, PifengActivi, cloakIcons[i], '披上它，风雪都绕着你走。'),
  ),
  ...pets.map(({ name }, i) =>
    unlockItemRow(petItemId(i + 1), `${name}铃`, PetActivi, bellIcons[i], `摇响铃铛，${name}便认你为主。`),
  ),
  ...titles.flatMap(({ name, itemSource }, i) =>
    itemSource === undefined
      ? []
      : [unlockItemRow(titleItemId(i + 1), `称号契·${name}`, TiTle, 'scroll', '按下手印，称号便归你。', itemSource)],
  ),
  ...fashions.map(({ name, source, itemNumber }) =>
    unlockItemRow(
      outfitItemId(itemNumber),
      `${name}衣匣`,
      EnumItemType.MATERIAL,
      'cloth',
      '打开衣匣，换一身行头。',
      source,
    ),
  ),
]);
