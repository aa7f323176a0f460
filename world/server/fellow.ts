import { residents } from '../tables/residents.ts';
import { cellsBetween } from './combat.ts';
import type { Ground } from './module.ts';
import type { Monster } from './monster.ts';
import { Robot } from './robot.ts';
import type { Role, Spot } from './role.ts';

/** One of the world's own people who goes into a dungeon with somebody, and strikes at whoever is nearest there. */
export class Fellow extends Robot {
  static comes(ground: Ground, role: Role, { map, x, y }: Spot): Fellow | null {
    if (ground.world.here(role)) return null;
    Object.assign(role, { map, x, y });
    const { name, job } = residents.find((one) => one.name === role.name)!;
    return new Fellow(ground, name, job);
  }

  override live(now: number): void {
    if (this.player.goal || this.player.role!.hp) super.live(now);
  }

  protected override fight(now: number): void {
    const at = this.player.at(now);
    let best: Monster | undefined;
    let least = Number.POSITIVE_INFINITY;
    for (const monster of this.player.line!.monsters) {
      const cells = monster.hp > 0 ? cellsBetween(at, monster.at(now)) : least;
      if (cells < least) [best, least] = [monster, cells];
    }
    if (best) this.attack(best, now);
  }
}
