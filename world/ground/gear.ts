import { Long } from '../../src/engine/net/long.ts';
import { Q_item } from '../../src/game/data/bean/items.ts';
import { UnwearEquipItemMessage, WearEquipItemMessage } from '../../src/game/module/equip/equipMessages.ts';
import { broadcastAppearance } from './appearance.ts';
import { updateAttributes } from './attributes.ts';
import { changeGoods, type Goods, goodsOf, itemInfo, type Stack } from './goods.ts';
import { freeCellIn, isExpired } from './itemContainer.ts';
import { roleOf } from './kept.ts';
import type { Player } from './player.ts';
import { refuse } from './refusal.ts';

/** `Q_item.q_type` of the gear of players and their book boys (书童). Other companions' belongs to growth lines. */
export const gearTypes = { hero: 1, holy: 10, bookBoy: 201 } as const;
const wearableTypes: readonly number[] = Object.values(gearTypes);

const itemRowOf = ({ model }: Stack): Q_item => Q_item.Get(model)!;

const isSameSlot = (a: Stack, b: Stack) =>
  itemRowOf(a).q_type === itemRowOf(b).q_type && itemRowOf(a).q_kind === itemRowOf(b).q_kind;

/** Jobs are odd or even, like the jobs that an item names. */
export const isForJob = (job: number, { q_job }: Q_item): boolean => !q_job || (q_job - job) % 2 === 0;

/** A value of `q_bind`. */
const bindsWhenWorn = 2;

/**
 * Strengthening belongs to the slot: a piece that is put on exchanges its level with the strongest piece of the slot in
 * the bag, such as the one that it replaces.
 */
function takeOverStrengthening(piece: Stack, bag: readonly Stack[]): void {
  const levelOf = ({ level = 0 }: Stack) => level;
  for (const other of bag)
    if (isSameSlot(other, piece) && levelOf(other) > levelOf(piece))
      [other.level, piece.level] = [levelOf(piece), levelOf(other)];
}

export function putOnPiece(goods: Goods, id: number): Stack {
  const piece = goods.bag.find((stack) => stack.id === id)!;
  const replaced = goods.worn.find((other) => isSameSlot(other, piece));
  goods.bag = goods.bag.filter((stack) => stack !== piece);
  goods.worn = goods.worn.filter((other) => other !== replaced);
  if (replaced) goods.bag.push({ ...replaced, cell: piece.cell });
  takeOverStrengthening(piece, goods.bag);
  piece.isBound ||= itemRowOf(piece).q_bind === bindsWhenWorn;
  piece.cell = itemRowOf(piece).q_kind + 1;
  goods.worn.push(piece);
  return piece;
}

export function wearPiece(player: Player, id: number): void {
  const role = roleOf(player);
  const piece = goodsOf(player).bag.find((stack) => stack.id === id);
  const row = piece && itemRowOf(piece);
  if (!row) refuse('背包中没有这件装备');
  if (!wearableTypes.includes(row.q_type)) refuse('此物品无法穿戴');
  if (!isForJob(role.job, row)) refuse('职业不符，无法穿戴');
  if (role.level < row.q_level) refuse(`需要达到${row.q_level}级,才可以使用${row.q_name}`);
  if (isExpired(piece!, role.world.date)) refuse('无法使用的过期物品');
  const worn = changeGoods(player, (goods) => putOnPiece(goods, id));
  player.send(new WearEquipItemMessage({ equip: itemInfo(worn), itemType: row.q_type }));
  updateAttributes(player);
  broadcastAppearance(player);
}

/** Puts a worn piece into the given cell of the bag, or into the first free one. */
export function takeOffPiece(player: Player, id: number, cell: number): void {
  const piece = goodsOf(player).worn.find((stack) => stack.id === id);
  if (!piece || !wearableTypes.includes(itemRowOf(piece).q_type)) refuse('没有穿戴这件装备');
  const gridId = changeGoods(player, (goods) => {
    const place = freeCellIn({ stacks: goods.bag, cellCount: goods.cells }, cell);
    if (!place) refuse('背包已满，请先整理背包');
    goods.worn = goods.worn.filter((stack) => stack.id !== id);
    goods.bag.push({ ...piece, cell: place });
    return place;
  });
  player.send(new UnwearEquipItemMessage({ itemId: new Long(id), gridId, itemType: itemRowOf(piece).q_type }));
  updateAttributes(player);
  broadcastAppearance(player);
}
