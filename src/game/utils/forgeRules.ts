import { Q_attribute_rise } from '#game/data/bean/forging';
import { Q_global } from '#game/data/bean/global';
import { Q_item } from '#game/data/bean/items';
import { EnumItemType } from '#game/data/enumItemType';
import { ParseUtil } from './parseUtil';

/** Kinds of gems and of refining stones. */
export const StoneAttributeEnum = { HP: 1, ATTACK: 2, DEFENSE: 3 } as const;

const materialPriceRowId = 1003;
const socketRowId = 1004;
const refineLimitRowId = 1005;

const listsByText = new Map<string, readonly number[][]>();

/** Reads a list of lists from `Q_global`. Each text is parsed once. */
function ReadGlobalList(row: number): readonly number[][] {
  const text = Q_global.Get(row)?.q_string_value;
  if (!text) return [];
  let list = listsByText.get(text);
  if (!list) {
    list = ParseUtil.ReadList<(number | string)[]>(text).map((entry) => entry.map(Number));
    listsByText.set(text, list);
  }
  return list;
}

/** What strengthening to this level adds to a piece, and what it costs. */
export const StrengtheningRowOf = (model: number, level: number): Q_attribute_rise | undefined =>
  Q_attribute_rise.Get(`${model}_${level}`);

/** Price in gold of one missing material. */
export const MaterialPriceOf = (material: number): number =>
  ReadGlobalList(materialPriceRowId).find(([id]) => id === material)?.[1] ?? 0;

export interface Socket {
  /** The kind of gem that it takes. */
  type: number;
  /** The strengthening level that opens it. */
  preLevel: number;
  /** From 1. */
  pos: number;
}

export const GetSockets = (): Socket[] =>
  ReadGlobalList(socketRowId).map(([preLevel, type], i) => ({ type, preLevel, pos: i + 1 }));

/** The socket for a kind of gem; 0 where there is none. */
export const SocketPositionOf = (kind: number): number => GetSockets().find(({ type }) => type === kind)?.pos ?? 0;

export interface StoneLimit {
  location: number;
  num: number;
}

/** How many refining stones of each kind a piece of that quality takes. */
export function RefineStoneLimits(quality: number): StoneLimit[] | null {
  const row = ReadGlobalList(refineLimitRowId).find(([rank]) => rank === quality);
  if (!row) return null;
  return [1, 3, 5].map((at) => ({ location: row[at], num: row[at + 1] }));
}

export const RefineStoneLimit = (quality: number, kind: number): number =>
  RefineStoneLimits(quality)?.find(({ location }) => location === kind)?.num ?? 0;

const refineStones = new Map<number, Q_item | undefined>();

/** The refining stone of a kind: the first in the table. */
export function RefineStoneOf(kind: number): Q_item | undefined {
  if (!refineStones.has(kind)) {
    const { RefineStone } = EnumItemType;
    refineStones.set(
      kind,
      Q_item.GetList().find(({ q_type, q_location }) => q_type === RefineStone && q_location === kind),
    );
  }
  return refineStones.get(kind);
}
