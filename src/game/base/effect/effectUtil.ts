import type { Node } from '#platform/node';
import { GetEffectUrl } from './effectUrl';
import { SkillEffect } from './skillEffect';

/** The few effects that are known by name. */
export const EnumEffectId = { PLAYER_LEVEL_UP_UP: 11, FIGHT_POWER_ADD: 10, TASK_FINISH: 109 } as const;

/** The types of effects, and functions that show some of them. */
export const EffectUtil = {
  ENUM_TYPE_HIT: 0,
  ENUM_TYPE_LOCUS: 1,
  ENUM_TYPE_OTHER: 2,
  ENUM_TYPE_SCENE: 3,
  ENUM_TYPE_UER: 4,
  ENUM_TYPE_UI: 5,
  ENUM_TYPE_WEP: 6,
  ENUM_TYPE_BUFF: 7,
  ENUM_TYPE_MONSTER: 8,

  GetEffectUrl,

  /**
   * Creates an effect for a screen or a bar. `lifetime` is in milliseconds: 0 ends the effect after one pass, below 0
   * keeps it until it is deleted.
   */
  GetShowEffect: (effid: number | string, type: number, isStand5 = false, lifetime = 0): SkillEffect =>
    SkillEffect.Create(effid, type, isStand5, -1, lifetime, 0),

  /** Shows that a player has reached a new level. */
  LevelUpEffect(object: { AddTopChild(node: Node): void } | null): void {
    object?.AddTopChild(SkillEffect.Create(EnumEffectId.PLAYER_LEVEL_UP_UP, EffectUtil.ENUM_TYPE_OTHER, false, -1));
  },
};
