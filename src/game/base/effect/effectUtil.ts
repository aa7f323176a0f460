import { GetEffectUrl } from './effectUrl';
import { SkillEffect } from './skillEffect';

/** The families of effects. */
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

  /** For a screen or a bar; it ends after `lifetime` milliseconds, with 0 after one pass, below 0 when it is deleted. */
  GetShowEffect: (effid: number | string, type: number, isStand5 = false, lifetime = 0): SkillEffect =>
    SkillEffect.Create(effid, type, isStand5, -1, lifetime, 0),
};
