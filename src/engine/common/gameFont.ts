/** Fonts by the names under which they are loaded. */
export const GameFont = {
  DEFAULT: 'res/font/dfpyuanw7.ttf',
  YAHEI: 'Microsoft YaHei',
} as const;
