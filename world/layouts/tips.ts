import type { Alert, ChenghaoTipsPanel, SlippingTipsPanel } from '../../src/game/ui/tips.ts';
import {
  at,
  button,
  column,
  image,
  imageRoot,
  type Layout,
  label,
  picture,
  pictureButton,
  room,
  row,
  sheet,
} from './kit/index.ts';

/** Three of them stand side by side on the stage: an alert may be shown one width beside its place. */
const alertWidth = 444;

export const alert: Layout<typeof Alert> = room(
  alertWidth,
  286,
  at(0, 0, picture('window-small', alertWidth, 286)),
  at('middle', 26, label('labName', '系统提示', { size: 26, width: 220, align: 'center' })),
  at(36, 64, image('imgXian', 'separator-gold', 372, 8)),
  at('middle', 78, label('labCue', '', { size: 21, width: 364, lines: 4, align: 'center' })),
  at(36, -84, image('imgXian1', 'separator-gold', 372, 8)),
  at(
    'middle',
    -24,
    row(24, button('btnSure', '确定', { kind: 'primary', width: 172 }), button('btnFalse', '取消', { width: 172 })),
  ),
  at(-6, 6, pictureButton('btnClose', 'button-close')),
);

const bonus = <A extends string, B extends string>(name: A, value: B, words: string) =>
  column(
    { gap: 2, align: 'middle' },
    label(name, words, { size: 17, tone: 'dim', width: 104, align: 'center' }),
    label(value, '+0', { size: 21, tone: 'green', width: 104, align: 'center' }),
  );

export const chenghaotipspanel: Layout<typeof ChenghaoTipsPanel> = sheet(
  'tooltip',
  400,
  360,
  at('middle', 24, label('labName', '', { size: 27, tone: 'gold', width: 320, align: 'center' })),
  at('middle', 62, image('imgXian11', 'separator-gold', 330)),
  at('middle', 70, image('imgTitle', 'soft-light', 260, 88)),
  at('middle', 70, image('imgTitle1', 'soft-light', 260, 88)),
  at('middle', 70, image('imgChenghao', 'public/image/touming.png', 300, 88)),
  at('middle', 164, image('imgXian111', 'separator-gold', 330)),
  at('middle', 176, label('labjichu1', '佩戴属性', { size: 18, tone: 'cream', width: 200, align: 'center' })),
  at(
    'middle',
    206,
    row(
      8,
      bonus('labgongji', 'labGongji1', '攻击'),
      bonus('labFangyu', 'labFangyu1', '防御'),
      bonus('labHp', 'labHp1', '生命'),
    ),
  ),
  at('middle', 262, image('imgXian1111', 'separator-gold', 330)),
  at('middle', 276, label('labCue', '', { size: 18, tone: '#e4d8c0', width: 320, lines: 2, align: 'center' })),
  at('middle', -20, label('labTimeCue', '', { size: 16, tone: 'orange', width: 320, align: 'center' })),
  at(-8, 8, pictureButton('btnClose', 'button-close')),
);

/** Notices rise closely after one another: a higher strip would lie over its neighbour. */
const stripHeight = 23;

export const slippingtipspanel: Layout<typeof SlippingTipsPanel> = imageRoot(
  'notice-strip',
  420,
  stripHeight,
  at(30, 'middle', label('labCue', '', { tone: 'light', width: 360 })),
);
