import { HashMap } from '#engine/common/hashMap';
import { Fq } from '#engine/tool/fq';
import { ParseUtil } from '#game/utils/parseUtil';
import { Q_global } from './bean/global';

interface GlobalConstant {
  id: number;
  /** Stores the row's value in its owner. Throws if it can't read the value. */
  store: (row: Q_global) => void;
}

const constants: GlobalConstant[] = [];
let areTablesReady = false;

function StoreConstant({ id, store }: GlobalConstant): void {
  const row = Q_global.Get(id);
  try {
    if (!row) throw new Error('no such row');
    store(row);
  } catch (error) {
    Fq.Error(`global ${id}: ${(error as Error).message}; the built-in value stays`);
  }
}

/** The row's text. Throws if it is missing. */
export function GlobalTextOf(row: Q_global): string {
  if (row.q_string_value === null) throw new Error('no text');
  return row.q_string_value;
}

/** Constants of the global table. Each is passed to its owner when the tables are ready. */
export const GlobalParse = {
  /**
   * Has `store` called with a row of the table. If the row is missing or can't be read, the owner keeps its default.
   */
  Bind(id: number, store: GlobalConstant['store']): void {
    const constant = { id, store };
    constants.push(constant);
    if (areTablesReady) StoreConstant(constant);
  },

  Init(): void {
    constants.forEach(StoreConstant);
    areTablesReady = true;
  },

  GetInt(id: number): number {
    const row = Q_global.Get(id);
    if (!row) Fq.Error(`GLOBAL_PARSE-GETINT:${id}`);
    return row?.q_int_value ?? 0;
  },

  GetString: (id: number): string | null => Q_global.Get(id)?.q_string_value ?? null,

  /** "100_15;101_15": tracks, each with the seconds of silence after it. */
  DecodeMapMusic: (text: string): { id: string; delay?: string }[] =>
    ParseUtil.ReadLists(text).map(([id, delay]) => (delay === undefined ? { id } : { id, delay })),

  /** [[kind, [weight, sound, ...], ...], ...]: the sounds of each kind, with added-up chances from 0 to 1. */
  DecodeSound(text: string): HashMap<{ chance: number; list: number[] }[]> {
    const kinds = new HashMap<{ chance: number; list: number[] }[]>();
    for (const [kind, ...groups] of JSON.parse(text) as [string, ...number[][]][]) {
      let chance = 0;
      kinds.Put(
        kind,
        groups.map(([weight, ...list]) => {
          chance += weight / 10000;
          return { chance, list };
        }),
      );
    }
    return kinds;
  },
};
