import { entranceOf, firstMapId } from './maps.ts';
import type { StoreEntry } from './store.ts';
import type { World } from './world.ts';

export interface Spot {
  map: number;
  x: number;
  y: number;
}

/**
 * A character as it is kept, whether its player is here or away. Places are map pixels. What features know of it, they
 * keep beside it (`kept`).
 */
export class Role implements Spot {
  name = '';
  /** The name of its account. */
  account = '';
  job = 0;
  level = 1;
  exp = 0;
  hp = 0;
  /** 怒气, for the big skills. */
  rage = 0;
  dir = 4;
  map = 0;
  x = 0;
  y = 0;
  /** Where the player was on the last open land (`KindOfMap`). */
  before: Spot | null = null;
  /**
   * Where the player was before entering a dungeon: on open land, or in a boss's lair or valley. It stays after the
   * return, until the player goes to another map.
   */
  beforeDungeon: Spot | null = null;
  /** When it was created, and last in the game, in milliseconds since 1970. */
  born = 0;
  seen = 0;
  readonly #world: World;
  /** What features keep of it, by their names. */
  readonly #states = new Map<string, StoreEntry>();

  constructor(
    world: World,
    readonly id: number,
  ) {
    this.#world = world;
    Object.assign(this, entranceOf(firstMapId));
  }

  get world(): World {
    return this.#world;
  }

  state<T extends object>(name: string, initial: () => T): T {
    const { store } = this.#world;
    let entry = this.#states.get(name);
    if (!entry) {
      entry = store.findOrCreateEntry(`role/${this.id}/${name}`, initial);
      this.#states.set(name, entry);
    }
    return store.markTouched(entry) as T;
  }
}
