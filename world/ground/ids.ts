import { Long } from '../../src/engine/net/long.ts';

/** Far above the ids of roles and items. */
let lastId = 2 ** 50;

/** A new id for what isn't saved. */
export const newId = (): Long => new Long(++lastId);

export const noId = new Long(0);
