import type { SampleBag, SampleHud } from '../../tools/gallery/samples.ts';
import {
  at,
  bar,
  button,
  cell,
  column,
  digits,
  type Layout,
  label,
  on,
  picture,
  pictureButton,
  room,
  row,
  series,
  sheet,
  sideTab,
  tab,
  table,
  text,
  window,
} from './kit/index.ts';

const purse = <Id extends string>(id: Id, coin: string) =>
  room(
    138,
    48,
    at(22, 'middle', picture('input-field', 116, 38)),
    at(0, 'middle', picture(`public/image/coin/${coin}.png`, 48, 48)),
    at(-8, 'middle', label(id, '28,640', { size: 19, width: 80, align: 'right' })),
  );

/** All about the chosen entry. */
const detail = sheet(
  'tooltip',
  366,
  578,
  at(27, 25, cell('gridItem')),
  at(122, 32, label('labName', '赤霄剑 +12', { size: 28, tone: '#e0736a', width: 210 })),
  at(122, 66, label('labKind', '武器 · 68级 · 已绑定', { size: 16, tone: 'dim', width: 210 })),
  at(118, 86, row(-3, ...Array.from({ length: 5 }, (_, i) => picture(i < 4 ? 'star-on' : 'star-off')))),
  at(28, 126, picture('separator-gold', 310)),
  at(34, 138, row(8, text('战力', { size: 22, tone: 'gold' }), digits('numPower', 'power', '+18650'))),
  at(
    34,
    186,
    row(
      0,
      label('labNames', '攻击<br>命中<br>暴击<br>火焰伤害', { tone: 'dim', width: 150, lines: 4 }),
      label('labValues', '+2860<br>+320<br>+5.2%<br>+180', { tone: 'cream', width: 148, lines: 4, align: 'right' }),
    ),
  ),
  at(28, 318, picture('separator-gold', 310)),
  at(28, 334, row(0, ...series('gridGem', 4, (id) => cell(id, 62)))),
  at(34, 402, label('labSkill', '剑气出鞘', { tone: '#a9dd8d', width: 300 })),
  at(
    34,
    430,
    label('labWords', '出招时有一成机会追加一道剑气，伤害为攻击的八成。', {
      size: 18,
      tone: '#e4d8c0',
      width: 300,
      lines: 2,
    }),
  ),
  at(
    'middle',
    -26,
    row(2, button('btnForge', '强化', { width: 158 }), button('btnWear', '装备', { kind: 'primary', width: 158 })),
  ),
);

export const samplebag: Layout<typeof SampleBag> = window(
  {
    title: '背包',
    width: 1076,
    height: 690,
    tabs: column(
      -4,
      sideTab('sbtnBag', '背包', { on: true }),
      sideTab('sbtnStore', '仓库'),
      sideTab('sbtnForge', '锻造'),
      sideTab('sbtnMix', '合成'),
    ),
  },
  at(294, 478, picture('ornament-mountains')),
  at(32, 56, detail),
  at(
    412,
    64,
    row(
      2,
      ...series('sbtnKind', ['全部', '装备', '材料', '丹药', '其他'], (id, words, i) =>
        tab(id, words, { group: '2', on: !i, width: 110 }),
      ),
    ),
  ),
  at(
    406,
    108,
    sheet(
      'panel-inner',
      626,
      462,
      table(
        7,
        0,
        series('grid', 35, (id) => cell(id)),
      ),
    ),
  ),
  at(404, 582, row(0, purse('labGold', 'gold'), purse('labJade', 'jade'), purse('labCopper', 'copper'))),
  at(
    -40,
    586,
    row(0, button('btnSort', '整理', { small: true }), button('btnSell', '出售', { kind: 'primary', small: true })),
  ),
);

const functions = series(
  'btnFunction',
  ['recharge', 'welfare', 'events', 'shop', 'dungeons', 'arena', 'bosses'],
  (id, use) => pictureButton(id, `hud-${use}`),
);

const skill = <Id extends string>(id: Id, name: string, size: number) =>
  room(size, size, pictureButton(id, `skill-${name}`, size * 0.85), picture('skill-frame', size, size));

const quests = series(
  'labQuest',
  [
    '[主] 问剑青城<br><font color="#fff8e8">拜访 白眉道长</font>',
    '[支] 山中药香<br><font color="#fff8e8">采集 灵芝草 (3/8)</font>',
  ],
  (id, words, i) => label(id, words, { size: 17, tone: i ? 'green' : 'gold', width: 236, lines: 2 }),
);

export const samplehud: Layout<typeof SampleHud> = room(
  1334,
  750,
  at(60, 12, picture('hud-strip', 290, 34)),
  at(100, 46, bar('barBlood', 'blood', 226)),
  at(102, 70, bar('barMana', 'mana', 190)),
  at(20, 16, picture('portrait-sword')),
  at(10, 6, picture('portrait-frame')),
  at(
    4,
    82,
    on(picture('level-plate'), label('labLevel', '68', { size: 18, tone: 'gold', width: 40, align: 'center' })),
  ),
  at(128, 17, row(12, label('labName', '青衫客', { tone: 'light' }), picture('badge-vip'))),
  at(56, 106, row(4, label('labPower', '战力', { tone: 'gold' }), digits('numPower', 'power', '1286540'))),
  at(-172, 6, row({ gap: 2 }, ...functions)),
  at(-4, 4, picture('minimap-frame')),
  at(-18, 158, on(picture('hud-strip', 140, 26), label('labPlace', '听雨镇 126,84', { size: 14, tone: 'light' }))),
  at(346, 176, on(bar('barBoss', 'boss', 388), label('labBoss', '黑风寨主  Lv.70', { size: 16, tone: 'light' }))),
  at(8, 196, row(0, tab('sbtnTask', '任务', { on: true, width: 106 }), tab('sbtnTeam', '队伍', { width: 106 }))),
  at(6, 236, sheet('ink-panel', 262, 130, column(10, ...quests))),
  at(34, -44, on(picture('joystick-base'), picture('joystick-knob'))),
  at(
    330,
    -22,
    sheet(
      'ink-panel',
      470,
      92,
      label('labChat', '[世界] 听雪楼主：帮派收人，每晚八点打副本', { size: 16, tone: 'light', width: 440, lines: 3 }),
    ),
  ),
  at(804, -34, row(0, pictureButton('btnChat', 'hud-chat'), pictureButton('btnBag', 'hud-bag'))),
  at(-22, -40, skill('btnStrike', 'sword-strike', 144)),
  at(-190, -50, skill('btnSkill1', 'sword-rain', 88)),
  at(-172, -142, skill('btnSkill2', 'sword-dash', 88)),
  at(-100, -204, skill('btnSkill3', 'sword-flame', 88)),
  at(-6, -206, skill('btnSkill4', 'sword-dragon', 88)),
);
