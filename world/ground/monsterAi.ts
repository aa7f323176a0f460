import { Position } from '../../src/engine/net/position.ts';
import { Q_npc } from '../../src/game/data/bean/npcs.ts';
import { Q_skill_model } from '../../src/game/data/bean/skills.ts';
import { ResChangePositionMessage, ResMonsterRunPositionsMessage } from '../../src/game/module/map/mapMessages.ts';
import { isStunned } from './buffs.ts';
import { hasJustAttacked, isAlive, isStriking } from './combat.ts';
import { type Cell, cellDistance, FlowField, isOpenToMonsters } from './flowField.ts';
import type { MapLine } from './mapLine.ts';
import { cellOf, isOpenCell } from './maps.ts';
import type { Monster } from './monster.ts';
import { chooseNextSkill, isEliteOrBoss, ordinaryReachOf, reachCellsOf, useSkill } from './monsterSkills.ts';
import type { Player } from './player.ts';

/** How a monster starts fights (`q_evasive_style`). */
const aggression = { hunter: 0, defender: 1, tame: 2 };
const planEveryMs = 300;
/** Monsters don't attack players within this many cells of an NPC, who may be talking to it. */
const npcProtectionCells = 5;
/** How long elites and bosses take from 0 to full HP while no enemy is within reach. Other monsters heal at once. */
const recoveryMs = 300_000;
const recoverEveryMs = 1000;
/** A boss stands this many cells beside its target, so that both are seen, or as far as its ordinary attack reaches. */
const bossDistanceCells = 3;
/** Monsters aim at where their target will be when the blow lands (`q_delay_time`). */
const blowDelayMs = 200;
/** No skill of players or monsters reaches farther. */
const maxReachCells = 9;
/** Below this level, ordinary monsters attack a player one at a time, with this pause. */
const beginnersBelowLevel = 30;
const attackTurnMs = 600;
/** So many ordinary monsters surround such a player. The others wait some steps away, or they would hide the player. */
const maxAroundBeginner = 4;
const waitingCells = 4;
/** Between arriving and the first attack. */
const firstAttackDelayMs = 350;

/** How far monsters step aside, in cells. */
const maxStepCells = 3;
const stepRange = Array.from({ length: 2 * maxStepCells + 1 }, (_, i) => i - maxStepCells);
/** Columns and rows to the cells nearby, the nearest first. */
const stepOffsets = stepRange
  .flatMap((columns) => stepRange.map((rows): Cell => [columns, rows]))
  .filter((offset) => offset.some(Boolean))
  .sort((one, other) => Math.hypot(...one) - Math.hypot(...other));

/**
 * True if a monster in this cell is drawn over its target: it stands on it, close beside it or just in front of it. Elites
 * and bosses may stand close beside it: where there is room, `moveBeside` has placed them farther away.
 */
const hidesTarget = ([column, row]: Cell, prey: Cell, isLarge: boolean): boolean =>
  Math.abs(column - prey[0]) <= (isLarge && row === prey[1] ? 0 : 1) && row >= prey[1] && row - prey[1] <= 2;

/** The monsters of a map copy: whom they notice, how they chase, and when they give up. */
export class MonsterAi {
  /**
   * The players who can be attacked now, with the cells where a blow would meet them, or the last open one of players who
   * are over a rock.
   */
  private readonly attackablePlayers = new Map<Player, Cell>();
  private readonly flowFields = new Map<Player, FlowField>();
  /** When an ordinary monster may attack a player again. */
  private readonly nextTurnAt = new WeakMap<Player, number>();
  private npcCells: Cell[] | null = null;
  /** Results of `isDangerousCell` by the number of the cell: every tick asks for every player's. */
  private readonly dangerCache = new Map<number, boolean>();

  constructor(private readonly line: MapLine) {}

  update(now: number): void {
    if (!this.line.monsters.length) return;
    this.updateTargets(now);
    for (const monster of this.line.monsters) {
      if (!monster.hp) continue;
      if (monster.recoveredAt !== null) this.recover(monster, monster.recoveredAt, now);
      if (monster.prey) this.continueChase(monster, now);
      else if (monster.isHomebound) monster.isHomebound = monster.isWalking(now);
      else if (!this.findTarget(monster, now) && monster.startStroll(now)) this.sendPath(monster, now);
    }
  }

  private updateTargets(now: number): void {
    const { line, attackablePlayers, flowFields } = this;
    for (const player of attackablePlayers.keys()) if (!line.players.has(player)) attackablePlayers.delete(player);
    for (const player of line.players) {
      const { x, y } = player.positionAt(now + blowDelayMs);
      const cell: Cell = [cellOf(x), cellOf(y)];
      if (!isAlive(player)) attackablePlayers.delete(player);
      // Leaps, and paths that cut a corner, lead over closed cells: those protect nobody.
      else if (!isOpenCell(line.grid, ...cell)) continue;
      else if (!line.isPopulated || this.isDangerousCell(cell) || hasJustAttacked(player, now))
        attackablePlayers.set(player, cell);
      else attackablePlayers.delete(player);
    }
    for (const player of flowFields.keys()) if (!attackablePlayers.has(player)) flowFields.delete(player);
  }

  /** True for players in a safe place who no longer attack. Struck there, they would strike back without end. */
  private hasFledToSafety(player: Player, cell: Cell, now: number): boolean {
    return this.line.isPopulated && !this.isDangerousCell(cell) && !isStriking(player, now);
  }

  /** False for players who are dead, or in a safe place from which they haven't just attacked. */
  isAttackable(player: Player): boolean {
    return this.attackablePlayers.has(player);
  }

  /** True if monsters may attack players in this cell. */
  isDangerousCell(cell: Cell): boolean {
    const { grid } = this.line;
    const number = cell[1] * grid.width + cell[0];
    let isDangerous = this.dangerCache.get(number);
    if (isDangerous === undefined) {
      isDangerous = isOpenToMonsters(grid, cell) && !this.isNearNpc(cell);
      this.dangerCache.set(number, isDangerous);
    }
    return isDangerous;
  }

  /** Monsters don't interrupt a talk, unless they are attacked. */
  private isNearNpc(cell: Cell): boolean {
    this.npcCells ??= this.line.npcs
      .filter(({ npcModelId }) => !Q_npc.Get(npcModelId)?.q_collecttime)
      .map(({ x, y }) => [cellOf(x), cellOf(y)]);
    return this.npcCells.some((one) => cellDistance(one, cell) < npcProtectionCells);
  }

  /** The paths to a player, for all monsters that chase it. They are searched again when the player has moved. */
  private flowFieldTo(player: Player, cell: Cell): FlowField {
    const cached = this.flowFields.get(player);
    if (cached && !cellDistance(cached.goal, cell)) return cached;
    const field = new FlowField(this.line.grid, cell);
    this.flowFields.set(player, field);
    return field;
  }

  private findTarget(monster: Monster, now: number): boolean {
    const { q_evasive_style: monsterAggression, q_eyeshot: sight } = monster.row;
    const { noticesFrom, nextPlanAt } = monster;
    if (monsterAggression !== aggression.hunter || now < Math.max(noticesFrom, nextPlanAt)) return false;
    monster.nextPlanAt = now + planEveryMs;
    for (const [player, cell] of this.attackablePlayers)
      if (cellDistance(monster.cell, cell) <= sight && !monster.ignoresPlayer?.(player)) {
        this.startChase(monster, player);
        return true;
      }
    return false;
  }

  /** Makes a player the monster's target, unless it has one already or never fights. */
  startChase(monster: Monster, player: Player): void {
    if (monster.prey || monster.row.q_evasive_style === aggression.tame) return;
    monster.isHomebound = false;
    monster.recoveredAt = null;
    monster.prey = player;
    monster.nextPlanAt = 0;
    monster.sendSpeed();
  }

  /** True if monster and target are both too far from the monster's home. Always false in dungeons. */
  private isLedAway({ cell, home, row }: Monster, prey: Cell): boolean {
    return this.line.isPopulated && Math.min(cellDistance(cell, home), cellDistance(prey, home)) > row.q_pursuit;
  }

  /** True if the monster may attack the player, and a path or a skill reaches that far. */
  private canFight(monster: Monster, player: Player): boolean {
    const cell = this.attackablePlayers.get(player);
    if (!cell || this.isLedAway(monster, cell)) return false;
    return (
      cellDistance(monster.cell, cell) <= maxReachCells || this.flowFieldTo(player, cell).hasPathFrom(monster.cell)
    );
  }

  private continueChase(monster: Monster, now: number): void {
    const prey = monster.prey!;
    // The monster ends its attack first: players who dodge a big one by leaping away are back soon.
    if (now < Math.max(monster.busyUntil, monster.attackShownUntil) && this.line.players.size) return;
    if (!this.canFight(monster, prey)) {
      this.endChase(monster, now);
      return;
    }
    const cell = this.attackablePlayers.get(prey)!;
    if (isStunned(monster)) {
      if (monster.stopWalking(now)) this.sendPath(monster, now);
      return;
    }
    const skill = Q_skill_model.Get(monster.nextSkillKey)!;
    const reach = reachCellsOf(monster, skill);
    const isInReach = cellDistance(monster.cell, cell) <= reach;
    const isPlanDue = now >= monster.nextPlanAt;
    // Costly in a large pack, so only monsters that might attack or move ask for it.
    const mustWait = (isInReach || isPlanDue) && this.mustWait(monster, cell);
    const isNear = isInReach && !mustWait;
    if (isPlanDue) {
      monster.nextPlanAt = now + planEveryMs;
      this.moveToward(monster, prey, cell, mustWait ? waitingCells : reach, now);
      // No path leads to players between rocks, but the danger marks of another skill may reach them.
      if (!isNear && !monster.isWalking(now)) chooseNextSkill(monster, now);
    }
    if (!isNear) monster.nextAttackAt = Math.max(monster.nextAttackAt, now + firstAttackDelayMs);
    else if (
      !monster.isWalking(now) &&
      now >= monster.nextAttackAt &&
      !this.hasFledToSafety(prey, cell, now) &&
      this.takeAttackTurn(monster, prey, now)
    )
      useSkill(monster, prey, skill);
  }

  private takeAttackTurn(monster: Monster, prey: Player, now: number): boolean {
    if (!this.line.isPopulated || isEliteOrBoss(monster) || prey.role!.level >= beginnersBelowLevel) return true;
    if (now < (this.nextTurnAt.get(prey) ?? 0)) return false;
    // The monster that has waited longest attacks first, so that each gets its turn.
    const waitsLonger = (other: Monster) =>
      other.prey === prey &&
      other.hp > 0 &&
      other.nextAttackAt < monster.nextAttackAt &&
      now >= other.busyUntil &&
      !other.isWalking(now) &&
      !isStunned(other);
    if (this.line.monsters.some(waitsLonger)) return false;
    this.nextTurnAt.set(prey, now + attackTurnMs);
    return true;
  }

  /** Returns true if enough monsters surround the player already, so that this one must neither go nor leap there. */
  private mustWait(monster: Monster, cell: Cell): boolean {
    const { prey } = monster;
    const isBeginner = this.line.isPopulated && prey!.role!.level < beginnersBelowLevel;
    const isBeside = (one: Monster) => cellDistance(one.destination, cell) <= ordinaryReachOf(one);
    if (!isBeginner || isEliteOrBoss(monster) || isBeside(monster)) return false;
    let aroundCount = 0;
    for (const other of this.line.monsters)
      if (other.prey === prey && other.hp > 0 && isBeside(other) && ++aroundCount >= maxAroundBeginner) return true;
    return false;
  }

  private moveToward(monster: Monster, prey: Player, cell: Cell, reach: number, now: number): void {
    if (cellDistance(monster.cell, cell) > reach) {
      const directions = this.flowFieldTo(prey, cell).pathFrom(
        monster.nextCell(now),
        (at) => cellDistance(at, cell) <= reach,
      );
      monster.setPath(directions, now);
      if (monster.isWalking(now)) this.sendPath(monster, now);
    } else if (
      monster.isWalking(now)
        ? !isEliteOrBoss(monster) && monster.stopWalking(now)
        : this.moveBeside(monster, cell, now) || this.stepAside(monster, cell, reach, now)
    )
      this.sendPath(monster, now);
  }

  /** Moves a boss to the side of its target, so that neither hides the other. */
  private moveBeside(monster: Monster, prey: Cell, now: number): boolean {
    const [column] = monster.cell;
    const apart = Math.min(bossDistanceCells, ordinaryReachOf(monster));
    if (!isEliteOrBoss(monster) || Math.abs(column - prey[0]) >= apart) return false;
    const side = column < prey[0] ? -1 : 1;
    for (const way of [side, -side]) {
      const place: Cell = [prey[0] + way * apart, prey[1]];
      if (!isOpenToMonsters(this.line.grid, place) || this.isCellTaken(monster, place)) continue;
      const steps = FlowField.pathBetween(this.line.grid, monster.nextCell(now), place);
      if (!steps.length || steps.length > 2 * bossDistanceCells) continue;
      monster.setPath(steps, now);
      return true;
    }
    return false;
  }

  /**
   * Moves the monster to the nearest free cell where it doesn't hide its target, if it does or shares its cell with another
   * monster. Returns false if it needn't move, or if no cell nearby is better.
   */
  private stepAside(monster: Monster, prey: Cell, reach: number, now: number): boolean {
    const { grid } = this.line;
    const [column, row] = monster.cell;
    const isCrowded = this.isCellTaken(monster, monster.cell);
    const isHiding = (cell: Cell) => hidesTarget(cell, prey, isEliteOrBoss(monster));
    if (!isHiding(monster.cell) && !isCrowded) return false;
    const [place] = stepOffsets
      .map(([columns, rows]): Cell => [column + columns, row + rows])
      .filter(
        (cell) => cellDistance(cell, prey) <= reach && isOpenCell(grid, ...cell) && !this.isCellTaken(monster, cell),
      )
      .sort((one, other) => Number(isHiding(one)) - Number(isHiding(other)));
    if (!place || (isHiding(place) && !isCrowded)) return false;
    const steps = FlowField.pathBetween(grid, monster.cell, place);
    if (!steps.length || steps.length > 2 * maxStepCells) return false;
    monster.setPath(steps, now);
    return true;
  }

  private isCellTaken(monster: Monster, cell: Cell): boolean {
    return this.line.monsters.some((other) => other !== monster && other.hp > 0 && other.pathEndsAt(cell));
  }

  /** Turns to the next player who has hurt the monster, or sends it home to recover. */
  private endChase(monster: Monster, now: number): void {
    const enemies = [...monster.damageByRole.keys()].map((role) => this.line.world.playerOf(role));
    // In a dungeon the helpers fight on until the player is up again.
    if (enemies.length && !this.line.isPopulated)
      enemies.push(...[...this.attackablePlayers.keys()].filter((one) => one.isHelping));
    const next = enemies.find((player) => player && this.canFight(monster, player));
    if (next) {
      monster.prey = next;
      return;
    }
    monster.recoveredAt = isEliteOrBoss(monster) ? now : Number.NEGATIVE_INFINITY;
    monster.prey = null;
    monster.sendSpeed();
    this.sendHome(monster, now);
  }

  /** Gives a monster HP for the time since it last recovered. Damage that has healed no longer counts for anybody. */
  private recover(monster: Monster, recoveredAt: number, now: number): void {
    if (now < recoveredAt + recoverEveryMs) return;
    monster.recoveredAt = now;
    const { hp, maxHp, damageByRole } = monster;
    const healed = Math.ceil((maxHp * (now - recoveredAt)) / recoveryMs);
    if (hp < maxHp) this.line.setMonsterHp(monster, hp + healed);
    if (monster.hp === maxHp) monster.forgetFight();
    for (const [role, damage] of damageByRole) damageByRole.set(role, damage * (1 - healed / (maxHp - hp)));
  }

  private sendHome(monster: Monster, now: number): void {
    const { home, row } = monster;
    monster.isHomebound = true;
    // On a long way back, players could attack elites without a fight.
    const isSetBack = isEliteOrBoss(monster) && cellDistance(monster.cell, home) > row.q_pursuit;
    if (!isSetBack) monster.setPath(FlowField.pathBetween(this.line.grid, monster.nextCell(now), home), now);
    if (monster.pathEndsAt(home)) {
      this.sendPath(monster, now);
      return;
    }
    // There may be no path back, either.
    monster.placeAt(home);
    const { x, y } = monster.positionAt(now);
    // Clients ignore a `ResMonsterStopMessage` while the monster is still leaping.
    monster.broadcast(new ResChangePositionMessage({ personId: monster.id, position: new Position(x, y) }));
  }

  private sendPath(monster: Monster, now: number): void {
    const { x, y } = monster.positionAt(now);
    const positions = monster.encodedPath(now);
    const message = { monsterId: monster.id, position: new Position(x, y), positions };
    monster.broadcast(new ResMonsterRunPositionsMessage(message));
  }
}
