/*
 * Draws attacks and hits, and gathers the helpers for directions, effects and damage numbers in
 * one object. DoSkillEffectUser is the entry for an attack: it settles whether the figure stops
 * and turns, starts its attack action, and for a player's skill adds the weapon's light and the
 * skill's pattern. Hits are drawn separately, by ShowAttackedEffect or when a flying effect
 * arrives. Loading this module also registers that arrival callback with SkillEffect.
 */
import { EnumActionType } from '#engine/animation/animationDefine';
import { MDirection } from '#engine/common/mDirection';
import { TimerUtil } from '#engine/utils/timerUtil';
import { SkillEffect } from '#game/base/effect/skillEffect';
import { CustomControl } from '#game/base/input/customControl';
import type { SceneFightObject } from '#game/base/scene/obj/sceneFightObject';
import { SceneMonster } from '#game/base/scene/obj/sceneMonster';
import { ScenePet } from '#game/base/scene/obj/scenePet';
import { ScenePlayer } from '#game/base/scene/obj/scenePlayer';
import { SceneObjUtil } from '#game/base/scene/sceneObjUtil';
import { type Q_skill_model, Q_skill_public } from '#game/data/bean/skills';
import { Mgr } from '#game/main/mgr';
import { SkillUtil } from '#game/utils/skillUtil';
import type { Point } from '#platform/point';
import { DamageNumbers } from './damageNumbers';
import { Directions } from './directions';
import { FightEffects } from './fightEffects';
import { ShowRageSkill } from './impact';
import { PlaySkillPattern } from './skillPatterns';

const playerSkillUser = 1;
/** Skills that show an effect of the weapon on the player's body. */
const weaponSkills = [11, 12, 13, 14, 21, 22, 23, 24];
const baseHitEffectIds = [1, 4] as const;
const firstHitEffectChance = 0.6;
const skillHitEffectId = 3;
const flyingHitEffectId = 10_033;

/**
 * The body's model decides first. If it isn't in the table, the object's own job is used, and 0 if
 * it has none.
 */
const JobOf = ({ nBodyResId, nJobId }: SceneFightObject & { nJobId?: number }): number =>
  SceneObjUtil.MODEL_SEX_HASH.get(Number(nBodyResId)) || nJobId || 0;
const IsVisible = (object: SceneFightObject) => !object.bDispose && !object.bCahce && object.visible;

/** Shows attacks and hits. */
export const FightUtil = {
  ...Directions,
  ...FightEffects,
  ...DamageNumbers,

  /**
   * Shows a skill being used. `_effectState` is ignored. `path` is the one on which the caster was seen when attacking:
   * if the caster has another by now, the figure keeps moving and doesn't turn.
   */
  DoSkillEffectUser(
    caster: SceneFightObject,
    target: SceneFightObject | null,
    skillm: Q_skill_model | undefined,
    direction: number,
    _effectState?: number,
    cell?: Point,
    path: readonly Point[] | null = caster.oMoveRule._pathList,
  ): void {
    if (caster.GetHide() || caster.IsDeadState()) return;
    const row = skillm && Q_skill_public.Get(skillm.q_skillID);
    // Where the effect is aimed: the target's cell, else the chosen cell of the ground, else the
    // caster's own cell.
    const targetCell = target?.GetGridPt() ?? cell ?? caster.GetGridPt();
    // A held joystick waits until the attack has ended.
    if (caster === Mgr.mainPlayer && CustomControl._isMoving && caster.CheckState(EnumActionType.RUN))
      Mgr.map.StopPlayer();
    // Compares the arrays themselves, not their points: a new path with the same points counts as
    // having moved on. Without a path argument the default is the current one, so the figure is
    // stopped.
    const hasMovedOn = caster.IsMoving() && caster.oMoveRule._pathList !== path;
    if (!hasMovedOn) {
      // Attacks are shown before the figures move in this frame, which may be a long one.
      if (caster.CheckState(EnumActionType.RUN)) caster.oMoveRule.OnFrame(TimerUtil.GetTimer());
      // Checked again because OnFrame may have brought the run to its end.
      if (caster.CheckState(EnumActionType.RUN)) caster.StopMove();
      if (target) caster.TurnToObj(target);
    }
    // A figure that has moved on keeps the direction of its walk, as does one whose given
    // direction isn't valid.
    const facing = MDirection.IsValid(direction) && !hasMovedOn ? direction : caster.nCurDirection;
    if (!(caster instanceof ScenePlayer)) caster.SetStateShowAttack(1, caster.nCurDirection);
    else if (row?.q_attack_id) caster.SetStateShowAttack(row.q_attack_id, facing);
    if (skillm && caster === Mgr.mainPlayer) {
      Mgr.gameSoundMgr.PlaySoundSkill(skillm.q_skillID);
      if (SkillUtil.IsNuqiSkill(skillm.q_skillID)) ShowRageSkill(skillm.q_skillID);
    }
    // What follows is for skills of user 1 that have a public row. Other attacks end with the
    // figure's action.
    if (skillm?.q_skill_user !== playerSkillUser || !row) return;
    if (weaponSkills.includes(skillm.q_skillID)) FightUtil.DoRoleBaseSkill(caster, row.q_attack_id, skillm.q_skillID);
    if (row.q_use_effect) FightUtil.DoUseSpecialEffect(caster, targetCell, row.q_use_effect, skillm.q_delay_time);
  },

  /** Shows the weapon's light around the attacker. */
  DoRoleBaseSkill(figure: SceneFightObject | null, attackId: number, _skillId?: number): void {
    // The effect's id is put together from job and attack: job 2 with attack 3 gives 1203.
    // LoadSkillAnimations builds the same id, so both must change together.
    if (figure) FightUtil.ShowBodySkillEffect(figure, 1000 + JobOf(figure) * 100 + attackId);
  },

  DoUseSpecialEffect(caster: SceneFightObject, cell: Point, useEffect: string, waitMs: number): void {
    if (FightUtil.IsHideEff(caster)) return;
    // The origin is copied now, so the pattern starts where the attack began even if the caster
    // walks on.
    PlaySkillPattern({ caster, origin: { x: caster.x, y: caster.y }, cell, job: JobOf(caster), waitMs }, useEffect);
  },

  ShowAttackedEffect(
    attacker: SceneFightObject | null,
    target: SceneFightObject | null,
    skillm: Q_skill_model,
    row: Q_skill_public | undefined,
  ): void {
    if (!attacker || !target || !IsVisible(attacker) || !IsVisible(target)) return;
    if (attacker instanceof ScenePlayer)
      FightUtil.ShowBodyHitEffect(attacker, target, FightUtil.GetSkillEffectId(skillm.q_skillID));
    else if (attacker instanceof SceneMonster || attacker instanceof ScenePet) {
      // A missing or non-numeric entry parses to NaN, which fails the comparison, so no effect is
      // shown.
      const effect = Number.parseInt(row?.q_hit_effect ?? '', 10);
      if (effect > 0) FightUtil.ShowBodyHitEffect(attacker, target, effect);
    }
  },

  /** Called when a flying effect has reached its target: shows the hit. */
  CallbackEffectTweenEnd(_effect: SkillEffect, _skillm: unknown, sourceId: number, targetId: number): void {
    // The flight takes time, so both objects are looked up again by id. If either has left the
    // scene, no hit is shown.
    const source = Mgr.sceneObj.FindObject<SceneFightObject>(sourceId);
    const target = Mgr.sceneObj.FindObject<SceneFightObject>(targetId);
    if (source && target) FightUtil.ShowBodyHitEffect(source, target, flyingHitEffectId);
  },

  // Base skills vary between two effects: a random value up to 0.6 gives 1, a higher one 4, so
  // about 60% and 40%. Other skills use 3.
  GetSkillEffectId: (skillId: number): number =>
    SkillUtil.IsBaseSkill(skillId) ? baseHitEffectIds[Math.random() > firstHitEffectChance ? 1 : 0] : skillHitEffectId,
};

SkillEffect.onTweenEnd = FightUtil.CallbackEffectTweenEnd;
