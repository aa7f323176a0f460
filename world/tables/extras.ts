import { Q_extra } from '../../src/game/data/bean/global.ts';
import type { Extras } from '../../src/game/data/extras.ts';
import { rows } from './rows.ts';

/** What this world has beyond the usual. `src/game/data/extras.ts` describes each entry. */
const ownExtras: Partial<Extras> = {
  experienceDungeonQuest: 0,
  firstRechargeFactor: 1,
};

export const extras = rows(
  Q_extra,
  Object.entries(ownExtras).map(([q_name, value]) => ({ q_name, q_value: JSON.stringify(value) })),
);
