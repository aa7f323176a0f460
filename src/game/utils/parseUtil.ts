export interface AttributePair {
  type: number;
  /** As it is written in the cell. */
  value: string;
}

/** Readers of the loose texts in table cells. */
export const ParseUtil = {
  /** {7:100,8:200} becomes JSON: keys and values of members are quoted, everything else stays. */
  FormatFastJsonStr(text: string | null | undefined): string | undefined {
    if (!text) return undefined;
    return text.replace(/([^:,{}[\]]+):([^:,{}[\]]*)/g, '"$1":"$2"').replace(/,\s*\}$/, '}');
  },

  /** {0:{7:100,8:200},1:{9:300}}: the pairs of all groups, in their order. */
  DecodAttribute(text: string | null | undefined): AttributePair[] {
    if (!text) return [];
    const pairs: AttributePair[] = [];
    for (const group of text.slice(1, -1).match(/(?:\{[^}]*\}|[^,{}])+/g) ?? []) {
      const colon = group.indexOf(':');
      for (const pair of group.slice(colon < 0 ? 1 : colon + 2, -1).split(',')) {
        const parts = pair.split(':');
        if (parts.length === 2) pairs.push({ type: Number.parseInt(parts[0], 10), value: parts[1] });
      }
    }
    return pairs;
  },
};
