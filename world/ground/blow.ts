import type { Q_skill_model } from '../../src/game/data/bean/skills.ts';
import { attribute } from '../tables/cells.ts';
import type { Attributes } from './strength.ts';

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

/** Between equals one attack in twenty misses, and one in five is critical. */
const missChance = (hit: number, dodge: number) => (0.3 * dodge) / (dodge + 3 * hit + 1);
const critChance = (crit: number, against: number) => Math.min(maxCritChance, crit / (crit + 6 * against + 1));

/** Rolls one attack. Defence takes off a share of the damage, never all of it. */
export function rollHit(from: Attributes, to: Attributes, skill: Q_skill_model, random = Math.random): HitResult {
  const of = (type: number) => from.get(type) ?? 0;
  const against = (type: number) => to.get(type) ?? 0;
  if (random() < missChance(of(attribute.hit), against(attribute.dodge))) return { damage: 0, outcome: outcome.miss };
  const attack = of(attribute.attack);
  const afterDefence = attack ** 2 / (attack + against(attribute.defence) + 1);
  const isCritical = random() < critChance(of(attribute.crit), against(attribute.antiCrit));
  const critMultiplier = critFactor + (of(attribute.critDamage) - against(attribute.critReduce)) / fullRatio;
  const bonus =
    1 + (of(attribute.damageBonus) + of(attribute.skillBonus) - against(attribute.damageReduce)) / fullRatio;
  const plain =
    (afterDefence * skill.q_hurt_correct_factor) / fullRatio + skill.q_ignore_defence + of(attribute.holyDamage);
  const variation = 1 - damageSpread + 2 * damageSpread * random();
  return {
    damage: Math.max(
      1,
      Math.round(plain * Math.max(0.1, bonus) * variation * (isCritical ? Math.max(1, critMultiplier) : 1)),
    ),
    outcome: isCritical ? outcome.critical : outcome.plain,
  };
}
