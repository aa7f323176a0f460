import { parseSync } from 'vite';
import { expect, test } from 'vitest';
import { OwnContentCheck } from './ownContent.ts';

test.each([
  ['if (id === 500_201) OpenSuits();', 500_201],
  ['const pages = { 500201: OpenSuits };', 500_201],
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
