import type { Alert, ChenghaoTipsPanel, SlippingTipsPanel } from '../../src/game/ui/tips.ts';
import { at, button, image, type Layout, label, picture, pictureButton, room, row, sheet } from './kit/index.ts';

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
  row(
    0,
    label(name, words, { tone: 'dim', width: 90 }),
    label(value, '+0', { tone: 'green', width: 120, align: 'right' }),
  );

export const chenghaotipspanel: Layout<typeof ChenghaoTipsPanel> = sheet(
  'tooltip',
  400,
  470,
  at('middle', 28, label('labName', '', { size: 28, tone: 'gold', width: 320, align: 'center' })),
  at('middle', 74, image('imgXian11', 'separator-gold', 330)),
  at('middle', 90, image('imgChenghao', 'public/image/touming.png', 300, 90)),
  at('middle', 90, image('imgTitle', 'public/image/touming.png', 300, 90)),
  at('middle', 90, image('imgTitle1', 'public/image/touming.png', 300, 90)),
  at('middle', 194, image('imgXian111', 'separator-gold', 330)),
  at(36, 210, label('labjichu1', '基础属性', { size: 22, tone: 'cream', width: 200 })),
  at(36, 244, bonus('labgongji', 'labGongji1', '攻击')),
  at(36, 272, bonus('labFangyu', 'labFangyu1', '防御')),
  at(36, 300, bonus('labHp', 'labHp1', '生命')),
  at('middle', 336, image('imgXian1111', 'separator-gold', 330)),
  at(36, 350, label('labCue', '', { size: 18, tone: '#e4d8c0', width: 328, lines: 3 })),
  at(36, -26, label('labTimeCue', '', { size: 17, tone: 'orange', width: 328 })),
  at(-8, 8, pictureButton('btnClose', 'button-close')),
);

export const slippingtipspanel: Layout<typeof SlippingTipsPanel> = sheet(
  'hud-strip',
  420,
  38,
  at('middle', 'middle', label('labCue', '', { size: 20, tone: 'light', width: 360 })),
);
