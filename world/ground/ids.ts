import { Long } from '../../src/engine/net/long.ts';

/** Far above the ids of roles and of what they own. */
let last = 2 ** 50;

/** For whatever lives only as long as the server runs. */
export const newId = (): Long => new Long(++last);

export const nobody = new Long(0);
