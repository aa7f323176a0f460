import { Position } from '../../src/engine/net/position.ts';
import { Q_boss_world } from '../../src/game/data/bean/battles.ts';
import { Q_buff } from '../../src/game/data/bean/buffs.ts';
import type { Q_skill_model } from '../../src/game/data/bean/skills.ts';
import {
  AttackResultInfo,
  ResAttackResultMessage,
  ResFightBroadcastMessage,
} from '../../src/game/module/fight/fightMessages.ts';
import { ResMonsterDieMessage } from '../../src/game/module/monster/monsterMessages.ts';
import { ResPlayerDieMessage, ResPlayerStateChangeMessage } from '../../src/game/module/player/playerMessages.ts';
import { attributeIds } from '../tables/cells.ts';
import { attributesOf, maxHpOf } from './attributes.ts';
import { absorbHit, giveBuff } from './buffs.ts';
import { basicAttribute, broadcastBasicAttribute } from './experience.ts';
import { noId } from './ids.ts';
import { cellOf, isOpenPoint, nearestOpenPoint, type Point } from './maps.ts';
import { Monster } from './monster.ts';
import type { Player } from './player.ts';
import { autoReviveSeconds, canReviveHere } from './revival.ts';
import { rng } from './rng.ts';
import { outcome, rollHit } from './rollHit.ts';
import { Walk } from './walk.ts';

export type Fighter = Player | Monster;

/** 100 % in the tables of skills and buffs. */
const fullRatio = 10_000;
/** How long after the last attack a fight is over: longer than the pause between two attacks. */
const fightEndsAfterMs = 6000;
/** How long after an attack a player counts as attacking: longer than any attack takes. */
const attackEndsAfterMs = 1800;
/** The same for a player whom a monster hits: otherwise the player would stand there after each victory. */
const attackEndsInFightAfterMs = 700;
const fightingState = { fighting: 0, calm: 1 };
/** How long the attack animations of monsters take. */
const monsterAttackMs = 600;
/** The client removes the body. */
const bodyRemovedDeathType = 4;

/** In cells, as the client measures. */
export const cellsBetween = (a: Point, b: Point): number =>
  Math.hypot(cellOf(a.x) - cellOf(b.x), cellOf(a.y) - cellOf(b.y));

export const isAlive = (fighter: Fighter): boolean =>
  !!fighter.line && (fighter instanceof Monster ? fighter.hp > 0 : fighter.role!.hp > 0);

export const fighterAttributes = (fighter: Fighter) =>
  fighter instanceof Monster ? fighter.attributes : attributesOf(fighter);

export interface SkillCast {
  caster: Fighter;
  skill: Q_skill_model;
  targets: readonly Fighter[];
  dir?: number;
  /** The client's own number of this cast. */
  castNumber?: number;
  /** The attack can't miss, and takes at least this part of a player's life. */
  minDamageShare?: number;
}

/** Shows the cast to everybody at once; its hits follow. */
export function castSkill(skillCast: SkillCast): void {
  const { caster, skill, targets, dir = 0, castNumber = 0 } = skillCast;
  if (caster instanceof Monster) caster.attackShownUntil = caster.line!.world.now + monsterAttackMs;
  const message = { personId: caster.id, fightDirection: dir, fightType: skill.q_skillID, effects: castNumber };
  caster.broadcast(new ResFightBroadcastMessage({ ...message, fightTarget: targets[0]?.id ?? noId }));
  landHits(skillCast);
}

/**
 * A helper leaves alone monsters that nobody else has attacked, and those that have given up. Asked when an attack lands
 * and when a wound hurts.
 */
export const isSpared = (caster: Fighter, target: Fighter): boolean =>
  !(caster instanceof Monster) &&
  caster.isHelping &&
  target instanceof Monster &&
  (!target.damageByRole.size || target.recoveredAt !== null);

/** True for two players who may not fight here. Asked when an attack lands and when a wound hurts. */
export const isFightForbidden = (one: Fighter, other: Fighter): boolean =>
  !(one instanceof Monster) &&
  !(other instanceof Monster) &&
  (!one.line || !!one.line.world.attackObstacle(one, other));

/** Applies the hits of a cast after the skill's delay. */
export function landHits({ caster, skill, targets, minDamageShare = 0 }: SkillCast): void {
  const line = caster.line!;
  line.world.after(null, skill.q_delay_time, () => {
    // A monster that was killed meanwhile hits nobody.
    if (caster instanceof Monster && !isAlive(caster)) return;
    for (const target of targets)
      if (target.line === line && isAlive(target) && !isSpared(caster, target) && !isFightForbidden(caster, target))
        hitTarget(caster, target, skill, minDamageShare);
  });
}

/**
 * Damage to world bosses is divided by this. It grows by half with each further attacker, so that many are at most twice
 * as fast as one, and latecomers still find the boss alive. A single hit hardly counts as an attacker.
 */
function damageDivisorOf({ damageByRole, row }: Monster): number {
  if (damageByRole.size < 2 || !Q_boss_world.Get(row.q_id)) return 1;
  const damages = [...damageByRole.values()];
  const sum = damages.reduce((all, part) => all + part);
  const attackers = sum ** 2 / damages.reduce((all, part) => all + part ** 2, 0);
  return (attackers + 1) / 2;
}

/** The damage that an attack of this strength does to its target. */
export const damageTo = (target: Fighter, strength: number): number =>
  target instanceof Monster ? Math.ceil(strength / damageDivisorOf(target)) : strength;

function hitTarget(caster: Fighter, target: Fighter, skill: Q_skill_model, share: number): void {
  // Sent before the hit, to which the client reacts.
  if (caster instanceof Monster && !(target instanceof Monster)) endAttack(target, attackEndsInFightAfterMs);
  if (absorbHit(target, caster)) {
    showHitBadge(caster, target, skill, outcome.immune);
    // The target strikes back all the same.
    dealDamage(target, caster, 0);
    return;
  }
  const { damage: rolledDamage, outcome: hitOutcome } = rollHit(
    fighterAttributes(caster),
    fighterAttributes(target),
    skill,
  );
  const minDamage = target instanceof Monster ? 0 : Math.round(share * maxHpOf(target));
  const damage = Math.max(damageTo(target, rolledDamage), minDamage);
  if (damage) showHit(caster, target, skill, { fightResult: rolledDamage ? hitOutcome : outcome.plain, damage });
  else showHitBadge(caster, target, skill, hitOutcome);
  dealDamage(target, caster, damage);
  if (damage && isAlive(target)) giveSkillBuffs(caster, target, skill);
}

/** Gives the target the buffs of the skill, by their chance. */
function giveSkillBuffs(caster: Fighter, target: Fighter, skill: Q_skill_model): void {
  if (!skill.q_passive_buff || rng.random() * fullRatio >= skill.q_passive_prob) return;
  for (const id of skill.q_passive_buff.split(';').map(Number)) {
    const { q_effect_ratio: ratio } = Q_buff.Get(id)!;
    giveBuff(
      target,
      id,
      caster,
      Math.round(((fighterAttributes(caster).get(attributeIds.attack) ?? 0) * ratio) / fullRatio),
    );
  }
}

function showHit(caster: Fighter, target: Fighter, skill: Q_skill_model, more: Partial<AttackResultInfo>): void {
  const { q_skillID: skillId, q_grade: skillLevel } = skill;
  const info = new AttackResultInfo({ entityId: target.id, sourceId: caster.id, skillId, skillLevel, ...more });
  target.broadcast(new ResAttackResultMessage({ state: info }));
}

/**
 * Shows one number, `hit`, or the badge of `fightResult`. The client shows `damage / hit` numbers, but at least one, so
 * `damage` is 1.
 */
export function showHitBadge(
  caster: Fighter,
  target: Fighter,
  skill: Q_skill_model,
  fightResult: number,
  hit = 2,
): void {
  showHit(caster, target, skill, { fightResult, hit, damage: 1 });
}

/**
 * Deals the damage. Both sides are in a fight now, and a monster goes after its attacker. `isAttack` is false for what
 * goes on without the player, who may have fled: burns, wounds and the attacks of companions.
 */
export function dealDamage(target: Fighter, attacker: Fighter, damage: number, isAttack = true): void {
  if (!(attacker instanceof Monster)) {
    markFighting(attacker);
    if (isAttack) markAttacking(attacker);
  }
  if (target instanceof Monster) damageMonster(target, attacker, damage);
  else damagePlayer(target, attacker, damage);
}

function damageMonster(monster: Monster, attacker: Fighter, damage: number): void {
  const line = monster.line!;
  if (!(attacker instanceof Monster)) {
    const part = Math.min(damage, monster.hp);
    const role = attacker.role!;
    const damageByAttacker = attacker.isHelping ? monster.damageByHelper : monster.damageByRole;
    if (part) damageByAttacker.set(role, (damageByAttacker.get(role) ?? 0) + part);
    line.startChase(monster, attacker);
  }
  if (!damage) return;
  line.setMonsterHp(monster, monster.hp - damage);
  if (monster.hp) return;
  const killer = creditedKiller(monster, attacker);
  monster.broadcast(new ResMonsterDieMessage({ monsterId: monster.id, die: bodyRemovedDeathType, killer: killer.id }));
  line.world.monsterKilled.emit(monster, killer instanceof Monster ? null : killer);
  line.removeDeadMonster(monster);
}

/** The last attacker. If that is a helper, the player on this map who has done the most damage. */
function creditedKiller({ damageByRole, line }: Monster, attacker: Fighter): Fighter {
  if (attacker instanceof Monster || !attacker.isHelping) return attacker;
  const players = [...damageByRole].sort((a, b) => b[1] - a[1]).map(([role]) => line!.world.playerOf(role));
  return players.find((player) => player?.line === line) ?? attacker;
}

function damagePlayer(player: Player, attacker: Fighter, damage: number): void {
  markFighting(player);
  if (attacker instanceof Monster) hitByMonsterUntil.set(player, player.line!.world.now + fightEndsAfterMs);
  if (!damage) return;
  const role = player.role!;
  role.hp = Math.max(0, role.hp - damage);
  broadcastBasicAttribute(player, basicAttribute.hp, role.hp);
  if (!role.hp) killPlayer(player, attacker);
}

function killPlayer(player: Player, killer: Fighter): void {
  const { world, grid } = player.line!;
  const deathPoint = player.positionAt(world.now);
  // A player killed in a leap over a wall couldn't walk away from there.
  const at = isOpenPoint(grid, deathPoint) ? deathPoint : nearestOpenPoint(grid, deathPoint);
  player.walk = Walk.standing(at, world.now);
  const autoTime = autoReviveSeconds(player);
  player.broadcast(
    new ResPlayerDieMessage({
      personId: player.id,
      autoRevive: autoTime ? 1 : 0,
      autoTime,
      monstermodelid: killer instanceof Monster ? killer.row.q_id : 0,
      attackerid: killer instanceof Monster ? noId : killer.id,
      attackername: killer instanceof Monster ? '' : killer.role!.name,
      position: new Position(at.x, at.y),
      time: Math.floor(world.date / 1000),
      panel: canReviveHere(player) ? 1 : 0,
    }),
  );
  world.playerDied.emit(player, killer);
}

/** When players last attacked, in milliseconds of the world's clock. */
const lastAttackAt = new WeakMap<Player, number>();
const unsafeAfterAttackMs = 4000;
const longestBlowMs = 2000;

const hasAttackedWithin = (player: Player, now: number, ms: number): boolean =>
  (lastAttackAt.get(player) ?? -Infinity) + ms > now;

/** True shortly after an attack: safe zones don't protect players who attack out of them. */
export const hasJustAttacked = (player: Player, now: number): boolean =>
  hasAttackedWithin(player, now, unsafeAfterAttackMs);

/** True between two blows. Players whose last attack is longer ago have stopped fighting, or flee. */
export const isStriking = (player: Player, now: number): boolean => hasAttackedWithin(player, now, longestBlowMs);

const recentAttackMs = 30_000;

/** True for half a minute after an attack: the player is still hunting, even if others kill the monsters first. */
export const hasRecentlyAttacked = (player: Player, now: number): boolean =>
  hasAttackedWithin(player, now, recentAttackMs);

const fightingUntil = new Map<Player, number>();

/** Players whose client knows that they attack. Otherwise it would begin to strike back by itself. */
const shownAsAttacking = new Set<Player>();

function markAttacking(player: Player): void {
  lastAttackAt.set(player, player.role!.world.now);
  if (!shownAsAttacking.has(player)) player.send(new ResPlayerStateChangeMessage({ state: fightingState.fighting }));
  shownAsAttacking.add(player);
}

function markFighting(player: Player): void {
  if (player.line) fightingUntil.set(player, player.line.world.now + fightEndsAfterMs);
}

/** Tells the client that its player doesn't attack any more, if the last attack is longer ago than `afterMs`. */
function endAttack(player: Player, afterMs: number): void {
  if (player.line && player.line.world.now <= lastAttackAt.get(player)! + afterMs) return;
  if (shownAsAttacking.delete(player)) player.send(new ResPlayerStateChangeMessage({ state: fightingState.calm }));
}

export const isFighting = (player: Player): boolean => fightingUntil.has(player);

/** Players whom a monster has hit lately, and until when they count as such. */
const hitByMonsterUntil = new Map<Player, number>();
export const playersHitByMonsters = (): Iterable<Player> => hitByMonsterUntil.keys();

/** True if a monster has hit the player since `time`, and the player hasn't attacked since then. */
export const isIdleUnderAttack = (player: Player, time: number): boolean =>
  (hitByMonsterUntil.get(player) ?? -Infinity) - fightEndsAfterMs >= time &&
  (lastAttackAt.get(player) ?? -Infinity) < time;

/** Ends the fights of players who haven't fought for a while. */
export function endFights(now: number): void {
  for (const untilByPlayer of [fightingUntil, hitByMonsterUntil])
    for (const [player, until] of untilByPlayer) if (until <= now || !player.line) untilByPlayer.delete(player);
  for (const player of shownAsAttacking) endAttack(player, attackEndsAfterMs);
}
