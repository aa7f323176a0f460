import { residents } from '../tables/residents.ts';
import { cellsBetween } from './combat.ts';
import type { Ground } from './module.ts';
import type { Monster } from './monster.ts';
import type { Player } from './player.ts';
import { Robot } from './robot.ts';
import type { Role } from './role.ts';
import { trailReach } from './trail.ts';

/** One of the world's own people who goes into a dungeon with somebody, and strikes at whoever is nearest there. */
export class Fellow extends Robot {
  friend: Player | null = null;

  /** He stands beside his friend; nobody comes who is busy elsewhere. */
  static comes(ground: Ground, role: Role, friend: Player): Fellow | null {
    if (ground.world.here(role)) return null;
    const { x, y } = friend.at(ground.world.now);
    Object.assign(role, { map: friend.line!.map.q_map_id, x, y });
    const { name, job } = residents.find((one) => one.name === role.name)!;
    const fellow = new Fellow(ground, name, job);
    fellow.friend = friend;
    fellow.player.isHelping = true;
    return fellow;
  }

  override live(now: number): void {
    if (this.player.goal || this.player.role!.hp) super.live(now);
  }

  protected override fight(now: number): void {
    const { player, friend } = this;
    const at = player.at(now);
    let best: Monster | undefined;
    let least = trailReach;
    for (const monster of player.line!.monsters) {
      const cells = monster.hp > 0 ? cellsBetween(at, monster.at(now)) : least;
      if (cells < least) [best, least] = [monster, cells];
    }
    if (best) this.attack(best, now);
    // The next ones are far away: he is where his friend is.
    else if (friend?.line === player.line && cellsBetween(at, friend!.at(now)) > trailReach / 2)
      this.ground.world.changeMap(player, { map: player.role!.map, ...friend!.at(now) }, player.line!);
  }
}
