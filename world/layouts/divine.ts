import type {
  ShenZhuangDaZao,
  ShenZhuangFenJieLists,
  ShenZhuangFenJieMain,
  ShenZhuangPanel,
  ShenZhuangShengJiMain,
} from '../../src/game/ui/divine.ts';
import {
  anvil,
  before,
  firstNeed,
  gains,
  furnace as ground,
  heart,
  hint,
  line,
  pagePlace,
  pageRail,
  secondNeed,
  summit,
} from './kit/forge.ts';
import {
  at,
  button,
  cell,
  image,
  type Layout,
  label,
  layer,
  picture,
  room,
  row,
  scene,
  sheet,
  text,
} from './kit/index.ts';

export const shenzhuangpanel: Layout<typeof ShenZhuangPanel> = scene({ title: '神装', rail: pageRail }, pagePlace);

const costAndButton = (needs: string) => [
  ...anvil,
  at(heart.x - 300, 640, label('labLevel', '', { ...hint, size: 26, tone: 'light' })),
  at(
    920,
    4,
    layer(
      'imgDi2',
      sheet(
        'lacquer-box',
        400,
        474,
        at('middle', 32, before(26)),
        at('middle', 100, line),
        at(32, 124, gains),
        at('middle', 226, line),
        at(34, 238, text(needs, { size: 22, tone: 'dim' })),
        at(34, 270, firstNeed),
        at(34, 364, secondNeed),
      ),
    ),
  ),
  summit(text('已是神装之巅', { size: 24, tone: 'light' })),
  at(1038, 640, button('btnHeCheng', '合 成', { kind: 'great', width: 282 })),
];

export const shenzhuangdazao: Layout<typeof ShenZhuangDaZao> = scene({ ground }, ...costAndButton('打造所需：'));
export const shenzhuangshengjimain: Layout<typeof ShenZhuangShengJiMain> = scene(
  { ground },
  ...costAndButton('升级所需：'),
);

export const shenzhuangfenjiemain: Layout<typeof ShenZhuangFenJieMain> = scene(
  { ground },
  at(140, 84, layer('imgList', room(752, 612, at(14, 14, image('imgContent', 'clear', 724, 584))))),
  at(heart.x - 300, 640, label('labEmpty', '背包里没有神装，先去打造一件吧', { ...hint, size: 26, tone: 'light' })),
  at(
    920,
    4,
    sheet(
      'lacquer-box',
      400,
      474,
      at('middle', 34, label('labHuiShou', '回收神装返还 100% 碎片', { size: 26, tone: 'gold' })),
      at('middle', 86, line),
      at('middle', 150, cell('gridBack', 120, 'cell-glass')),
      at('middle', 290, label('labBack', '', { size: 44, tone: 'light', width: 330, align: 'center' })),
      at('middle', 370, text('可用来打造、升级更好的神装', { size: 22, tone: 'dim' })),
    ),
  ),
  at(1038, 640, button('btnHuiShou', '一键回收', { kind: 'great', width: 282 })),
);

export const shenzhuangfenjielists: Layout<typeof ShenZhuangFenJieLists> = room(
  724,
  116,
  // Keeps the fire of the background from shining through.
  at(2, 4, picture('glass-panel-deep', 720, 108)),
  at(22, 14, cell('grid1', 88)),
  at(
    130,
    20,
    row(
      14,
      label('lab1', '', { size: 28, tone: 'light', width: 150 }),
      label('lab2', '', { size: 22, tone: 'dim', width: 70 }),
      label('lab3', '(推荐回收)', { size: 22, tone: 'green' }),
    ),
  ),
  at(130, 66, label('lab4', '', { size: 24, tone: 'gold', width: 400 })),
  at(-24, 'middle', button('btnHuiShou', '回 收', { kind: 'glass', width: 126, height: 76, size: 26 })),
);
