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
    effect: number | string,
    isDirected = true,
    isBelow = false,
    speed = 1,
    type: number = ENUM_TYPE_UER,
    waitMs = 0,
  ): void {
    if (!object || FightEffects.IsHideEff(object)) return;
    const dir = isDirected ? object.nCurDirection : 0;
    const shown = SkillEffect.Create(effect, type, isDirected, dir, 0, speed, waitMs);
    if (isBelow) object.AddBottomChild(shown);
    else object.AddTopChild(shown);
  },

  /** The effect stays where it is when the body moves on. A negative scale only mirrors it. */
  ShowSceneSkillEffect(
    object: SceneFightObject,
    effect: number | string,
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
    const shown = SkillEffect.Create(effect, type, isDirected, dir, 0, speed, waitMs);
    shown.rotation = angle;
    shown.setPosition(point.x, point.y);
    if (scale < 0) shown.flipX = true;
    else shown.scale = scale;
    if (isBelow) Mgr.sceneLayer.AddBottom(shown);
    else Mgr.sceneLayer.AddTop(shown);
  },

  ShowBodyHitEffect(
    attacker: SceneFightObject,
    target: SceneFightObject | null,
    effect: number | string,
    isBelow = false,
    speed = 1,
    waitMs = 0,
  ): void {
    if (!target || FightEffects.IsHideEff(attacker)) return;
    const shown = SkillEffect.Create(effect, ENUM_TYPE_HIT, false, 0, 0, speed, waitMs);
    shown.setPosition(0, target.GetHeight() / 2);
    if (isBelow) target.AddBottomChild(shown);
    else target.AddTopChild(shown);
  },

  /** The effect flies from one point to another and disappears there. */
  ShowEffectFlyToPos(
    from: Point,
    to: Point,
    effect: number | string,
    flightMs: number,
    direction: number,
    waitMs: number,
    scale: number,
    type: number = ENUM_TYPE_UER,
    isDirected = true,
  ): void {
    const shown = SkillEffect.Create(effect, type, isDirected, isDirected ? direction : 0, flightMs, 1, waitMs);
    shown.setPosition(from.x, from.y);
    shown.scale = scale;
    Mgr.sceneLayer.AddTop(shown);
    shown.runAction(sequence(delay(waitMs / 1000), ease(moveTo(flightMs / 1000, to.x, to.y), curves.cubicOut)));
  },

  IsHideEff: (object: SceneFightObject): boolean => object !== Mgr.mainPlayer && !Mgr.map.isShowSkill,
};
