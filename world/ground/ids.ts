import { Long } from '../../src/engine/net/long.ts';

/** Far above the ids of roles and items. */
let last = 2 ** 50;

/** A new id for what isn't saved. */
export const newId = (): Long => new Long(++last);

export const nobody = new Long(0);
