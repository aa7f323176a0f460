import { ResReviveSuccessMessage } from '../../src/game/module/player/playerMessages.ts';
import { EnumZoneType } from '../../src/game/module/zone/enumZoneType.ts';
import { buffIds } from '../tables/skillIds.ts';
import { maxHpOf } from './attributes.ts';
import { giveBuff } from './buffs.ts';
import { basicAttribute, broadcastBasicAttribute } from './experience.ts';
import type { Player } from './player.ts';

/** Kinds of dungeons in which all players fight each other. */
const warZoneTypes: readonly number[] = [
  EnumZoneType.TYPE_SWORD,
  EnumZoneType.TYPE_KINGGUID,
  EnumZoneType.TYPE_KINGNEUTRAL,
];

export function setHp(player: Player, hp: number): void {
  player.role!.hp = Math.round(Math.min(maxHpOf(player), hp));
  broadcastBasicAttribute(player, basicAttribute.hp, player.role!.hp);
}

/** Seconds until a dead player revives by itself, where others fight on meanwhile; 0 where the player decides. */
export function autoReviveSeconds(player: Player): number {
  const { world, map } = player.line!;
  return world.runs.of(player.role!)?.isWipedOut ? 0 : map.q_rose_resurrection;
}

/** True if the player may pay to revive on the spot: not where it happens by itself, nor in a lost dungeon. */
export const canReviveHere = (player: Player): boolean =>
  !autoReviveSeconds(player) && !player.line!.world.runs.of(player.role!)?.isWipedOut;

/** Revives a player with full life, and protects the player for a moment, except in wars. */
export function revive(player: Player): void {
  player.broadcast(new ResReviveSuccessMessage({ personId: player.id }));
  setHp(player, maxHpOf(player));
  if (!warZoneTypes.includes(player.line!.map.q_mapzone_type)) giveBuff(player, buffIds.protection);
}
