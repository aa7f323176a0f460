import { ParseUtil } from '#game/utils/parseUtil';
import { Q_extra } from './bean/global';

/**
 * What only some servers have, and what counts without it. Each entry applies only if the table `q_extra` has a row with
 * its name, which the bundled world has.
 */
const defaults = {
  /** How much gold the first recharge gives, as a multiple of the usual. */
  firstRechargeFactor: 5,
  /** The shop also takes items from players, and refills a list for its `refreshCost`. */
  shopBuysItems: false,
  /** Names of slots for gear that differ from the usual ones, by the gear's item type and the slot's number. */
  slotNames: {} as Readonly<Record<number, readonly string[]>>,
};

export type Extras = typeof defaults;

/** Returns the value that the server's tables give this entry, or what counts without a row. */
export const Extra = <Name extends keyof Extras>(name: Name): Extras[Name] =>
  ParseUtil.ReadJson<Extras[Name]>(Q_extra.Get(name)?.q_value) ?? defaults[name];
