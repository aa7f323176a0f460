import type { BianqiangFrame, BianqiangMain } from '../../src/game/ui/strong.ts';
import { at, type Layout, label, layer, panelRoot, picture, pictureButton, room } from './kit/index.ts';

const width = 132;
const height = 128;

/** An icon with its name. */
export const bianqiangframe: Layout<typeof BianqiangFrame> = room(
  width,
  height,
  at('middle', 0, pictureButton('btnWay', 'clear', 92)),
  at('middle', 94, label('labWay', '', { size: 22, tone: 'cream', width, align: 'center' })),
);

/** Shows three rows at once; more can be scrolled to. It is narrow, so that the player's figure stays visible beside it. */
export const bianqiangmain: Layout<typeof BianqiangMain> = panelRoot(
  'glass-panel-deep',
  304,
  474,
  at('middle', 14, label('labTitle', '现在就能变强', { size: 28, tone: 'gold', width: 200, align: 'center' })),
  at('middle', 54, picture('separator-gold', 264, 6)),
  at('middle', 72, layer('imgBg', room(2 * width, 3 * height))),
  at(-4, 4, pictureButton('btnClose', 'button-close', 60)),
);
