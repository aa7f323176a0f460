import { kept } from './kept.ts';
import type { Player } from './player.ts';
import type { Role } from './role.ts';
import type { Deed } from './world.ts';

/** Deeds of a role whose connection was lost meanwhile. Quests and achievements count them after the next login. */
const missedDeeds = kept('missedDeeds', () => ({ list: [] as { deed: Deed; detail: number }[] }));

/** Emits something that a role has done, also with others who went on without it. */
export function emitDeed(role: Role, deed: Deed, detail: number): void {
  const player = role.world.playerOf(role);
  if (player) role.world.deeds.emit(player, deed, detail, 1);
  else missedDeeds(role).list.push({ deed, detail });
}

export function emitMissedDeeds(player: Player): void {
  for (const { deed, detail } of missedDeeds(player).list.splice(0)) emitDeed(player.role!, deed, detail);
}
