/** Kinds of objects on the map. */
export const SceneObjectType = {
  ERROR: 0,
  MAINPLAYER: 1,
  PLAYER: 2,
  MONSTER: 3,
  NPC: 4,
  PET: 5,
  ITEM: 6,
  ILLUSIONPET: 7,
  JIANLING: 8,
  EFFECT: 10,
} as const;

/** The same numbers in the records that describe the objects. */
export const SceneObjectInfoType = { ...SceneObjectType, MAGIC: 11 } as const;
