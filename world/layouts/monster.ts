import type { BossRollPanel } from '../../src/game/ui/monster.ts';
import {
  at,
  bar,
  button,
  cell,
  free,
  image,
  type Layout,
  label,
  picture,
  pictureButton,
  room,
  row,
} from './kit/index.ts';

const width = 620;
const edge = '#2a1206';

export const bossrollpanel: Layout<typeof BossRollPanel> = room(
  width,
  384,
  at('middle', 40, picture('ribbon', width, 254)),
  at('middle', -76, free(image('imgLight', 'halo', 400, 400))),
  at('middle', 0, label('labTitle', '首领遗宝', { size: 44, tone: 'gold', width: 400, align: 'center', edge })),
  at('middle', 72, cell('gridAward', 104)),
  at('middle', 186, label('labGiftName', '', { size: 32, tone: 'light', width: 460, align: 'center', edge })),
  at('middle', 228, label('labTimeCue', '掷出点数最高者得', { size: 22, tone: 'dim', width: 400, align: 'center' })),
  at(130, 264, bar('progJindutiao1', 'gold', 320)),
  at(462, 257, label('labNumber1', '10', { size: 26, tone: 'gold', width: 50, align: 'center', edge })),
  at(
    'middle',
    -4,
    row(
      28,
      button('btnOut', '放 弃', { kind: 'paper', width: 190, height: 76 }),
      button('btnRoll', '掷 骰', { kind: 'great', width: 230, height: 76 }),
    ),
  ),
  at(-40, 44, pictureButton('btnClose', 'button-close', 60)),
);
