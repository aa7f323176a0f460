/** Folder of a boss's large animation, by the number of its head (`q_head_resid`). */
export const BossAnimationUrl = (headId: number | string): string => `res/animation/effect/ui/roleshow/boss/${headId}`;
