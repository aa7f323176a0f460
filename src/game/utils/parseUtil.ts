import { Fq } from '#engine/tool/fq';

export interface AttributePair {
  type: number;
  /** As it is written in the cell. */
  value: string;
}

/** One stack of an item list; currencies and experience have negative models. */
export interface ItemEntry {
  mod: number;
  num?: number;
  bind?: number;
  job?: number;
  ldate?: string;
  paras?: unknown;
}

type Cell = string | null | undefined;

/** Readers of the texts in table cells. An empty cell reads as nothing; a broken one does too, and is logged. */
export const ParseUtil = {
  ReadJson<T>(text: Cell): T | null {
    if (!text) return null;
    try {
      return JSON.parse(text);
    } catch (error) {
      Fq.Error(`${(error as Error).message} in the table cell ${text}`);
      return null;
    }
  },

  /** [3,4] or [[3,4],[5,6]]: a list, which is empty if the cell has none. */
  ReadList<T>(text: Cell): T[] {
    const list = ParseUtil.ReadJson<T[]>(text);
    return Array.isArray(list) ? list : [];
  },

  /** [{"mod":2001,"num":5,"bind":1}, ...] */
  ReadItems: (text: Cell): ItemEntry[] => ParseUtil.ReadList(text),

  /** {7:100,1:20}: whole numbers, by ascending id whatever their order in the cell. */
  ReadAttributes: (text: Cell): { type: number; value: number }[] =>
    Object.entries(ParseUtil.ReadJson<Record<string, string>>(ParseUtil.FormatFastJsonStr(text)) ?? {}).map(
      ([type, value]) => ({ type: Number.parseInt(type, 10), value: Number.parseInt(value, 10) || 0 }),
    ),

  /** "100_15;101_20": entries, each in its parts. */
  ReadLists: (text: Cell, mark = '_'): string[][] =>
    (text ?? '')
      .split(';')
      .filter(Boolean)
      .map((entry) => entry.split(mark)),

  /** {7:100,8:200} becomes JSON: keys and values of members are quoted, everything else stays. */
  FormatFastJsonStr(text: Cell): string | undefined {
    if (!text) return undefined;
    return text.replace(/([^:,{}[\]]+):([^:,{}[\]]*)/g, '"$1":"$2"').replace(/,\s*\}$/, '}');
  },

  /** {0:{7:100,8:200},1:{9:300}}: the pairs of all groups, in their order. */
  DecodAttribute(text: Cell): AttributePair[] {
    if (!text) return [];
    const pairs: AttributePair[] = [];
    for (const group of text.substring(1, text.length - 1).match(/(?:\{[^}]*\}|[^,{}])+/g) ?? [])
      for (const pair of group.substring(group.indexOf(':') + 2, group.length - 1).split(',')) {
        const parts = pair.split(':');
        if (parts.length === 2) pairs.push({ type: Number.parseInt(parts[0], 10), value: parts[1] });
      }
    return pairs;
  },
};
