import type { Resident } from '../tables/residents.ts';
import { cellsBetween, type Fighter, isAlive } from './combat.ts';
import { Fencer } from './fencer.ts';
import type { MapLine } from './mapLine.ts';
import type { Ground } from './module.ts';
import type { Player } from './player.ts';
import type { Spot } from './role.ts';

const thinksEvery = 400;
/** After a duel he leaves players alone for a while, as long as they do the same. */
const peace = 20_000;

/** One of the world's own people who has come to a contest: he hunts there, and now and then he challenges somebody. */
export class Contender extends Fencer {
  private nextThought = 0;
  private nextDuel: number;
  private rival: Player | null = null;

  static comes(ground: Ground, resident: Resident, line: MapLine, spot: Spot): Contender | null {
    const role = ground.world.people.byName(resident.name);
    return role && !ground.world.here(role) ? new Contender(ground, resident, line, spot) : null;
  }

  private constructor(
    ground: Ground,
    { name, job }: Resident,
    readonly line: MapLine,
    spot: Spot,
  ) {
    super(ground, name, job);
    this.nextDuel = ground.world.now + peace;
    ground.world.changeMap(this.player, spot, line);
    this.arrive();
  }

  /** Whoever strikes him has his whole attention. */
  answer(by: Player): void {
    this.rival = by;
  }

  live(now: number): void {
    const { player, line } = this;
    if (player.goal) this.arrive();
    if (now < this.nextThought || player.line !== line || !isAlive(player)) return;
    this.nextThought = now + thinksEvery * (1 + Math.random());
    if (this.rival && (!isAlive(this.rival) || this.rival.line !== line)) {
      this.rival = null;
      this.nextDuel = now + peace;
    }
    const target = this.rival ?? this.choose(now);
    if (target) this.attack(target, now);
  }

  private choose(now: number): Fighter | undefined {
    const { player, line } = this;
    const at = player.at(now);
    const Near = (all: readonly Fighter[]) =>
      all
        .filter((one) => one !== player && isAlive(one))
        .sort((a, b) => cellsBetween(at, a.at(now)) - cellsBetween(at, b.at(now)))[0];
    if (now >= this.nextDuel) this.rival = (Near([...line.players]) as Player | undefined) ?? null;
    return this.rival ?? Near(line.monsters);
  }
}
