import { Q_disguise, Q_disguise_advance, Q_disguise_upgrade } from '../../src/game/data/bean/disguise.ts';
import { type Attributes, attributeText, multiplyAttributes, toJson } from './cells.ts';
import { findNamed, range, rows } from './rows.ts';
import { disguiseSkillId } from './skillIds.ts';
import { bodyOfClothes, clothesOfOutfit } from './wardrobe.ts';

const activationTypes = { recharge: 1, vip: 2, item: 3, task: 4 } as const;

/** How a disguise is unlocked. Without it, by an item: its mask. */
type UnlockCondition = { task: number } | { vip: number } | { recharge: string };

interface Disguise {
  /** Saved with players: a new disguise takes the next free id, wherever it is in the list. */
  id: number;
  name: string;
  /** The body that is shown instead of the player's own. */
  body: number;
  /** The text of its mask. */
  text: string;
  unlockCondition?: UnlockCondition;
}

/** In the order of the window, the weakest first. */
export const disguises: readonly Disguise[] = [
  {
    id: 1,
    name: '斗笠客',
    body: 1001,
    text: '雷彪帐中搜来的面具，斗笠一压，谁也认不出你。',
  },
  { id: 2, name: '夜行人', body: 1002, text: '', unlockCondition: { task: 10_030 } },
  { id: 3, name: '红衣女侠', body: 2001, text: '戏班箱底的旧面具，一身红衣，半街回头。' },
  {
    id: 4,
    name: '帷帽女侠',
    body: 2013,
    text: '无字门刺客身上偶得：她看得见你，你看不见她。',
  },
  { id: 5, name: '江上渔隐', body: 1015, text: '', unlockCondition: { task: 10_047 } },
  {
    id: 6,
    name: '梅花女侠',
    body: 2002,
    text: '踏雪炎虎守着一树寒梅，树下埋着这张面具。',
  },
  { id: 7, name: '胡旋舞姬', body: 2012, text: '', unlockCondition: { recharge: '任意金额' } },
  {
    id: 8,
    name: '狐面公子',
    body: 1011,
    text: '揽月台的蒙面剑客里，总有一个是狐狸。',
  },
  { id: 9, name: '白眉道长', body: 1016, text: '', unlockCondition: { task: 10_060 } },
  {
    id: 10,
    name: '月下仙',
    body: 2003,
    text: '白无痕袖中所藏，是他唯一没有抹去的一张脸。',
  },
  { id: 11, name: '状元郎', body: bodyOfClothes(clothesOfOutfit(5), 1), text: '', unlockCondition: { vip: 3 } },
  {
    id: 12,
    name: '铁面判官',
    body: 1012,
    text: '覆海龙王抢来的官船上，判官只剩下一张铁面。',
  },
  { id: 13, name: '无面先生', body: 1013, text: '', unlockCondition: { task: 10_083 } },
  {
    id: 14,
    name: '粉墨花旦',
    body: 2014,
    text: '黄沙狼王的窝里，埋着一个走失的戏班。',
  },
  {
    id: 15,
    name: '傩面祭司',
    body: 1014,
    text: '万古愁每年除夕都戴着它跳舞，赶自己心里的鬼。',
  },
  { id: 16, name: '凤仪天下', body: bodyOfClothes(clothesOfOutfit(6), 2), text: '', unlockCondition: { vip: 6 } },
  {
    id: 17,
    name: '东煌剑心',
    body: 1003,
    text: '铁无声的师父留下的脸，他一生不敢戴。',
  },
  {
    id: 18,
    name: '九尾狐仙',
    body: 2011,
    text: '曹不语说，宫里从来没有狐仙。他说谎。',
  },
  {
    id: 19,
    name: '紫衣龙王',
    body: bodyOfClothes(clothesOfOutfit(6), 1),
    text: '东海旧主的面具，紫衣一披，潮水也要让路。',
  },
];

export const maskItemId = (id: number): number => 6400 + id;
export const maskItemNamed = (name: string): number => maskItemId(findNamed(disguises, name).id);
export const disguisePillId = 6450;

export const disguiseAttributes = (index: number): Attributes => ({
  attack: 8 + 2 * index,
  defence: 6 + 2 * index,
  life: 100 + 30 * index,
});
/** Attributes for the skill of a disguise. `index` is its place in the list. */
export const disguiseSkillAttributes = (index: number): Attributes => ({ attack: 10 + 2 * index });

function activationColumns(
  id: number,
  unlockCondition?: UnlockCondition,
): { q_activate_type: number; q_activate_need: string } {
  if (!unlockCondition) return { q_activate_type: activationTypes.item, q_activate_need: toJson([maskItemId(id), 1]) };
  const [[kind, need]] = Object.entries(unlockCondition);
  return { q_activate_type: activationTypes[kind as keyof typeof activationTypes], q_activate_need: String(need) };
}

export const disguiseRows = rows(
  Q_disguise,
  disguises.map(({ id, name, body, unlockCondition }, i) => ({
    q_id: id,
    q_name: name,
    q_order: i + 1,
    q_type: 1,
    q_head: i + 1,
    q_show: body,
    ...activationColumns(id, unlockCondition),
    q_skill: disguiseSkillId(id),
    q_attribute: attributeText(disguiseAttributes(i)),
  })),
);

const maxRank = 10;
const steps = disguises.flatMap(({ id }, i) =>
  range(1, maxRank).map((rank) => ({ id, rank, attributes: disguiseAttributes(i) })),
);
const raisedAttributes = ['attack', 'defence', 'life'] as const;

/** Attributes for a star. Star 0 is the advance to a rank, which raises what no other star does. */
function starAttributes(attributes: Attributes, rank: number, star: number): Attributes {
  if (!star) return rank > 1 ? { crit: rank, critDamage: 2 * rank } : {};
  const kind = raisedAttributes[(star - 1) % raisedAttributes.length];
  return { [kind]: Math.max(kind === 'life' ? 4 : 1, (0.02 + 0.007 * rank) * attributes[kind]!) };
}

export const disguiseStars = rows(
  Q_disguise_upgrade,
  steps.flatMap(({ id, rank, attributes }) =>
    range(0, 10).map((star) => ({
      q_indexes: `${id}_${rank}_${star}`,
      q_id: id,
      q_level: rank,
      q_star: star,
      q_max: rank === maxRank && star === 10 ? 1 : 0,
      q_default: Math.ceil(rank / 2),
      q_item_upgrade: disguisePillId,
      q_item_num: star ? rank : 2 * rank + 1,
      q_probability: star ? 10_000 - 600 * (rank - 1) : 10_000,
      q_attribute: attributeText(starAttributes(attributes, rank, star)),
    })),
  ),
);

export const disguiseRanks = rows(
  Q_disguise_advance,
  steps.map(({ id, rank, attributes }) => ({
    q_indexes: `${id}_${rank}`,
    q_id: id,
    q_level: rank,
    q_max: rank === maxRank ? 1 : 0,
    q_default: Math.ceil(rank / 2),
    q_item_upgrade: disguisePillId,
    q_item_num: 5 * rank,
    q_attribute: attributeText(multiplyAttributes(attributes, 0.3 * rank)),
    q_skill: rank,
  })),
);
