import { Q_skill_model, Q_skill_public } from '#game/data/bean/skills';
import type { SkillInfo } from './skillMessages';

/** `q_trigger_type` of passive skills. */
const passiveTriggerType = 2;

/** A skill that the player has learned. */
export class SkillData {
  constructor(readonly _skillInfo: SkillInfo) {}

  Mid(): number {
    return this._skillInfo.skillModelId;
  }

  /** Returns the row of a level. Level 0 stands for the current one. */
  Model(level = this._skillInfo.skillLevel): Q_skill_model | undefined {
    return Q_skill_model.Get(`${this.Mid()}_${level || this._skillInfo.skillLevel}`);
  }

  FullModel(): Q_skill_model | undefined {
    return this.Model(this.FullLevel());
  }

  UpModel(): Q_skill_model | undefined {
    return this.Model(this._skillInfo.skillLevel + 1);
  }

  PublicModel(): Q_skill_public | undefined {
    return Q_skill_public.Get(this.Mid());
  }

  SetBaseLevel(level: number): void {
    this._skillInfo.skillLevel = level;
  }

  FullLevel(): number {
    return this._skillInfo.skillLevel || 1;
  }

  IsPassiveSkill(): boolean {
    return this.Model()?.q_trigger_type === passiveTriggerType;
  }

  Name(): string {
    return this.Model()?.q_skillName ?? '';
  }

  /** Counts one use, up to the number that this level needs. */
  ExpAddOne(): void {
    const neededExp = this.Model()?.q_upgrade_proficiency ?? 0;
    if (this._skillInfo.skillExp < neededExp) this._skillInfo.skillExp++;
  }

  Exp(): number {
    return this._skillInfo.skillExp;
  }
}
