import { ResReviveSuccessMessage } from '../../src/game/module/player/playerMessages.ts';
import { buffIds } from '../tables/skillIds.ts';
import { giveBuff } from './buffs.ts';
import { base, showBase } from './growth.ts';
import type { Player } from './player.ts';
import { lifeOf } from './strength.ts';

export function setLife(player: Player, hp: number): void {
  player.role!.hp = Math.round(Math.min(lifeOf(player), hp));
  showBase(player, base.hp, player.role!.hp);
}

/** Seconds until somebody gets up by himself, where others fight on meanwhile; 0 where it is his choice. */
export function risesAfter(player: Player): number {
  const { world, map } = player.line!;
  return world.runs.of(player.role!)?.isBeaten ? 0 : map.q_rose_resurrection;
}

/** Whether he may pay to stand up where he lies: not while others fight on, nor in a run that is lost with him. */
export const mayRiseHere = (player: Player): boolean =>
  !risesAfter(player) && !player.line!.world.runs.of(player.role!)?.isBeaten;

/** Whole again, and safe for a moment. */
export function standUp(player: Player): void {
  player.show(new ResReviveSuccessMessage({ personId: player.id }));
  setLife(player, lifeOf(player));
  giveBuff(player, buffIds.protection);
}
