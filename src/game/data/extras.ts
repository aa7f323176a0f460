import { ParseUtil } from '#game/utils/parseUtil';
import { Q_extra } from './bean/global';

/**
 * What only some servers have, and what counts without it. Each entry applies only if the table `q_extra` has a row with
 * its name, which the bundled world has.
 */
const defaults = {
  /** The step of the main quest that ends the experience dungeon at the eighth wave; 0 for none. */
  experienceDungeonQuest: 10_076,
  /** How much gold the first recharge gives, as a multiple of the usual. */
  firstRechargeFactor: 5,
};

export type Extras = typeof defaults;

/** Returns the value that the server's tables give this entry, or what counts without a row. */
export const Extra = <Name extends keyof Extras>(name: Name): Extras[Name] =>
  ParseUtil.ReadJson<Extras[Name]>(Q_extra.Get(name)?.q_value) ?? defaults[name];
