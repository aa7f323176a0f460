import { GlobalParse } from '#game/data/globalParse';

const looksRowId = 1029;

export interface ArmorLook {
  id: number;
  name: string;
  /** The number in the name of the wings' animation. */
  animation: number;
}

let cachedLooks: readonly ArmorLook[] | null = null;

/** All looks of light wings, in the order in which the page shows them. */
export const ArmorLooks = {
  get all(): readonly ArmorLook[] {
    const rows = () => JSON.parse(GlobalParse.GetString(looksRowId) ?? '[]') as [number, string, unknown, number][];
    cachedLooks ??= rows().map(([id, name, , animation]) => ({ id, name, animation }));
    return cachedLooks;
  },

  Get: (id: number): ArmorLook | undefined => ArmorLooks.all.find((look) => look.id === id),
};
