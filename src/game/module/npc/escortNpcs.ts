import { Q_global } from '#game/data/bean/global';
import { ParseUtil } from '#game/utils/parseUtil';

const escortNpcsGlobalId = 1113;

/** Ids of the NPCs of an escort: the first gives it, the last pays, the others are on the way. */
export const EscortNpcIds = (): number[] => ParseUtil.ReadList(Q_global.Get(escortNpcsGlobalId)?.q_string_value);
