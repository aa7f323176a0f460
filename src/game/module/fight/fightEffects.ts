/*
 * Builds skill effects and hangs them either on a figure, so that they travel with it, or on the
 * scene layer, where they stay or fly to a point. The methods that take a figure first ask
 * IsHideEff, and create nothing if the skills of others are switched off. The flying effect takes
 * plain points and has no such check, so its caller must decide.
 */
import { EffectUtil } from '#game/base/effect/effectUtil';
import { SkillEffect } from '#game/base/effect/skillEffect';
import type { SceneFightObject } from '#game/base/scene/obj/sceneFightObject';
import { Mgr } from '#game/main/mgr';
import { curves, delay, ease, moveTo, sequence } from '#platform/action';
import type { Point } from '#platform/point';

const { ENUM_TYPE_HIT, ENUM_TYPE_UER } = EffectUtil;

/** Creates the effects of fights. Points are the scene's, where y grows upward; waits and times are in milliseconds. */
export const FightEffects = {
  /** The effect moves with the body. */
  ShowBodySkillEffect(
    object: SceneFightObject | null,
    effectId: number | string,
    isDirected = true,
    isBelow = false,
    speed = 1,
    type: number = ENUM_TYPE_UER,
    waitMs = 0,
  ): void {
    if (!object || FightEffects.IsHideEff(object)) return;
    const dir = isDirected ? object.nCurDirection : 0;
    const skillEffect = SkillEffect.Create(effectId, type, isDirected, dir, 0, speed, waitMs);
    if (isBelow) object.AddBottomChild(skillEffect);
    else object.AddTopChild(skillEffect);
  },

  /** The effect stays where it is when the body moves on. A negative scale only mirrors it. */
  ShowSceneSkillEffect(
    object: SceneFightObject,
    effectId: number | string,
    isDirected = true,
    isBelow = false,
    waitMs = 0,
    point: Point = object,
    angle = 0,
    scale = 1,
    speed = 1,
    type: number = ENUM_TYPE_UER,
  ): void {
    if (FightEffects.IsHideEff(object)) return;
    const dir = isDirected ? object.nCurDirection : 0;
    const skillEffect = SkillEffect.Create(effectId, type, isDirected, dir, 0, speed, waitMs);
    skillEffect.rotation = angle;
    skillEffect.setPosition(point.x, point.y);
    // The size of a negative scale is dropped: -1.5 gives a mirrored effect of normal size.
    if (scale < 0) skillEffect.flipX = true;
    else skillEffect.scale = scale;
    if (isBelow) Mgr.sceneLayer.AddBottom(skillEffect);
    else Mgr.sceneLayer.AddTop(skillEffect);
  },

  ShowBodyHitEffect(
    attacker: SceneFightObject,
    target: SceneFightObject | null,
    effectId: number | string,
    isBelow = false,
    speed = 1,
    waitMs = 0,
  ): void {
    // The attacker decides, not the target: with skills switched off, a monster's hit on the local
    // player shows no effect either.
    if (!target || FightEffects.IsHideEff(attacker)) return;
    const skillEffect = SkillEffect.Create(effectId, ENUM_TYPE_HIT, false, 0, 0, speed, waitMs);
    // The effect becomes a child of the target, so the position is relative to it: a target 120
    // high gets the effect at (0, 60).
    skillEffect.setPosition(0, target.GetHeight() / 2);
    if (isBelow) target.AddBottomChild(skillEffect);
    else target.AddTopChild(skillEffect);
  },

  /** The effect flies from one point to another and disappears there. */
  ShowEffectFlyToPos(
    start: Point,
    end: Point,
    effectId: number | string,
    flightMs: number,
    direction: number,
    waitMs: number,
    scale: number,
    type: number = ENUM_TYPE_UER,
    isDirected = true,
  ): void {
    const skillEffect = SkillEffect.Create(effectId, type, isDirected, isDirected ? direction : 0, flightMs, 1, waitMs);
    skillEffect.setPosition(start.x, start.y);
    skillEffect.scale = scale;
    Mgr.sceneLayer.AddTop(skillEffect);
    // Actions count in seconds. With a wait of 300 and a flight of 500, the effect sets off after
    // 0.3 s and arrives at 0.8 s; the same wait goes to the effect itself, so the two must stay
    // equal.
    skillEffect.runAction(sequence(delay(waitMs / 1000), ease(moveTo(flightMs / 1000, end.x, end.y), curves.cubicOut)));
  },

  IsHideEff: (object: SceneFightObject): boolean => object !== Mgr.mainPlayer && !Mgr.map.isShowSkill,
};
