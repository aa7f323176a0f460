import type { Q_skill_model } from '../../src/game/data/bean/skills.ts';
import { attribute } from '../tables/cells.ts';
import type { Attributes } from './strength.ts';

/** Bits that the client reads. */
export const outcome = { plain: 0, miss: 1, critical: 4, immune: 16 } as const;

export interface Blow {
  damage: number;
  outcome: number;
}

const whole = 10_000;
const spread = 0.1;
const mostCritical = 0.6;
const criticalBlow = 1.5;

/** Equals miss one blow in twenty, and one in five is critical. */
const missing = (hit: number, dodge: number) => (0.3 * dodge) / (dodge + 3 * hit + 1);
const critical = (crit: number, against: number) => Math.min(mostCritical, crit / (crit + 6 * against + 1));

/** What one does to another: defence takes a share, never all. */
export function blow(from: Attributes, to: Attributes, skill: Q_skill_model, luck = Math.random): Blow {
  const of = (type: number) => from.get(type) ?? 0;
  const against = (type: number) => to.get(type) ?? 0;
  if (luck() < missing(of(attribute.hit), against(attribute.dodge))) return { damage: 0, outcome: outcome.miss };
  const attack = of(attribute.attack);
  const passed = attack ** 2 / (attack + against(attribute.defence) + 1);
  const isCritical = luck() < critical(of(attribute.crit), against(attribute.antiCrit));
  const fury = criticalBlow + (of(attribute.critDamage) - against(attribute.critReduce)) / whole;
  const bonus = 1 + (of(attribute.damageBonus) + of(attribute.skillBonus) - against(attribute.damageReduce)) / whole;
  const plain = (passed * skill.q_hurt_correct_factor) / whole + skill.q_ignore_defence + of(attribute.holyDamage);
  const swing = 1 - spread + 2 * spread * luck();
  return {
    damage: Math.max(1, Math.round(plain * Math.max(0.1, bonus) * swing * (isCritical ? Math.max(1, fury) : 1))),
    outcome: isCritical ? outcome.critical : outcome.plain,
  };
}
