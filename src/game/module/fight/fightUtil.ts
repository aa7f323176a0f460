import { EnumActionType } from '#engine/animation/animationDefine';
import { MDirection } from '#engine/common/mDirection';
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
import { EffectPlaces } from './effectPlaces';
import { ShowRageSkill } from './impact';
import { PlaySkillPattern } from './skillPatterns';

const playerSkillUser = 1;
/** Skills that show an effect of the weapon on the player's body. */
const weaponSkills = [11, 12, 13, 14, 21, 22, 23, 24];
const baseHitEffects = [1, 4] as const;
const firstHitEffectChance = 0.6;
const skillHitEffect = 3;
const flyingHitEffect = 10_033;

const JobOf = ({ nBodyResId, nJobId }: SceneFightObject & { nJobId?: number }): number =>
  SceneObjUtil.MODEL_SEX_HASH.get(Number(nBodyResId)) || nJobId || 0;
const IsShown = (object: SceneFightObject) => !object.bDispose && !object.bCahce && object.visible;

/** Shows attacks and hits. */
export const FightUtil = {
  ...Directions,
  ...EffectPlaces,
  ...DamageNumbers,

  /**
   * Shows a skill being used. `_effectState` is ignored. `path` is the path on which the user was when attacking: if the
   * user has started on another one since, the figure keeps moving and doesn't turn.
   */
  DoSkillEffectUser(
    user: SceneFightObject,
    target: SceneFightObject | null,
    skillm: Q_skill_model,
    direction: number,
    _effectState?: number,
    cell?: Point,
    path: readonly Point[] | null = user.oMoveRule._pathList,
  ): void {
    if (user.GetHide() || user.IsDeadState()) return;
    const row = Q_skill_public.Get(skillm.q_skillID);
    const aim = target?.GetGridPt() ?? cell ?? user.GetGridPt();
    // A held joystick waits until the attack has ended.
    if (user === Mgr.mainPlayer && CustomControl._isMoving && user.CheckState(EnumActionType.RUN)) Mgr.map.StopPlayer();
    const hasMovedOn = user.IsMoving() && user.oMoveRule._pathList !== path;
    if (!hasMovedOn) {
      if (user.CheckState(EnumActionType.RUN)) user.StopMove();
      if (target) user.TurnToObj(target);
    }
    const facing = MDirection.IsValid(direction) && !hasMovedOn ? direction : user.nCurDirection;
    if (!(user instanceof ScenePlayer)) user.SetStateShowAttack(1, user.nCurDirection);
    else if (row!.q_attack_id) user.SetStateShowAttack(row!.q_attack_id, facing);
    if (user === Mgr.mainPlayer) {
      Mgr.gameSoundMgr.PlaySoundSkill(skillm.q_skillID);
      if (SkillUtil.IsNuqiSkill(skillm.q_skillID)) ShowRageSkill(skillm.q_skillID);
    }
    if (skillm.q_skill_user !== playerSkillUser) return;
    if (weaponSkills.includes(skillm.q_skillID)) FightUtil.DoRoleBaseSkill(user, row!.q_attack_id, skillm.q_skillID);
    if (row?.q_use_effect) FightUtil.DoUseSpecialEffect(user, aim, row.q_use_effect, skillm.q_delay_time);
  },

  /** Shows the weapon's light around the attacker. */
  DoRoleBaseSkill(figure: SceneFightObject | null, attackId: number, _skillId?: number): void {
    if (figure) FightUtil.ShowBodySkillEffect(figure, 1000 + JobOf(figure) * 100 + attackId);
  },

  DoUseSpecialEffect(caster: SceneFightObject, cell: Point, useEffect: string, wait: number): void {
    if (FightUtil.IsHideEff(caster)) return;
    PlaySkillPattern({ caster, at: { x: caster.x, y: caster.y }, cell, job: JobOf(caster), wait }, useEffect);
  },

  ShowAttackedEffect(
    attacker: SceneFightObject | null,
    target: SceneFightObject | null,
    skillm: Q_skill_model,
    row: Q_skill_public | undefined,
  ): void {
    if (!attacker || !target || !IsShown(attacker) || !IsShown(target)) return;
    if (attacker instanceof ScenePlayer)
      FightUtil.ShowBodyHitEffect(attacker, target, FightUtil.GetSkillEffectId(skillm.q_skillID));
    else if (attacker instanceof SceneMonster || attacker instanceof ScenePet) {
      const effect = Number.parseInt(row?.q_hit_effect ?? '', 10);
      if (effect > 0) FightUtil.ShowBodyHitEffect(attacker, target, effect);
    }
  },

  /** Called when a flying effect has reached its target: shows the hit. */
  CallbackEffectTweenEnd(_effect: SkillEffect, _skillm: unknown, sourceId: number, targetId: number): void {
    const source = Mgr.sceneObj.FindObject<SceneFightObject>(sourceId);
    const target = Mgr.sceneObj.FindObject<SceneFightObject>(targetId);
    if (source && target) FightUtil.ShowBodyHitEffect(source, target, flyingHitEffect);
  },

  GetSkillEffectId: (skillId: number): number =>
    SkillUtil.IsBaseSkill(skillId) ? baseHitEffects[Math.random() > firstHitEffectChance ? 1 : 0] : skillHitEffect,
};

SkillEffect.onTweenEnd = FightUtil.CallbackEffectTweenEnd;
