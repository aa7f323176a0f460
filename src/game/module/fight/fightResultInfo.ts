/*
 * Translates the server's hit into what the client shows: one damage value, one kind of number,
 * two flags about the target's death and the rows of the skill. The damage is worked out first,
 * because the kind depends on it.
 */
import { Q_skill_model, Q_skill_public } from '#game/data/bean/skills';
import type { AttackResultInfo } from './fightMessages';

/** Kinds of damage numbers. */
export const EnumResultType = {
  NORMAL: 0,
  MISS: 1,
  CRIT: 2,
  PARRY: 3,
  JUMPMISS: 4,
  HOLYSHIT: 5,
  BACK: 6,
  RECOVER: 7,
  PET: 8,
} as const;

const ResultBit = { MISS: 1, JUMPMISS: 2, CRIT: 4, PARRY: 8, HOLYSHIT: 16, DEAD_BEAT: 32, COMBO_KILL: 64 } as const;

/**
 * Several bits may be set, so the order of the checks is the priority. Bits 6 with damage 100 give
 * CRIT; with damage 1 the critical check fails and JUMPMISS is found next.
 */
function ResultTypeOf(resultBits: number, damage: number): number {
  if (resultBits & ResultBit.HOLYSHIT) return EnumResultType.HOLYSHIT;
  if (resultBits & ResultBit.PARRY) return EnumResultType.PARRY;
  if (resultBits & ResultBit.CRIT && damage > 1) return EnumResultType.CRIT;
  if (resultBits & ResultBit.JUMPMISS) return EnumResultType.JUMPMISS;
  return resultBits & ResultBit.MISS ? EnumResultType.MISS : EnumResultType.NORMAL;
}

/** A hit as the client shows it. */
export class FightResultInfo {
  readonly damage: number;
  readonly resultType: number;
  readonly isDeadBeat: boolean;
  readonly isComboKillMonster: boolean;
  readonly skillm: Q_skill_model | undefined;
  readonly skillPublic: Q_skill_public | undefined;

  constructor({ damage, hit, fightResult, skillId, skillLevel }: AttackResultInfo) {
    // Takes this hit off the sum: 500 with a hit of 100 shows 400. A hit larger than the sum is
    // ignored, so the value doesn't become negative.
    this.damage = damage >= hit ? damage - hit : damage;
    this.resultType = ResultTypeOf(fightResult, this.damage);
    this.isDeadBeat = (fightResult & ResultBit.DEAD_BEAT) !== 0;
    this.isComboKillMonster = (fightResult & ResultBit.COMBO_KILL) !== 0;
    // Level 0 uses the row of level 1.
    this.skillm = Q_skill_model.Get(`${skillId}_${skillLevel || 1}`);
    this.skillPublic = Q_skill_public.Get(skillId);
  }

  IsDoWound(): boolean {
    return this.resultType === EnumResultType.CRIT || this.resultType === EnumResultType.NORMAL;
  }
}
