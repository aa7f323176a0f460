import { Position } from '../../src/engine/net/position.ts';
import { Q_npc } from '../../src/game/data/bean/npcs.ts';
import { Q_skill_model } from '../../src/game/data/bean/skills.ts';
import { ResMonsterRunPositionsMessage, ResMonsterStopMessage } from '../../src/game/module/map/mapMessages.ts';
import { ResMonsterSpeedChangeMessage } from '../../src/game/module/monster/monsterMessages.ts';
import { isStunned } from './buffs.ts';
import { isAlive, isStriking } from './combat.ts';
import type { MapLine } from './mapLine.ts';
import { cellOf, isOpen } from './maps.ts';
import type { Monster } from './monster.ts';
import type { Player } from './player.ts';
import { perform } from './prowess.ts';
import { away, beside, type Cell, isHunting, Trail } from './trail.ts';

/** How a kind makes enemies (`q_evasive_style`). */
const style = { hunter: 0, defender: 1, tame: 2 };
const thinksEvery = 300;
const ordinary = 1;
const rival = 2;
const guildBeast = 5;
/** In cells: who is nearer to somebody may be talking to him. */
const earshot = 5;
/** In ms, until a leader's wounds close after a victory. */
const grace = 120_000;
/** Or who fights like one. */
export const isLeader = ({ row }: Monster) => row.q_monster_type !== ordinary;
/** Cells between a leader and whom he fights, so that both are seen; his arms are longer by one. */
const abreast = 3;
const reachOf = (monster: Monster, { q_range_limit: reach }: Q_skill_model) => reach + Number(isLeader(monster));
/** Until that level a crowd takes turns with somebody: so many ms lie between two blows. */
const seasoned = 30;
const turn = 600;
/** Between coming near and the first blow. */
const windUp = 350;

/** All monsters of a line: whom they notice, how they come to him, and when they give up. */
export class Hunt {
  /** Where everybody stands who can be hunted now. */
  private readonly quarries = new Map<Player, Cell>();
  private readonly trails = new Map<Player, Trail>();
  /** When somebody may be struck again. */
  private readonly turns = new WeakMap<Player, number>();
  private people: Cell[] | null = null;
  /** By the number of the cell: everybody's is asked for at each beat. */
  private readonly wild = new Map<number, boolean>();

  constructor(private readonly line: MapLine) {}

  live(now: number): void {
    if (!this.line.monsters.length) return;
    this.look(now);
    for (const monster of this.line.monsters) {
      if (!monster.hp) continue;
      if (monster.prey) this.pursue(monster, now);
      else if (monster.isHomebound) monster.isHomebound = monster.isWalking(now);
      else if (!this.notice(monster, now) && monster.stroll(now)) this.tellWay(monster, now);
    }
  }

  private look(now: number): void {
    const { line, quarries, trails } = this;
    for (const player of quarries.keys()) if (!line.players.has(player)) quarries.delete(player);
    for (const player of line.players) {
      const { x, y } = player.at(now);
      const cell: Cell = [cellOf(x), cellOf(y)];
      if ((!line.isPeopled || this.isWild(cell) || isStriking(player, now)) && isAlive(player))
        quarries.set(player, cell);
      else quarries.delete(player);
    }
    for (const player of trails.keys()) if (!quarries.has(player)) trails.delete(player);
  }

  /** Whoever stands there may be set upon. */
  isWild(cell: Cell): boolean {
    const { grid } = this.line;
    const number = cell[1] * grid.width + cell[0];
    let isWild = this.wild.get(number);
    if (isWild === undefined) {
      isWild = isHunting(grid, cell) && !this.isInCompany(cell);
      this.wild.set(number, isWild);
    }
    return isWild;
  }

  /** Nobody is torn from a talk: beasts keep away from people, unless they are struck. */
  private isInCompany(cell: Cell): boolean {
    this.people ??= this.line.npcs
      .filter(({ npcModelId }) => !Q_npc.Get(npcModelId)?.q_collecttime)
      .map(({ x, y }) => [cellOf(x), cellOf(y)]);
    return this.people.some((one) => away(one, cell) < earshot);
  }

  /** Made when the first hunter needs it, and anew when the prey has moved on. */
  private trailTo(player: Player, cell: Cell): Trail {
    const known = this.trails.get(player);
    if (known && !away(known.goal, cell)) return known;
    const trail = new Trail(this.line.grid, cell);
    this.trails.set(player, trail);
    return trail;
  }

  private notice(monster: Monster, now: number): boolean {
    const { q_evasive_style: habit, q_eyeshot: sight } = monster.row;
    if (habit !== style.hunter || now < monster.nextThought) return false;
    monster.nextThought = now + thinksEvery;
    for (const [player, cell] of this.quarries)
      if (away(monster.cell, cell) <= sight && !monster.spares?.(player)) {
        this.rouse(monster, player);
        return true;
      }
    return false;
  }

  /** Whoever wounds it becomes its prey, unless it has one. */
  rouse(monster: Monster, by: Player): void {
    if (monster.prey || monster.row.q_evasive_style === style.tame) return;
    monster.isHomebound = false;
    monster.prey = by;
    monster.nextThought = 0;
    this.tellPace(monster);
  }

  /** Who lives there goes no further, unless it is to turn back to somebody near his home; who has come to fight stays with it. */
  private isTooFar({ cell, home, row }: Monster, prey: Cell): boolean {
    return this.line.isPeopled && Math.min(away(cell, home), away(prey, home)) > row.q_pursuit;
  }

  private pursue(monster: Monster, now: number): void {
    const prey = monster.prey!;
    const cell = this.quarries.get(prey);
    if (!cell || this.isTooFar(monster, cell)) {
      this.giveUp(monster, now);
      return;
    }
    if (isStunned(monster)) {
      if (monster.halt(now)) this.tellWay(monster, now);
      return;
    }
    if (now < monster.busyUntil) return;
    const skill = Q_skill_model.Get(monster.intent)!;
    const reach = reachOf(monster, skill);
    const isNear = away(monster.cell, cell) <= reach;
    if (now >= monster.nextThought) {
      monster.nextThought = now + thinksEvery;
      this.move(monster, prey, cell, reach, now);
    }
    if (!isNear) monster.nextStrike = Math.max(monster.nextStrike, now + windUp);
    else if (!monster.isWalking(now) && now >= monster.nextStrike && this.hasTurn(monster, prey, now))
      perform(monster, prey, skill);
  }

  private hasTurn(monster: Monster, prey: Player, now: number): boolean {
    if (!this.line.isPeopled || isLeader(monster) || prey.role!.level >= seasoned) return true;
    if (now < (this.turns.get(prey) ?? 0)) return false;
    // Who strikes back means the one whom he has chosen: that one mustn't only stand there.
    const waitsLonger = (other: Monster) =>
      other.prey === prey &&
      other.hp > 0 &&
      other.nextStrike < monster.nextStrike &&
      now >= other.busyUntil &&
      !other.isWalking(now) &&
      !isStunned(other);
    if (this.line.monsters.some(waitsLonger)) return false;
    this.turns.set(prey, now + turn);
    return true;
  }

  private move(monster: Monster, prey: Player, cell: Cell, reach: number, now: number): void {
    if (away(monster.cell, cell) > reach) {
      const way = this.trailTo(prey, cell).from(monster.ahead(now), (at) => away(at, cell) <= reach);
      monster.go(way, now);
      if (monster.isWalking(now)) this.tellWay(monster, now);
    } else if (
      monster.isWalking(now)
        ? !isLeader(monster) && monster.halt(now)
        : this.showItself(monster, cell, reach, now) || this.stepAside(monster, cell, reach, now)
    )
      this.tellWay(monster, now);
  }

  /** A leader neither hides behind his prey nor covers it: he goes to its side. */
  private showItself(monster: Monster, prey: Cell, reach: number, now: number): boolean {
    const [column] = monster.cell;
    const apart = Math.min(abreast, Math.floor(reach));
    if (!isLeader(monster) || Math.abs(column - prey[0]) >= apart) return false;
    const side = column < prey[0] ? -1 : 1;
    for (const way of [side, -side]) {
      const place: Cell = [prey[0] + way * apart, prey[1]];
      if (!isHunting(this.line.grid, place) || this.isCrowded(monster, place)) continue;
      const steps = Trail.between(this.line.grid, monster.ahead(now), place);
      if (!steps.length || steps.length > 2 * abreast) continue;
      monster.go(steps, now);
      return true;
    }
    return false;
  }

  /** Two don't stand in one place: who came second looks at one after the other beside it, for one from which it can strike. */
  private stepAside(monster: Monster, prey: Cell, reach: number, now: number): boolean {
    if (away(monster.cell, prey) >= 1 && !this.isCrowded(monster, monster.cell)) return false;
    const dir = Math.floor(Math.random() * 8);
    const cell = beside(monster.cell, dir);
    const distance = away(cell, prey);
    if (distance < 1 || distance > reach || !isOpen(this.line.grid, cell[0], cell[1]) || this.isCrowded(monster, cell))
      return false;
    monster.go([dir], now);
    return true;
  }

  private isCrowded(monster: Monster, cell: Cell): boolean {
    return this.line.monsters.some((other) => other !== monster && other.hp > 0 && other.endsAt(cell));
  }

  /** It turns to the next who has hurt it, or goes home and is whole again; whoever has lost his line is waited for. */
  private giveUp(monster: Monster, now: number): void {
    const { world } = this.line;
    const enemies = [...monster.wounds.keys()];
    const next = enemies
      .map((role) => world.here(role))
      .find((player) => {
        const cell = player && this.quarries.get(player);
        return cell && !this.isTooFar(monster, cell);
      });
    // In a dungeon his companions fight on while he gets up.
    const companion = enemies.length && !this.line.isPeopled && [...this.quarries.keys()].find((one) => one.isHelping);
    if (next || companion) {
      monster.prey = next ?? (companion as Player);
      return;
    }
    if (enemies.some((role) => world.isAwaited(role))) {
      if (monster.halt(now)) this.tellWay(monster, now);
      return;
    }
    const { q_monster_type: kind, q_speed: speed } = monster.row;
    // A gate or a flag doesn't heal faster than a leader.
    const isPatient = kind === rival || kind === guildBeast || !speed;
    const hasWon = isPatient && monster.prey?.role?.hp === 0;
    monster.forget();
    this.tellPace(monster);
    if (monster.hp < monster.maxHp) {
      if (hasWon) this.keepWounds(monster);
      else this.line.setLife(monster, monster.maxHp);
    }
    this.sendHome(monster, now);
  }

  /** Whom he has beaten may come back in time and end what he has begun. */
  private keepWounds(monster: Monster): void {
    this.line.world.after(null, grace, () => {
      if (monster.hp && !monster.prey && monster.hp < monster.maxHp) this.line.setLife(monster, monster.maxHp);
    });
  }

  private sendHome(monster: Monster, now: number): void {
    monster.isHomebound = true;
    monster.go(Trail.between(this.line.grid, monster.ahead(now), monster.home), now);
    if (monster.endsAt(monster.home)) {
      this.tellWay(monster, now);
      return;
    }
    // No way leads back.
    monster.putAt(monster.home);
    const { x, y } = monster.at(now);
    monster.show(new ResMonsterStopMessage({ monsterId: monster.id, position: new Position(x, y) }));
  }

  private tellPace(monster: Monster): void {
    monster.show(new ResMonsterSpeedChangeMessage({ monsterId: monster.id, speed: monster.speed }));
  }

  private tellWay(monster: Monster, now: number): void {
    const { x, y } = monster.at(now);
    const positions = monster.steps(now);
    const message = { monsterId: monster.id, position: new Position(x, y), positions };
    monster.show(new ResMonsterRunPositionsMessage(message));
  }
}
