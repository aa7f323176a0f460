/** Shown to players who were killed by a boss's marked attack: how to avoid it. */
export const dodgeAdvice = '脚下红圈落定之前跃开，他便露出破绽';
