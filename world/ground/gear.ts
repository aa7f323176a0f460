import { Long } from '../../src/engine/net/long.ts';
import { Q_item } from '../../src/game/data/bean/items.ts';
import { UnwearEquipItemMessage, WearEquipItemMessage } from '../../src/game/module/equip/equipMessages.ts';
import { showDress } from './dress.ts';
import { arrival, change, type Goods, goodsOf, itemInfo, type Stack } from './goods.ts';
import { roleOf } from './kept.ts';
import type { Player } from './player.ts';
import { refuse } from './refusal.ts';
import { cellFor, isPerished } from './shelf.ts';
import { strengthen } from './strength.ts';

/** What the hero and his book boy wear themselves; what their companions wear is the growth lines' own. */
export const gearTypes = { hero: 1, holy: 10, bookBoy: 201 } as const;
const types: readonly number[] = Object.values(gearTypes);

const rowOf = ({ model }: Stack): Q_item => Q_item.Get(model)!;

const isSamePlace = (a: Stack, b: Stack) => rowOf(a).q_type === rowOf(b).q_type && rowOf(a).q_kind === rowOf(b).q_kind;

/** Jobs and sexes share their numbers' parity. */
export const isFor = (job: number, { q_job }: Q_item): boolean => !q_job || (q_job - job) % 2 === 0;

const boundByUse = 2;

export function putOn(goods: Goods, id: number): Stack {
  const piece = goods.bag.find((stack) => stack.id === id)!;
  const old = goods.worn.find((other) => isSamePlace(other, piece));
  goods.bag = goods.bag.filter((stack) => stack !== piece);
  goods.worn = goods.worn.filter((other) => other !== old);
  if (old) {
    // What the forge has done to the one serves the other: what is worn is always the better forged.
    const levels = [piece.level ?? 0, old.level ?? 0];
    [old.level, piece.level] = [Math.min(...levels), Math.max(...levels)];
    goods.bag.push({ ...old, cell: piece.cell });
  }
  piece.isBound ||= rowOf(piece).q_bind === boundByUse;
  piece.cell = rowOf(piece).q_kind + 1;
  goods.worn.push(piece);
  return piece;
}

export function wear(player: Player, id: number): void {
  const role = roleOf(player);
  const piece = goodsOf(player).bag.find((stack) => stack.id === id);
  const row = piece && rowOf(piece);
  if (!row) refuse('背包中没有这件装备');
  if (!types.includes(row.q_type)) refuse('此物品无法穿戴');
  if (!isFor(role.job, row)) refuse('职业不符，无法穿戴');
  if (role.level < row.q_level) refuse(`需要达到${row.q_level}级,才可以使用${row.q_name}`);
  if (isPerished(piece!, role.world.date)) refuse('无法使用的过期物品');
  const worn = change(player, (goods) => putOn(goods, id), arrival.his);
  player.send(new WearEquipItemMessage({ equip: itemInfo(worn), itemType: row.q_type }));
  strengthen(player);
  showDress(player);
}

/** Into the given cell, or the first one when that is taken. */
export function takeOff(player: Player, id: number, cell: number): void {
  const piece = goodsOf(player).worn.find((stack) => stack.id === id);
  if (!piece || !types.includes(rowOf(piece).q_type)) refuse('没有穿戴这件装备');
  const gridId = change(
    player,
    (goods) => {
      const place = cellFor({ stacks: goods.bag, cells: goods.cells }, cell);
      if (!place) refuse('背包已满，请先整理背包');
      goods.worn = goods.worn.filter((stack) => stack.id !== id);
      goods.bag.push({ ...piece, cell: place });
      return place;
    },
    arrival.his,
  );
  player.send(new UnwearEquipItemMessage({ itemId: new Long(id), gridId, itemType: rowOf(piece).q_type }));
  strengthen(player);
  showDress(player);
}
