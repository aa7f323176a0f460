/** What the blows of a leader ask for: said to whoever has fallen to one. */
export const leapAside = '脚下红圈落定之前跃开，他便露出破绽';
