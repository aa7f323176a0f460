import { expect, test } from 'vitest';
import {
  at,
  button,
  check,
  label,
  type Part,
  picture,
  room,
  row,
  scroll,
  sheet,
  window,
} from '../layouts/kit/index.ts';
import { layoutOf } from './layouts.ts';

const layoutFor = (part: Part) => layoutOf('test/sample', part).layout as any;

test('positions from the upper left are written as those from the lower left', () => {
  const { Size, childs } = layoutFor(
    room(400, 300, at(10, 20, label('labName', '甲乙', { width: 100 })), at(-10, 'end', picture('lock'))),
  );
  expect(Size).toEqual({ X: 400, Y: 300 });
  expect(childs.map((child: any) => [child.id, child.Position, child.Size])).toEqual([
    ['labName', { X: 10, Y: 256 }, { X: 100, Y: 24 }],
    ['', { X: 356, Y: 0 }, { X: 34, Y: 34 }],
  ]);
});

test('a window names its atlases and its close button, and has its title drawn', () => {
  const { layout, headings } = layoutOf('test/sample', window({ title: '背包', width: 600, height: 400 }));
  const { publicres, childs } = layout as any;
  expect(publicres).toEqual(['other/word-test']);
  expect(childs.at(-1)).toMatchObject({ id: 'btnClose', type: 'Button' });
  expect(headings).toMatchObject([{ text: '背包' }]);
});

const faultyParts: [what: string, make: () => Part, fault: RegExp][] = [
  ['two of one name', () => row(0, button('btnGo', '去'), button('btnGo', '走')), /two controls are called btnGo/],
  [
    'a name that the view has',
    () => room(9, 9, at(0, 0, label('visible' as never, '', { width: 1, size: 1 }))),
    /visible already/,
  ],
  ['a picture that no atlas has', () => picture('no-such-picture'), /no atlas has a picture "no-such-picture"/],
  [
    'what reaches out of its parent',
    () => room(100, 100, at(60, 0, button('btnGo', '去'))),
    /btnGo at 60, 0 reaches out/,
  ],
  [
    'words without room',
    () => room(200, 50, label('labName', '<u>甲乙丙丁</u>', { size: 30, width: 100 })),
    /words of labName/,
  ],
];

test.each(faultyParts)('%s fails the build', (_, make, fault) => {
  expect(() => layoutFor(make())).toThrow(fault);
});

test('the content of a list may be longer than its window', () => {
  const longSheet = sheet('card', 100, 900, label('labName', '甲'));
  expect(layoutFor(room(200, 200, scroll('scrollList', 200, 200, at(0, 0, longSheet)))).childs).toHaveLength(1);
});

test('the text beside a check box belongs to its touch area, other texts don’t', () => {
  const choices = row(
    12,
    row(10, check('sbtnGold', { group: 'way' }), picture('item-gold-small', 40, 40), label('labGold', '元宝')),
    room(8, 8),
    row(10, check('sbtnFree', { group: 'way' }), label('labFree', '免费')),
    room(8, 8),
    label('labHint', '次数登录重置'),
  );
  const words = layoutFor(choices).childs.map(({ id, words }: any) => (words ? [id, words] : []));
  expect(words.flat()).toEqual(['sbtnGold', 100, 'sbtnFree', 50]);
});
