import { Long } from '../../src/engine/net/long.ts';
import { Q_character } from '../../src/game/data/bean/characters.ts';
import { ResPlayerAddExpMessage } from '../../src/game/module/player/playerMessages.ts';
import { base, showBase } from './base.ts';
import { kept, roleOf, type Who } from './kept.ts';
import type { Player } from './player.ts';
import type { Role } from './role.ts';
import { lifeOf, strengthen } from './strength.ts';

export { base, showBase };

/** The level from which a player rose while away, or 0. The new levels are told at the next login. */
const unheard = kept('unheardLevels', () => ({ from: 0 }));

export function tellMissedLevels(player: Player): void {
  const state = unheard(player);
  const { from } = state;
  state.from = 0;
  if (from) tellLevels(player, from);
}

function tellLevels(player: Player, from: number): void {
  const { level: reached, world } = player.role!;
  for (let level = from + 1; level <= reached; level++) world.deeds.tell(player, 'level', level, 1);
}

const needed = (level: number): number => Q_character.Get(level)?.q_exp.ToNumber() ?? 0;
const isHighest = (level: number): boolean => !Q_character.Get(level + 1);

/** True at the end of the last level: more experience has no effect. */
export const hasMaxExperience = ({ level, exp }: Role): boolean => isHighest(level) && exp >= needed(level);

/** Experience counts within the level. A new level restores all life. */
export function gainExperience(who: Who, amount: number, reason = 0): void {
  const { id, world } = roleOf(who);
  // `byId` marks the role as changed, so that it is saved.
  const role = world.people.byId(id)!;
  const player = world.here(role);
  const before = role.level;
  role.exp += Math.round(amount);
  while (!isHighest(role.level) && role.exp >= needed(role.level)) {
    role.exp -= needed(role.level);
    role.level++;
  }
  if (isHighest(role.level)) role.exp = Math.min(role.exp, needed(role.level));
  player?.send(new ResPlayerAddExpMessage({ exp: role.exp, reason }));
  if (role.level === before) return;
  if (player) showBase(player, base.level, role.level);
  strengthen(role);
  // Dead players have to revive first.
  if (role.hp) role.hp = lifeOf(role);
  if (!player) {
    unheard(role).from ||= before;
    return;
  }
  showBase(player, base.hp, role.hp);
  tellLevels(player, before);
}

export const idOf = (who: Who): Long => new Long(roleOf(who).id);
