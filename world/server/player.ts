import { Long } from '../../src/engine/net/long.ts';
import type { Message } from '../../src/game/net/protocol.ts';
import type { Account } from './accounts.ts';
import type { MapLine } from './mapLine.ts';
import type { Point } from './maps.ts';
import type { Peer } from './peer.ts';
import type { Role, Spot } from './role.ts';
import { Walk } from './walk.ts';

/** Pixels per second on one's own feet. */
const walkingSpeed = 230;

/** Messages take their time, so that a client seems to be early now and then. */
export const mostLead = 150;

/** Who is on a line; the modules keep their state with him. */
export class Player {
  account: Account | null = null;
  id = new Long(0);
  /** Where he stands; null while his client loads a map. */
  line: MapLine | null = null;
  /** Where he will stand once it has. */
  goal: { line: MapLine; spot: Spot } | null = null;
  /** The client knows its own role. */
  isIntroduced = false;
  walk = Walk.standing({ x: 0, y: 0 }, 0);
  speed = walkingSpeed;
  /** How far he may still be ahead of his pace, in pixels. */
  lead = mostLead;
  /** A transfer takes who walks into it, not who stands in it. */
  isAtTransfer = false;

  constructor(readonly peer: Peer) {}

  get role(): Role | null {
    return this.account?.role ?? null;
  }

  at(now: number): Point {
    const { x, y } = this.walk.at(now);
    return { x: Math.round(x), y: Math.round(y) };
  }

  send(message: Message): void {
    this.peer.send(message);
  }
}
