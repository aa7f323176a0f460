import type { SampleBag } from '../../tools/gallery/samples.ts';
import {
  at,
  button,
  cell,
  column,
  digits,
  heading,
  type Layout,
  label,
  picture,
  row,
  series,
  sheet,
  sideTab,
  tab,
  table,
  text,
  window,
} from './kit/index.ts';

const purse = (id: 'labGold' | 'labJade' | 'labCopper', coin: string, amount: string) =>
  sheet('input-field', 118, 38, at(-12, 'middle', label(id, amount, { size: 19, width: 80, align: 'right' })));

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
    ),
  },
  at(412, 64, row(2, tab('sbtnAll', '全部', { group: '2', on: true }), tab('sbtnEquip', '装备', { group: '2' }))),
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
  at(412, 590, row(20, purse('labGold', 'gold', '28,640'), purse('labJade', 'jade-coin', '3,205'))),
  at(
    -40,
    588,
    row(0, button('btnSort', '整理', { small: true }), button('btnSell', '出售', { kind: 'primary', small: true })),
  ),
);
