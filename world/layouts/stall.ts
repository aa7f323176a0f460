import type { JianpanMain } from '../../src/game/ui/stall.ts';
import { at, button, image, type Layout, room, series, table } from './kit/index.ts';

const width = 410;
const height = 316;
/** From the lower edge of the screen to the keypad's upper one. */
const head = 1000;

const keys = [
  ...series('btn', 9, (id, i) => button(id, String(i + 1), { width: 118, size: 30 })),
  button('btnC', '清除', { kind: 'secondary', width: 118 }),
  button('btn0', '0', { width: 118, size: 30 }),
  button('btnOK', '确定', { kind: 'primary', width: 118 }),
];

/** So large that it covers the whole window, wherever the keypad stands in it. */
export const jianpanmain: Layout<typeof JianpanMain> = room(
  3410,
  2000,
  at(1500, 2000 - head, image('imgBg', 'window-small', width, height)),
  at(1500 + 20, 2000 - head + 25, table(3, 8, keys)),
);
