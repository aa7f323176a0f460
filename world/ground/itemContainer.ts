import { Q_item } from '../../src/game/data/bean/items.ts';
import { EnumItemType as type } from '../../src/game/data/enumItemType.ts';
import { lineNames } from '../../src/game/data/lineNames.ts';
import type { Stack } from './goods.ts';
import { refuse } from './refusal.ts';

/** One container: stacks, each in a cell of its own. */
export interface ItemContainer {
  stacks: Stack[];
  cellCount: number;
}

/** The first types of items in a tidied bag. All others follow by the numbers of their types. */
const typeOrder: readonly number[] = [
  type.Equip,
  type.Equip_Shutong,
  ...Object.values(lineNames).map(({ gearItemType }) => gearItemType),
  type.GIFT,
  type.SELECT_GIFT,
  type.SCRIPT,
  type.Drug,
  type.ADDBUFF,
  type.ATTRIBUTE,
  type.MATERIAL,
  type.GEM,
  type.RefineStone,
  type.SkillBook,
];

const sortIndexOf = ({ model }: Stack): number => {
  const { q_type } = Q_item.Get(model)!;
  const at = typeOrder.indexOf(q_type);
  return at < 0 ? typeOrder.length + q_type : at;
};

const sortValueOf = ({ model }: Stack): number => {
  const { q_default, q_rank } = Q_item.Get(model)!;
  return 100 * q_default + q_rank;
};

export const maxStackOf = ({ model }: Pick<Stack, 'model'>): number => Math.max(1, Q_item.Get(model)?.q_max ?? 1);

/** What a stack consists of, without its place and number. */
type StackKind = Omit<Stack, 'id' | 'num' | 'cell'>;

const hasNoUpgrades = ({ level, reborn, extra }: StackKind) => !level && !reborn && !extra;
/** True if both can lie in one stack. */
export const canStack = (a: StackKind, b: StackKind): boolean =>
  a.model === b.model && a.isBound === b.isBound && a.until === b.until && hasNoUpgrades(a) && hasNoUpgrades(b);

/** Items without an end never expire. */
export const isExpired = ({ until }: StackKind, date: number): boolean => !!until && until * 1000 <= date;

/** Takes from one stack after the other. Returns how many are missing. */
export function takeFromStacks(stacks: readonly Stack[], num: number): number {
  for (const stack of stacks) {
    const part = Math.min(num, stack.num);
    stack.num -= part;
    num -= part;
  }
  return num;
}

export function moveItems(from: Stack, into: Stack, num = from.num): void {
  const part = Math.min(num, maxStackOf(into) - into.num);
  into.num += part;
  from.num -= part;
}

/** Merges equal stacks, sorts them, and puts them into the first cells. */
export function tidyStacks(stacks: readonly Stack[]): Stack[] {
  const tidy: Stack[] = [];
  for (const one of structuredClone(stacks)) {
    for (const other of tidy) if (one.num && canStack(one, other)) moveItems(one, other);
    if (one.num) tidy.push(one);
  }
  tidy.sort(
    (a, b) => sortIndexOf(a) - sortIndexOf(b) || sortValueOf(b) - sortValueOf(a) || a.model - b.model || b.num - a.num,
  );
  return tidy.map((stack, i) => ({ ...stack, cell: i + 1 }));
}

export const hasCell = ({ cellCount }: ItemContainer, cell: number): boolean => cell >= 1 && cell <= cellCount;

/** The wished cell if it is free, else the first free one, or 0. */
export function freeCellIn(container: ItemContainer, wishedCell = 0): number {
  const taken = new Set(container.stacks.map(({ cell, num }) => (num ? cell : 0)));
  if (hasCell(container, wishedCell) && !taken.has(wishedCell)) return wishedCell;
  for (let cell = 1; cell <= container.cellCount; cell++) if (!taken.has(cell)) return cell;
  return 0;
}

export function findStack({ stacks }: ItemContainer, id: number): Stack {
  return stacks.find((stack) => stack.id === id) ?? refuse('没有这件物品');
}

/** Moves a stack to another cell. If the cell is occupied, equal stacks are joined, and others swap their cells. */
export function moveToCell(container: ItemContainer, id: number, cell: number): void {
  const moved = findStack(container, id);
  if (!hasCell(container, cell)) refuse('格子尚未开启');
  const other = container.stacks.find((stack) => stack.cell === cell && stack !== moved);
  if (other && canStack(moved, other) && other.num < maxStackOf(other)) moveItems(moved, other);
  else {
    if (other) other.cell = moved.cell;
    moved.cell = cell;
  }
  container.stacks = container.stacks.filter(({ num }) => num > 0);
}

export function splitStack(container: ItemContainer, id: number, num: number, newId: number): void {
  const source = findStack(container, id);
  if (!(num >= 1 && num < source.num)) refuse('数量不正确');
  const cell = freeCellIn(container) || refuse('没有空位了');
  source.num -= num;
  container.stacks.push({ ...source, id: newId, num, cell });
}
