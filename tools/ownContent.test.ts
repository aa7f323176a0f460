import { parseSync } from 'vite';
import { expect, test } from 'vitest';
import { OwnContentCheck } from './ownContent.ts';

test.each([
  ['if (id === 500_201) OpenSuits();', 500_201],
  ['const pages = { 500201: OpenSuits };', 500_201],
  ['if (npc.q_id === 1107) Greet();', 1107],
  ['const guideNpcIds = [1107] as const;', 1107],
  ['const name = Q_npc.Get(1107)?.q_name;', 1107],
  ['if (quest === 10_261) Hint();', 10_261],
  ['const figures = { 1: 3312 }; new UIModel(figures[page]);', 3312],
  ['ShowFigure(this.imgModel, 3312);', 3312],
  ['const waitMs = 1107;', undefined],
  ['const color = 0x7a1e9;', undefined],
  ['const stone = 500_101;', undefined],
  ["Say('去听雨镇找陆掌柜');", '听雨镇'],
  ['Say(`听雨镇`);', '听雨镇'],
  ["Say('恶人谷');", undefined],
])('in "%s" the check finds %s', (code, found) => {
  const { program } = parseSync('a.ts', code);
  const faults = new OwnContentCheck().faultsIn(program).map(({ fault }) => fault);
  expect(faults).toEqual(found ? [expect.stringContaining(String(found))] : []);
});
