import { Position } from '../../src/engine/net/position.ts';
import { Q_npc } from '../../src/game/data/bean/npcs.ts';
import { Q_skill_model } from '../../src/game/data/bean/skills.ts';
import { ResMonsterRunPositionsMessage, ResMonsterStopMessage } from '../../src/game/module/map/mapMessages.ts';
import { ResMonsterSpeedChangeMessage } from '../../src/game/module/monster/monsterMessages.ts';
import { isStunned } from './buffs.ts';
import { isAlive, isStriking } from './combat.ts';
import type { MapLine } from './mapLine.ts';
import { cellOf, isOpenCell } from './maps.ts';
import type { Monster } from './monster.ts';
import type { Player } from './player.ts';
import { useSkill } from './prowess.ts';
import { type Cell, cellDistance, FlowField, isHuntingGround, neighbourCell } from './trail.ts';

/** How a monster starts fights (`q_evasive_style`). */
const style = { hunter: 0, defender: 1, tame: 2 };
const thinkEveryMs = 300;
// `Q_monster.q_monster_type`
const ordinary = 1;
const elite = 2;
const guildBoss = 5;
/** Monsters don't attack players within this many cells of an NPC, who may be talking to it. */
const talkRange = 5;
/** How long a boss that has killed a player keeps its wounds. */
const keepWoundsMs = 120_000;
/** True for elites and all kinds of bosses. */
export const isBoss = ({ row }: Monster) => row.q_monster_type !== ordinary;
/** A boss stands this many cells beside its target, so that both are seen. Its skills reach a cell farther. */
const bossDistance = 3;
const reachOf = (monster: Monster, { q_range_limit: reach }: Q_skill_model) => reach + Number(isBoss(monster));
/** Below this level, ordinary monsters attack a player one at a time, with this pause. */
const beginnerLevels = 30;
const turnMs = 600;
/** Between arriving and the first attack. */
const firstAttackDelayMs = 350;

/** The monsters of a map copy: whom they notice, how they chase, and when they give up. */
export class Hunt {
  /** The players who can be attacked now, with their cells. */
  private readonly targets = new Map<Player, Cell>();
  private readonly trails = new Map<Player, FlowField>();
  /** When an ordinary monster may attack a player again. */
  private readonly turns = new WeakMap<Player, number>();
  private people: Cell[] | null = null;
  /** Results of `isWild` by the number of the cell: every tick asks for every player's. */
  private readonly wildCells = new Map<number, boolean>();

  constructor(private readonly line: MapLine) {}

  live(now: number): void {
    if (!this.line.monsters.length) return;
    this.updateTargets(now);
    for (const monster of this.line.monsters) {
      if (!monster.hp) continue;
      if (monster.prey) this.pursue(monster, now);
      else if (monster.isHomebound) monster.isHomebound = monster.isWalking(now);
      else if (!this.findTarget(monster, now) && monster.stroll(now)) this.sendPath(monster, now);
    }
  }

  private updateTargets(now: number): void {
    const { line, targets, trails } = this;
    for (const player of targets.keys()) if (!line.players.has(player)) targets.delete(player);
    for (const player of line.players) {
      const { x, y } = player.at(now);
      const cell: Cell = [cellOf(x), cellOf(y)];
      if ((!line.isPeopled || this.isWild(cell) || isStriking(player, now)) && isAlive(player))
        targets.set(player, cell);
      else targets.delete(player);
    }
    for (const player of trails.keys()) if (!targets.has(player)) trails.delete(player);
  }

  /** True if monsters may attack players in this cell. */
  isWild(cell: Cell): boolean {
    const { grid } = this.line;
    const number = cell[1] * grid.width + cell[0];
    let isWild = this.wildCells.get(number);
    if (isWild === undefined) {
      isWild = isHuntingGround(grid, cell) && !this.isNearNpc(cell);
      this.wildCells.set(number, isWild);
    }
    return isWild;
  }

  /** Monsters don't interrupt a talk, unless they are attacked. */
  private isNearNpc(cell: Cell): boolean {
    this.people ??= this.line.npcs
      .filter(({ npcModelId }) => !Q_npc.Get(npcModelId)?.q_collecttime)
      .map(({ x, y }) => [cellOf(x), cellOf(y)]);
    return this.people.some((one) => cellDistance(one, cell) < talkRange);
  }

  /** The paths to a player, for all monsters that chase it. They are searched again when the player has moved. */
  private trailTo(player: Player, cell: Cell): FlowField {
    const known = this.trails.get(player);
    if (known && !cellDistance(known.goal, cell)) return known;
    const trail = new FlowField(this.line.grid, cell);
    this.trails.set(player, trail);
    return trail;
  }

  private findTarget(monster: Monster, now: number): boolean {
    const { q_evasive_style: habit, q_eyeshot: sight } = monster.row;
    if (habit !== style.hunter || now < monster.nextThought) return false;
    monster.nextThought = now + thinkEveryMs;
    for (const [player, cell] of this.targets)
      if (cellDistance(monster.cell, cell) <= sight && !monster.spares?.(player)) {
        this.rouse(monster, player);
        return true;
      }
    return false;
  }

  /** Makes a player the monster's target, unless it has one already or never fights. */
  rouse(monster: Monster, by: Player): void {
    if (monster.prey || monster.row.q_evasive_style === style.tame) return;
    monster.isHomebound = false;
    monster.prey = by;
    monster.nextThought = 0;
    this.sendSpeed(monster);
  }

  /** True if monster and target are both too far from its home. In a dungeon it never is. */
  private isTooFar({ cell, home, row }: Monster, prey: Cell): boolean {
    return this.line.isPeopled && Math.min(cellDistance(cell, home), cellDistance(prey, home)) > row.q_pursuit;
  }

  private pursue(monster: Monster, now: number): void {
    const prey = monster.prey!;
    const cell = this.targets.get(prey);
    if (!cell || this.isTooFar(monster, cell)) {
      this.giveUp(monster, now);
      return;
    }
    if (isStunned(monster)) {
      if (monster.halt(now)) this.sendPath(monster, now);
      return;
    }
    if (now < monster.busyUntil) return;
    const skill = Q_skill_model.Get(monster.intent)!;
    const reach = reachOf(monster, skill);
    const isNear = cellDistance(monster.cell, cell) <= reach;
    if (now >= monster.nextThought) {
      monster.nextThought = now + thinkEveryMs;
      this.moveToward(monster, prey, cell, reach, now);
    }
    if (!isNear) monster.nextStrike = Math.max(monster.nextStrike, now + firstAttackDelayMs);
    else if (!monster.isWalking(now) && now >= monster.nextStrike && this.hasTurn(monster, prey, now))
      useSkill(monster, prey, skill);
  }

  private hasTurn(monster: Monster, prey: Player, now: number): boolean {
    if (!this.line.isPeopled || isBoss(monster) || prey.role!.level >= beginnerLevels) return true;
    if (now < (this.turns.get(prey) ?? 0)) return false;
    // The one that has waited longest goes first, so that none only stands there.
    const waitsLonger = (other: Monster) =>
      other.prey === prey &&
      other.hp > 0 &&
      other.nextStrike < monster.nextStrike &&
      now >= other.busyUntil &&
      !other.isWalking(now) &&
      !isStunned(other);
    if (this.line.monsters.some(waitsLonger)) return false;
    this.turns.set(prey, now + turnMs);
    return true;
  }

  private moveToward(monster: Monster, prey: Player, cell: Cell, reach: number, now: number): void {
    if (cellDistance(monster.cell, cell) > reach) {
      const way = this.trailTo(prey, cell).pathFrom(monster.ahead(now), (at) => cellDistance(at, cell) <= reach);
      monster.go(way, now);
      if (monster.isWalking(now)) this.sendPath(monster, now);
    } else if (
      monster.isWalking(now)
        ? !isBoss(monster) && monster.halt(now)
        : this.moveBeside(monster, cell, reach, now) || this.stepAside(monster, cell, reach, now)
    )
      this.sendPath(monster, now);
  }

  /** Moves a boss to the side of its target, so that neither hides the other. */
  private moveBeside(monster: Monster, prey: Cell, reach: number, now: number): boolean {
    const [column] = monster.cell;
    const apart = Math.min(bossDistance, Math.floor(reach));
    if (!isBoss(monster) || Math.abs(column - prey[0]) >= apart) return false;
    const side = column < prey[0] ? -1 : 1;
    for (const way of [side, -side]) {
      const place: Cell = [prey[0] + way * apart, prey[1]];
      if (!isHuntingGround(this.line.grid, place) || this.isCrowded(monster, place)) continue;
      const steps = FlowField.pathBetween(this.line.grid, monster.ahead(now), place);
      if (!steps.length || steps.length > 2 * bossDistance) continue;
      monster.go(steps, now);
      return true;
    }
    return false;
  }

  /** Moves to a neighbouring cell if somebody else stands in this one. It is chosen at random, and may be no good. */
  private stepAside(monster: Monster, prey: Cell, reach: number, now: number): boolean {
    if (cellDistance(monster.cell, prey) >= 1 && !this.isCrowded(monster, monster.cell)) return false;
    const dir = Math.floor(Math.random() * 8);
    const cell = neighbourCell(monster.cell, dir);
    const distance = cellDistance(cell, prey);
    if (
      distance < 1 ||
      distance > reach ||
      !isOpenCell(this.line.grid, cell[0], cell[1]) ||
      this.isCrowded(monster, cell)
    )
      return false;
    monster.go([dir], now);
    return true;
  }

  private isCrowded(monster: Monster, cell: Cell): boolean {
    return this.line.monsters.some((other) => other !== monster && other.hp > 0 && other.endsAt(cell));
  }

  /** Turns to the next player who has hurt the monster, waits for lost connections, or sends it home to heal. */
  private giveUp(monster: Monster, now: number): void {
    const { world } = this.line;
    const enemies = [...monster.wounds.keys()];
    const next = enemies
      .map((role) => world.here(role))
      .find((player) => {
        const cell = player && this.targets.get(player);
        return cell && !this.isTooFar(monster, cell);
      });
    // In a dungeon the helpers fight on until the player is up again.
    const companion = enemies.length && !this.line.isPeopled && [...this.targets.keys()].find((one) => one.isHelping);
    if (next || companion) {
      monster.prey = next ?? (companion as Player);
      return;
    }
    if (enemies.some((role) => world.isAwaited(role))) {
      if (monster.halt(now)) this.sendPath(monster, now);
      return;
    }
    const { q_monster_type: kind, q_speed: speed } = monster.row;
    // Gates and flags don't move. They keep their wounds, like bosses.
    const isPatient = kind === elite || kind === guildBoss || !speed;
    const hasWon = isPatient && monster.prey?.role?.hp === 0;
    monster.forget();
    this.sendSpeed(monster);
    if (monster.hp < monster.maxHp) {
      if (hasWon) this.healLater(monster);
      else this.line.setLife(monster, monster.maxHp);
    }
    this.sendHome(monster, now);
  }

  /** Gives a killed player the time to come back and end the fight. */
  private healLater(monster: Monster): void {
    this.line.world.after(null, keepWoundsMs, () => {
      if (monster.hp && !monster.prey && monster.hp < monster.maxHp) this.line.setLife(monster, monster.maxHp);
    });
  }

  private sendHome(monster: Monster, now: number): void {
    monster.isHomebound = true;
    monster.go(FlowField.pathBetween(this.line.grid, monster.ahead(now), monster.home), now);
    if (monster.endsAt(monster.home)) {
      this.sendPath(monster, now);
      return;
    }
    // There is no path back.
    monster.putAt(monster.home);
    const { x, y } = monster.at(now);
    monster.show(new ResMonsterStopMessage({ monsterId: monster.id, position: new Position(x, y) }));
  }

  private sendSpeed(monster: Monster): void {
    monster.show(new ResMonsterSpeedChangeMessage({ monsterId: monster.id, speed: monster.speed }));
  }

  private sendPath(monster: Monster, now: number): void {
    const { x, y } = monster.at(now);
    const positions = monster.steps(now);
    const message = { monsterId: monster.id, position: new Position(x, y), positions };
    monster.show(new ResMonsterRunPositionsMessage(message));
  }
}
