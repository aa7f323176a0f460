import { Position } from '../../src/engine/net/position.ts';
import type { Q_skill_model } from '../../src/game/data/bean/skills.ts';
import {
  AttackResultInfo,
  ResAttackResultMessage,
  ResFightBroadcastMessage,
} from '../../src/game/module/fight/fightMessages.ts';
import { ResMonsterDieMessage, ResMonsterHpChangeMessage } from '../../src/game/module/monster/monsterMessages.ts';
import { ResPlayerDieMessage, ResPlayerStateChangeMessage } from '../../src/game/module/player/playerMessages.ts';
import { type Blow, blow, outcome } from './blow.ts';
import { base, showBase } from './growth.ts';
import { nobody } from './ids.ts';
import type { MapLine } from './mapLine.ts';
import { cellOf, type Point } from './maps.ts';
import { Monster } from './monster.ts';
import type { Player } from './player.ts';
import { attributesOf } from './strength.ts';
import { Walk } from './walk.ts';

export type Fighter = Player | Monster;

/** Long enough that a fight isn't over between two blows. */
const calmAfter = 6000;
const state = { fighting: 0, calm: 1 };
/** The client clears the body away. */
const cleared = 4;

/** In cells, as the client measures. */
export const cellsBetween = (a: Point, b: Point): number =>
  Math.hypot(cellOf(a.x) - cellOf(b.x), cellOf(a.y) - cellOf(b.y));

export const isAlive = (one: Fighter): boolean =>
  one instanceof Monster ? one.hp > 0 : !!one.line && one.role!.hp > 0;

const strengthOf = (one: Fighter) => (one instanceof Monster ? one.attributes : attributesOf(one));

interface Cast {
  line: MapLine;
  caster: Fighter;
  skill: Q_skill_model;
  targets: readonly Fighter[];
  dir?: number;
  /** The client's own mark of this cast. */
  effects?: number;
}

/** Everybody sees the cast at once, and its blows when they land. */
export function cast({ line, caster, skill, targets, dir = 0, effects = 0 }: Cast): void {
  line.send(
    new ResFightBroadcastMessage({
      personId: caster.id,
      fightDirection: dir,
      fightType: skill.q_skillID,
      fightTarget: targets[0]?.id ?? nobody,
      effects,
    }),
  );
  line.world.after(null, skill.q_delay_time, () => {
    for (const target of targets)
      if (isAlive(target) && lineOf(target, line) === line) land(line, caster, target, skill);
  });
}

const lineOf = (one: Fighter, line: MapLine) => (one instanceof Monster ? line : one.line);

function land(line: MapLine, caster: Fighter, target: Fighter, skill: Q_skill_model): void {
  const hurt = blow(strengthOf(caster), strengthOf(target), skill);
  tell(line, caster, target, skill, hurt);
  if (target instanceof Monster) wound(line, target, caster, hurt.damage);
  else injure(target, caster, hurt.damage);
}

/** A miss that hurts nobody would show nothing: one point of two shows one badge. */
function tell(line: MapLine, caster: Fighter, target: Fighter, skill: Q_skill_model, hurt: Blow): void {
  const isMiss = hurt.outcome === outcome.miss;
  const info = new AttackResultInfo({
    entityId: target.id,
    sourceId: caster.id,
    hit: isMiss ? 2 : 0,
    skillLevel: skill.q_grade,
    fightResult: hurt.outcome,
    damage: isMiss ? 1 : hurt.damage,
    skillId: skill.q_skillID,
  });
  line.send(new ResAttackResultMessage({ state: info }));
}

/** A monster loses life; whoever did it has made an enemy. */
export function wound(line: MapLine, monster: Monster, by: Fighter, damage: number): void {
  if (!(by instanceof Monster)) {
    fights(by);
    monster.wounds.set(by, (monster.wounds.get(by) ?? 0) + Math.min(damage, monster.hp));
    line.rouse(monster, by);
  }
  monster.hp = Math.max(0, monster.hp - damage);
  line.send(new ResMonsterHpChangeMessage({ monsterId: monster.id, currentHp: monster.hp }));
  if (monster.hp) return;
  line.send(new ResMonsterDieMessage({ monsterId: monster.id, die: cleared, killer: by.id }));
  line.world.slain.tell(monster, by instanceof Monster ? null : by, line);
  line.bury(monster);
}

export function injure(player: Player, by: Fighter, damage: number): void {
  const role = player.role!;
  fights(player);
  if (!(by instanceof Monster)) fights(by);
  if (!damage) return;
  role.hp = Math.max(0, role.hp - damage);
  showBase(player, base.hp, role.hp);
  if (!role.hp) fall(player, by);
}

function fall(player: Player, by: Fighter): void {
  const { world } = player.line!;
  const at = player.at(world.now);
  player.walk = Walk.standing(at, world.now);
  player.line!.send(
    new ResPlayerDieMessage({
      personId: player.id,
      monstermodelid: by instanceof Monster ? by.row.q_id : 0,
      attackerid: by instanceof Monster ? nobody : by.id,
      attackername: by instanceof Monster ? '' : by.role!.name,
      position: new Position(at.x, at.y),
      time: Math.floor(world.date / 1000),
      panel: 1,
    }),
  );
  world.fallen.tell(player, by);
}

const fighting = new Map<Player, number>();

/** His client strikes back by itself only until it has heard that he fights. */
function fights(player: Player): void {
  if (!fighting.has(player)) player.send(new ResPlayerStateChangeMessage({ state: state.fighting }));
  fighting.set(player, player.line!.world.now + calmAfter);
}

export const isFighting = (player: Player): boolean => fighting.has(player);

/** Who hasn't fought for a while is at peace. */
export function calm(now: number): void {
  for (const [player, until] of fighting)
    if (until <= now || !player.line) {
      fighting.delete(player);
      player.send(new ResPlayerStateChangeMessage({ state: state.calm }));
    }
}
