import { Long } from '../../src/engine/net/long.ts';
import { Q_character } from '../../src/game/data/bean/characters.ts';
import { ResPlayerAddExpMessage } from '../../src/game/module/player/playerMessages.ts';
import { maxHpOf, updateAttributes } from './attributes.ts';
import { basicAttribute, broadcastBasicAttribute } from './basicAttributes.ts';
import { kept, roleOf, type Who } from './kept.ts';
import type { Player } from './player.ts';
import type { Role } from './role.ts';
import { firstPlayerId } from './roleRegistry.ts';

export { basicAttribute, broadcastBasicAttribute };

/** The level from which a player rose while away, or 0. The new levels are told at the next login. */
const missedLevels = kept('unheardLevels', () => ({ from: 0 }));

export function emitMissedLevels(player: Player): void {
  const state = missedLevels(player);
  const { from } = state;
  state.from = 0;
  if (from) emitLevelDeeds(player, from);
}

function emitLevelDeeds(player: Player, from: number): void {
  const { level: reached, world } = player.role!;
  for (let level = from + 1; level <= reached; level++) world.deeds.emit(player, 'level', level, 1);
}

const experienceNeeded = (level: number): number => Q_character.Get(level)?.q_exp.ToNumber() ?? 0;
const isMaxLevel = (level: number): boolean => !Q_character.Get(level + 1);

/** True at the end of the last level: more experience has no effect. */
export const hasMaxExperience = ({ level, exp }: Role): boolean => isMaxLevel(level) && exp >= experienceNeeded(level);

/**
 * Experience counts within the level. A new level restores all life. Residents gain none, since those for contests and
 * dungeons are chosen by the level that they have in the table.
 */
export function gainExperience(who: Who, amount: number, reason = 0): void {
  const { id, world } = roleOf(who);
  if (id < firstPlayerId) return;
  // `byId` marks the role as changed, so that it is saved.
  const role = world.roles.byId(id)!;
  const player = world.playerOf(role);
  const before = role.level;
  role.exp += Math.round(amount);
  while (!isMaxLevel(role.level) && role.exp >= experienceNeeded(role.level)) {
    role.exp -= experienceNeeded(role.level);
    role.level++;
  }
  if (isMaxLevel(role.level)) role.exp = Math.min(role.exp, experienceNeeded(role.level));
  player?.send(new ResPlayerAddExpMessage({ exp: role.exp, reason }));
  if (role.level === before) return;
  if (player) broadcastBasicAttribute(player, basicAttribute.level, role.level);
  updateAttributes(role);
  // Dead players have to revive first.
  if (role.hp) role.hp = maxHpOf(role);
  if (!player) {
    missedLevels(role).from ||= before;
    return;
  }
  broadcastBasicAttribute(player, basicAttribute.hp, role.hp);
  emitLevelDeeds(player, before);
}

export const idOf = (who: Who): Long => new Long(roleOf(who).id);
