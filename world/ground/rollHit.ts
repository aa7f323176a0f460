import type { Q_skill_model } from '../../src/game/data/bean/skills.ts';
import { attributeIds } from '../tables/cells.ts';
import type { Attributes } from './attributes.ts';
import { rng } from './rng.ts';

/** Bits of `AttackResultInfo.fightResult`. */
export const outcome = { plain: 0, miss: 1, critical: 4, immune: 16 } as const;

export interface HitResult {
  damage: number;
  outcome: number;
}

/** 100 % in tables and attributes. */
const fullRatio = 10_000;
/** Damage varies by this part of it, up and down. */
const damageSpread = 0.1;
const maxCritChance = 0.6;
const critFactor = 1.5;

/** The chances that an attack misses, or is critical: 5 % and 20 % between players of the same level. */
const missChance = (hit: number, dodge: number) => (0.3 * dodge) / (dodge + 3 * hit + 1);
const critChance = (crit: number, antiCrit: number) => Math.min(maxCritChance, crit / (crit + 6 * antiCrit + 1));

/** Rolls one attack. Defence takes off a share of the damage, never all of it. */
export function rollHit(
  attacker: Attributes,
  target: Attributes,
  skill: Q_skill_model,
  random = rng.random,
): HitResult {
  const attackerValue = (type: number) => attacker.get(type) ?? 0;
  const targetValue = (type: number) => target.get(type) ?? 0;
  if (random() < missChance(attackerValue(attributeIds.hit), targetValue(attributeIds.dodge)))
    return { damage: 0, outcome: outcome.miss };
  const attack = attackerValue(attributeIds.attack);
  const afterDefence = attack ** 2 / (attack + targetValue(attributeIds.defence) + 1);
  const isCritical = random() < critChance(attackerValue(attributeIds.crit), targetValue(attributeIds.antiCrit));
  const critMultiplier =
    critFactor + (attackerValue(attributeIds.critDamage) - targetValue(attributeIds.critReduce)) / fullRatio;
  const bonus =
    1 +
    (attackerValue(attributeIds.damageBonus) +
      attackerValue(attributeIds.skillBonus) -
      targetValue(attributeIds.damageReduce)) /
      fullRatio;
  const baseDamage =
    (afterDefence * skill.q_hurt_correct_factor) / fullRatio +
    skill.q_ignore_defence +
    attackerValue(attributeIds.holyDamage);
  const variation = 1 - damageSpread + 2 * damageSpread * random();
  return {
    damage: Math.max(
      1,
      Math.round(baseDamage * Math.max(0.1, bonus) * variation * (isCritical ? Math.max(1, critMultiplier) : 1)),
    ),
    outcome: isCritical ? outcome.critical : outcome.plain,
  };
}
