import type { BianqiangMain } from '../../src/game/ui/strong.ts';
import { at, column, type Layout, label, panelRoot, picture, pictureButton, room, row } from './kit/index.ts';

/** A sign for each way, with its name. */
const way = <N extends 1 | 2 | 3 | 4 | 5 | 6 | 7 | 8>(number: N) =>
  room(
    132,
    128,
    at('middle', 0, pictureButton(`btnWay${number}`, 'clear', 92)),
    at('middle', 94, label(`labWay${number}`, '', { size: 22, tone: 'cream', width: 132, align: 'center' })),
  );

export const bianqiangmain: Layout<typeof BianqiangMain> = panelRoot(
  'glass-panel-deep',
  568,
  344,
  at('middle', 14, label('labTitle', '现在就能变强', { size: 28, tone: 'gold', width: 300, align: 'center' })),
  at('middle', 54, picture('separator-gold', 480, 6)),
  at('middle', 72, column(0, row(0, way(1), way(2), way(3), way(4)), row(0, way(5), way(6), way(7), way(8)))),
  at(-4, 4, pictureButton('btnClose', 'button-close', 60)),
);
