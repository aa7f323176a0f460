import { ToolBase } from '#engine/tool/toolBase';

/** What a figure of the scene can be doing. */
export const EnumActionType = {
  STAND: 0,
  RUN: 2,
  JUMP: 3,
  JUMP_FLY: 4,
  JUMP_SKY2: 5,
  JUMP_DOWN: 6,
  SIT: 7,
  SITDOUBLE: 8,
  WOUND: 9,
  DEAD: 10,
  WATERSTAND: 11,
  WATERRUN: 12,
  PROGRESS: 13,
  WINK_MOVE: 14,
  BEAT_FLAT: 15,
  AC_NIL: 17,
  RIDE: 18,
  ATTACK: 19,
  ATTACK2: 20,
  ATTACK3: 21,
  PARRY: 22,
  PARRY2: 23,
  BACKOUT: 24,
  SING: 25,
  ATTACK4: 26,
  ATTACK5: 27,
  STAND2: 28,
  BACKOUT2: 29,
  ATTACK6: 30,
  ATTACK7: 31,
  MOVEMOMENT: 32,
  DOWNHILL: 51,
  STAND5: 100,
} as const;

/** The folders that hold the pictures of each action. */
export const EnumActionName = {
  STAND: 'stand',
  RUN: 'walk',
  JUMP: 'jump',
  JUMP_FLY: 'jump',
  JUMP_SKY2: 'jump2',
  JUMP_DOWN: 'jump3',
  SIT: 'sit',
  SITDOUBLE: 'sit',
  WOUND: 'injured',
  DEAD: 'death',
  WATERSTAND: 'waterstand',
  WATERRUN: 'waterwalk',
  ATTACK: 'attack',
  ATTACK2: 'attack2',
  ATTACK3: 'attack3',
  PARRY: 'parry',
  PARRY2: 'parry2',
  BACKOUT: 'kneel',
  SING: 'stand',
  ATTACK4: 'attack4',
  ATTACK5: 'attack5',
  BACKOUT2: 'kneel2',
  ATTACK6: 'attack6',
  ATTACK7: 'attack7',
  MOVEMOMENT: 'attack5',
  STAND5: 'stand5',
} as const;

/** What is shown of a figure until its pictures have loaded. */
export const EnumDefaultResType = { NONE: 0, SCENE_OBJ: 1 } as const;

const names: (string | undefined)[] = [];
for (const [key, name] of Object.entries(EnumActionName))
  names[EnumActionType[key as keyof typeof EnumActionName]] = name;

export const MAnimationDefine = {
  /** An action keeps another from starting for at most this many milliseconds. */
  MAX_CHANGE_TIME: 3000,
  JUMP_ARR: ['jump', 'jump2', 'jump3', 'jump4'],
  lastJump: 'jump',

  GetActionName: (type: number): string | undefined => names[type],

  /** A random jump animation, other than the last one of any figure. */
  GetRandomJump(): string {
    const { JUMP_ARR, lastJump } = MAnimationDefine;
    let name = lastJump;
    while (name === lastJump) name = JUMP_ARR[ToolBase.RamdonRangeInt(1, 4)];
    MAnimationDefine.lastJump = name;
    return name;
  },
};
