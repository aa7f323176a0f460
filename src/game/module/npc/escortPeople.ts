import { Q_global } from '#game/data/bean/global';

const row = 1113;

/** Of an escort: who gives it, who sees it pass, and who pays. */
export const EscortPeople = (): number[] => JSON.parse(Q_global.Get(row)?.q_string_value ?? '[]');
