import { Position } from '../../src/engine/net/position.ts';
import { Q_skill_model } from '../../src/game/data/bean/skills.ts';
import { ResMonsterRunPositionsMessage, ResMonsterStopMessage } from '../../src/game/module/map/mapMessages.ts';
import {
  ResMonsterHpChangeMessage,
  ResMonsterSpeedChangeMessage,
} from '../../src/game/module/monster/monsterMessages.ts';
import { cast, isAlive } from './combat.ts';
import type { MapLine } from './mapLine.ts';
import { cellOf, middle } from './maps.ts';
import type { Monster } from './monster.ts';
import type { Player } from './player.ts';
import { across, down, isHunting, Trail } from './trail.ts';

/** How a kind makes enemies (`q_evasive_style`). */
const style = { hunter: 0, defender: 1, tame: 2 };
const thinksEvery = 300;
/** Between coming near and the first blow. */
const windUp = 350;

interface Quarry {
  player: Player;
  column: number;
  line: number;
}

/** All monsters of a line, for one beat. */
export class Hunt {
  /** Who can be hunted now, and the ways to them. */
  private quarries = new Map<Player, Quarry>();
  private readonly trails = new Map<Player, Trail>();

  constructor(private readonly line: MapLine) {}

  live(now: number): void {
    this.look(now);
    for (const monster of this.line.monsters) {
      if (!monster.hp) continue;
      if (monster.prey) this.pursue(monster, now);
      else if (monster.isHomebound) monster.isHomebound = monster.isStillWalking(now);
      else if (!this.notice(monster, now) && monster.stroll(now)) this.tellWay(monster, now);
    }
  }

  private look(now: number): void {
    const { line, quarries, trails } = this;
    quarries.clear();
    for (const player of line.players) {
      const { x, y } = player.at(now);
      const [column, row] = [cellOf(x), cellOf(y)];
      if (isHunting(line.grid, column, row) && isAlive(player)) quarries.set(player, { player, column, line: row });
    }
    for (const player of trails.keys()) if (!quarries.has(player)) trails.delete(player);
  }

  /** Made when the first hunter needs it, and anew when the prey has moved on. */
  private trailTo({ player, column, line }: Quarry): Trail {
    let trail = this.trails.get(player);
    if (trail?.column === column && trail.line === line) return trail;
    trail = new Trail(this.line.grid, column, line);
    this.trails.set(player, trail);
    return trail;
  }

  private notice(monster: Monster, now: number): boolean {
    const { q_evasive_style: habit, q_eyeshot: sight } = monster.row;
    if (habit !== style.hunter || now < monster.nextThought) return false;
    monster.nextThought = now + thinksEvery;
    for (const quarry of this.quarries.values())
      if (away(monster, quarry) <= sight) {
        this.rouse(monster, quarry.player);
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

  private pursue(monster: Monster, now: number): void {
    const quarry = this.quarries.get(monster.prey!);
    const [column, line] = monster.home;
    if (!quarry || away(monster, { column, line }) > monster.row.q_pursuit) {
      this.giveUp(monster, now);
      return;
    }
    const skill = Q_skill_model.Get(monster.row.q_default_skill!)!;
    const isNear = away(monster, quarry) <= skill.q_range_limit;
    if (now >= monster.nextThought) {
      monster.nextThought = now + thinksEvery;
      if (!isNear) this.approach(monster, quarry, skill.q_range_limit, now);
      else if (!this.stepAside(monster, quarry, skill.q_range_limit, now) && monster.halt(now))
        this.tellWay(monster, now);
    }
    if (!isNear) monster.nextStrike = Math.max(monster.nextStrike, now + windUp);
    else if (!monster.isStillWalking(now) && now >= monster.nextStrike) {
      monster.nextStrike = now + monster.row.q_attack_speed;
      cast({ line: this.line, caster: monster, skill, targets: [quarry.player], dir: monster.dir });
    }
  }

  private approach(monster: Monster, quarry: Quarry, reach: number, now: number): void {
    const [column, line] = monster.ahead(now);
    const isThere = (x: number, y: number) => Math.hypot(x - quarry.column, y - quarry.line) <= reach;
    monster.go(this.trailTo(quarry).from(column, line, isThere), now);
    if (monster.isStillWalking(now)) this.tellWay(monster, now);
  }

  /** Two don't stand in one place: the second finds another from which it can strike. */
  private stepAside(monster: Monster, quarry: Quarry, reach: number, now: number): boolean {
    if (monster.isStillWalking(now) || !this.isCrowded(monster, monster.column, monster.line)) return false;
    const first = Math.floor(Math.random() * 8);
    for (let turn = 0; turn < 8; turn++) {
      const dir = (first + turn) % 8;
      const [column, line] = [monster.column + across[dir], monster.line + down[dir]];
      const isFit = isHunting(this.line.grid, column, line) && away({ column, line }, quarry) <= reach;
      if (!isFit || away({ column, line }, quarry) < 1 || this.isCrowded(monster, column, line)) continue;
      monster.go([dir], now);
      this.tellWay(monster, now);
      return true;
    }
    return false;
  }

  private isCrowded(monster: Monster, column: number, line: number): boolean {
    return this.line.monsters.some((other) => other !== monster && other.hp > 0 && other.endsAt(column, line));
  }

  /** It turns to the next who has hurt it, or goes home and is whole again. */
  private giveUp(monster: Monster, now: number): void {
    const [column, line] = monster.home;
    const isFar = away(monster, { column, line }) > monster.row.q_pursuit;
    const next = isFar ? undefined : [...monster.wounds.keys()].find((player) => this.quarries.has(player));
    monster.prey = next ?? null;
    if (next) return;
    monster.forget();
    this.tellPace(monster);
    if (monster.hp < monster.maxHp) {
      monster.hp = monster.maxHp;
      this.line.send(new ResMonsterHpChangeMessage({ monsterId: monster.id, currentHp: monster.hp }));
    }
    monster.isHomebound = true;
    const [x, y] = monster.ahead(now);
    monster.go(
      new Trail(this.line.grid, column, line).from(x, y, () => false),
      now,
    );
    if (monster.endsAt(column, line)) this.tellWay(monster, now);
    else this.putHome(monster);
  }

  /** Where no way leads back. */
  private putHome(monster: Monster): void {
    monster.putAt(monster.home);
    const position = new Position(middle(monster.column), middle(monster.line));
    this.line.send(new ResMonsterStopMessage({ monsterId: monster.id, position }));
  }

  private tellPace(monster: Monster): void {
    this.line.send(new ResMonsterSpeedChangeMessage({ monsterId: monster.id, speed: monster.speed }));
  }

  private tellWay(monster: Monster, now: number): void {
    const { x, y } = monster.at(now);
    const positions = monster.steps(now);
    this.line.send(
      new ResMonsterRunPositionsMessage({ monsterId: monster.id, position: new Position(x, y), positions }),
    );
  }
}

interface Cell {
  column: number;
  line: number;
}

const away = (a: Cell, b: Cell): number => Math.hypot(a.column - b.column, a.line - b.line);
