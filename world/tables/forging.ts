import {
  Q_attribute_rise,
  Q_equip_forge,
  Q_equip_holy,
  Q_equip_suit_bonus,
  Q_item_forge,
  Q_melt_attribute,
} from '../../src/game/data/bean/forging.ts';
import { Q_item } from '../../src/game/data/bean/items.ts';
import { EnumItemType } from '../../src/game/data/enumItemType.ts';
import { EnumItemForgeType as kinds } from '../../src/game/module/refining/composeRules.ts';
import { itemIcon } from '../content/icons.ts';
import { type Attributes, attributeText, multiplyAttributes, toJson } from './cells.ts';
import {
  bookBoyAttributeFactor,
  firstDivineGrade,
  gearItemIdsOf,
  highestGrade,
  itemTypeByWearer,
  slotCount,
  type Wearer,
} from './gear.ts';
import { gemItemId, gemKinds, gemRanks, rankWord } from './gems.ts';
import { item } from './items.ts';
import { cloakItemId } from './looks.ts';
import { range, roundToThreeDigits, rows } from './rows.ts';
import { cloaks } from './wardrobe.ts';

const both = Object.keys(itemTypeByWearer) as Wearer[];
const slots = range(0, slotCount - 1);
const topLevel = 40;

/** Attributes for the first level of strengthening, by slot. */
const strengtheningAttributes: readonly Attributes[] = [
  { attack: 7 },
  { defence: 5 },
  { hit: 4 },
  { antiCrit: 4 },
  { defence: 3 },
  { dodge: 4 },
  { life: 80 },
  { life: 70 },
  { crit: 4 },
  { attack: 4 },
];

export const strengthening = rows(
  Q_attribute_rise,
  both.flatMap((wearer) =>
    slots.flatMap((slot) =>
      range(1, topLevel).map((level) => ({
        q_id: `${itemTypeByWearer[wearer]}_${slot}_${level}`,
        q_max_level_rise: topLevel,
        q_attribute: attributeText(
          multiplyAttributes(
            strengtheningAttributes[slot],
            (level + 0.06 * level ** 2) * (wearer === 'boy' ? bookBoyAttributeFactor : 1),
          ),
        ),
        q_up_item_id: level > 20 ? item.fineForgingStone : item.forgingStone,
        q_up_item_num: level > 20 ? Math.ceil((level - 20) / 2) : level,
        q_success: Math.max(20, 100 - 3 * Math.max(0, level - 5)),
      })),
    ),
  ),
);

/** Names of the suit stars. Each star needs a stone of its own. */
const suitStarNames = ['良工', '巧匠', '名匠', '宗师', '天工'];
const suitStone = (wearer: Wearer, star: number) => (wearer === 'role' ? 511_000 : 511_100) + star;
/** Monsters drop the stones of each star from these levels on. */
const starLevels = [36, 48, 60, 72, 84];
/**
 * Stones for suit stars that monsters drop: [item, count, chance]. Those of lower stars as well: all pieces need them
 * first, and players rise faster than they find them.
 */
export const suitStoneDrops = (level: number): number[][] =>
  starLevels.flatMap((from, i) =>
    from > level
      ? []
      : [
          [suitStone('role', i + 1), 1, 250],
          [suitStone('boy', i + 1), 1, 120],
        ],
  );

const suitNames = { role: '守卷套装', boy: '书童套装' };
const suitStoneLooks = { role: ['基石', 'rune-stone'], boy: ['檀木', 'wood'] } as const;

export const suitStars = rows(
  Q_equip_forge,
  both.flatMap((wearer) =>
    slots.flatMap((slot) =>
      suitStarNames.map((name, i) => ({
        q_id: `${i + 1}_${slot}_${itemTypeByWearer[wearer]}`,
        q_name: `${name}·`,
        q_material: toJson([
          [suitStone(wearer, i + 1), 10 + 5 * i],
          [item.meltingAsh, 20 * (i + 1)],
        ]),
        q_rank: 4,
      })),
    ),
  ),
);

/** Each of these numbers of worn pieces adds a bonus. */
export const suitBonusPieces = [2, 3, 5, 7, 10] as const;
const suitBonusCount = (pieces: number) => suitBonusPieces.filter((count) => count <= pieces).length;
const suitGives: readonly Attributes[] = [
  { attack: 15 },
  { defence: 15 },
  { life: 300 },
  { crit: 15 },
  { attack: 45, life: 600 },
];

/** Attributes that a number of pieces adds at a star, beyond what the star before gives. */
function suitAttributes(star: number, pieces: number): Attributes {
  const total: Record<string, number> = {};
  for (const part of suitGives.slice(0, suitBonusCount(pieces)))
    for (const [key, value] of Object.entries(part)) total[key] = (total[key] ?? 0) + value;
  return multiplyAttributes(total, 1.8 ** (star - 1));
}

/**
 * Attributes that pieces at a star give. Each piece counts at its own star alone, and the others of its suit are at most
 * one star below. So the bonus contains what they no longer give there: a new star never makes the player weaker.
 */
function suitBonusAt(star: number, pieces: number): Attributes {
  if (!star || !pieces) return {};
  const [own, full, rest] = [
    suitAttributes(star, pieces),
    suitBonusAt(star - 1, slotCount),
    suitBonusAt(star - 1, slotCount - pieces),
  ] as const;
  const names = Object.keys({ ...own, ...full }) as (keyof Attributes)[];
  const values = names.map((name) => [name, (own[name] ?? 0) + (full[name] ?? 0) - (rest[name] ?? 0)] as const);
  return Object.fromEntries(values.filter(([, value]) => value));
}

export const suitBonuses = rows(
  Q_equip_suit_bonus,
  both.flatMap((wearer) =>
    suitStarNames.flatMap((name, i) =>
      range(1, slotCount).map((pieces) => ({
        q_id: `${i + 1}_1_${pieces}_${itemTypeByWearer[wearer]}`,
        q_name: `${name}·${suitNames[wearer]}`,
        q_attribute: attributeText(suitBonusAt(i + 1, pieces)),
      })),
    ),
  ),
);

const divinePieces = (grade: number): number[] => both.flatMap((wearer) => gearItemIdsOf(grade, wearer));

/** Exchange tokens for making the first piece of divine gear, for buying it, and for raising it by a grade. */
export const tokenPrices = { first: 40, bought: 45, raise: 50 };

export const divine = rows(
  Q_equip_holy,
  range(firstDivineGrade, highestGrade).flatMap((grade) =>
    divinePieces(grade).map((q_id, i) => ({
      q_id,
      q_item_get: grade < highestGrade ? divinePieces(grade + 1)[i] : 0,
      q_item_cost: grade < highestGrade ? toJson([item.exchangeToken, tokenPrices.raise]) : null,
      // Taking it apart returns all tokens.
      q_item_add: toJson([item.exchangeToken, tokenPrices.first + tokenPrices.raise * (grade - firstDivineGrade)]),
    })),
  ),
);

const divineRecipe = (wearer: Wearer) => (q_item_id: number) => ({
  q_item_id,
  q_main_type: wearer === 'role' ? kinds.EQUIP_PLAYER : kinds.EQUIP_SHUTONG,
  q_main_name: wearer === 'role' ? '角色神装' : '书童神装',
  q_level: 1,
  q_name: '天墨神装',
  q_material_main: item.exchangeToken,
  q_material_main_num: tokenPrices.first,
  q_material_minor_one: item.divineOre,
  q_material_minor_one_num: 10,
  q_success: 10_000,
});

export const recipes = rows(Q_item_forge, [
  ...range(2, gemRanks).flatMap((rank) =>
    range(1, gemKinds).map((kind) => ({
      q_item_id: gemItemId(kind, rank),
      q_main_type: kinds.STONE,
      q_main_name: '宝石',
      q_level: rank,
      q_name: `${rankWord(rank)}宝石`,
      q_material_main: gemItemId(kind, rank - 1),
      q_material_main_num: 3,
      q_success: 10_000,
    })),
  ),
  ...both.flatMap((wearer) => gearItemIdsOf(firstDivineGrade, wearer).map(divineRecipe(wearer))),
  // Cloaks can be made as well as found.
  ...range(2, cloaks.length).map((number) => ({
    q_item_id: cloakItemId(number),
    q_main_type: kinds.CLOAK,
    q_main_name: '披风',
    q_level: 1,
    q_name: '披风',
    q_material_main: item.meltingAsh,
    q_material_main_num: 100 * (number - 1),
    q_material_minor_one: gemItemId(3, 2 * number - 1),
    q_material_minor_one_num: 1,
    q_success: 10_000,
  })),
]);

export const melting = rows(
  Q_melt_attribute,
  range(0, 60).map((level) => ({
    q_level: level,
    q_exp: roundToThreeDigits(100 * (level + 1) ** 1.8),
    q_attribute: attributeText({ attack: 6 * level, defence: 4 * level, life: 70 * level }),
  })),
);

export const suitStones = rows(
  Q_item,
  both.flatMap((wearer) =>
    suitStarNames.map((name, i) => ({
      q_id: suitStone(wearer, i + 1),
      q_name: `${name}${suitStoneLooks[wearer][0]}`,
      q_type: EnumItemType.MATERIAL,
      q_max: 999,
      q_drop: 1,
      q_default: i + 1,
      q_append: '套装材料',
      q_describe: `打造${name}级${suitNames[wearer]}所需。`,
      q_tiny_icon: itemIcon[suitStoneLooks[wearer][1]],
    })),
  ),
);
