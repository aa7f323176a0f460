import { GlobalParse } from '#game/data/globalParse';

const looksRow = 1029;

export interface ArmorLook {
  id: number;
  name: string;
  /** The number of the drawn wings. */
  art: number;
}

let looks: readonly ArmorLook[] | null = null;

/** Light wings, in the order in which one leafs through them. */
export const ArmorLooks = {
  get all(): readonly ArmorLook[] {
    const rows = () => JSON.parse(GlobalParse.GetString(looksRow) ?? '[]') as [number, string, unknown, number][];
    looks ??= rows().map(([id, name, , art]) => ({ id, name, art }));
    return looks;
  },

  Get: (id: number): ArmorLook | undefined => ArmorLooks.all.find((look) => look.id === id),
};
