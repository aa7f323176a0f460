import { GlobalParse } from '#game/data/globalParse';
import { ParseUtil } from '#game/utils/parseUtil';

const looksRowId = 1029;

export interface WingsLook {
  id: number;
  name: string;
  /** The number in the name of the wings' animation. */
  animation: number;
}

/** All looks of light wings, in the order in which the page shows them. */
export const WingsLookTable = {
  get all(): readonly WingsLook[] {
    const rows = ParseUtil.ReadList<[number, string, unknown, number]>(GlobalParse.GetString(looksRowId));
    return rows.map(([id, name, , animation]) => ({ id, name, animation }));
  },

  Get: (id: number): WingsLook | undefined => WingsLookTable.all.find((look) => look.id === id),
};
