/** Width and height of a map cell, and of the screen for which windows are designed, in pixels. */
export const MGameDefine = {
  GRID_WIDTH: 50,
  GRID_HEIGHT: 50,
  SCREEN_WIDTH: 1334,
  SCREEN_HEIGHT: 750,
  ANIMATION_SCALE: 1,
  MAP_SCALE: 1,
} as const;
