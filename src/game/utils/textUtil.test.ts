import { expect, test } from 'vitest';
import { ReadLabelMarkup } from '#engine/common/markup';
import { ColorUtil } from './colorUtil';
import { TextUtil } from './textUtil';

test.each([
  ['祝福值+{1},经验+{2}', [5, 20], false, '祝福值+5,经验+20'],
  ['({@}/{@})', [0, 5], false, '(0/5)'],
  ['{1}{1}', ['a'], false, 'a{1}'],
  ['{@}{1}', ['a', 'b'], false, 'a{1}'],
  ['{0}得到{1}', ['我', null], true, '我得到'],
  ['{0}{1}', ['a'], false, '{0}a'],
  ['{1}{2}', ['{2}', 'b'], false, 'b{2}'],
  ['{1}说', ["$&$1$'$$"], false, "$&$1$'$$说"],
  ['{1}', [0.1], false, '0.1'],
  ['{1}', null, false, '{1}'],
])('the placeholders of %s are filled with %j', (text, values, isServer, filled) => {
  expect(TextUtil.FormatStr(text, values, isServer)).toBe(filled);
  if (!isServer) expect(TextUtil.ConectParam(text, values)).toBe(filled);
});

test.each([
  [9999, undefined, 9999],
  [-20000, undefined, -20000],
  [10000, undefined, '1.0万'],
  [11500, undefined, '1.2万'],
  [12500, undefined, '1.3万'],
  [99999, undefined, '10.0万'],
  [15000, 0, '2万'],
  [10050, 2, '1.01万'],
  [100000000, undefined, '1.0亿'],
  [250000000, undefined, '2.5亿'],
])('%d with %s decimals is shortened to %s', (num, fixed, text) => {
  expect(TextUtil.FormatNum(num, fixed)).toBe(text);
});

test.each([
  [9999, 4, '9999'],
  [10000, 4, '1万'],
  [567890, 4, '56万'],
  [9876543210, 4, '98亿'],
  [98765432101234, 4, '98万亿'],
  [12345678, 7, '1234万'],
  [999, 2, '999'],
  [98765, 0, '9万'],
])('%d in %i digits is %s', (num, length, text) => {
  expect(TextUtil.NumberCutLength(num, length)).toBe(text);
});

test.each([
  [0, '00:00:00'],
  [59.9, '00:00:59'],
  [3661, '01:01:01'],
  [86400, '24:00:00'],
  [360000, '00:00:00'],
  [-5, '00:00:00'],
])('%d seconds are %s', (seconds, text) => {
  expect(TextUtil.SecondToHMS2(seconds)).toBe(text);
});

test.each([
  [['a'], "<font face ='res/font/dfpyuanw7.ttf'color='#ffffff'>a</font>"],
  [['a', '0x01ab25'], "<font face ='res/font/dfpyuanw7.ttf'color='#01ab25'>a</font>"],
  [['a', 0xff0000, 20], "<font face ='res/font/dfpyuanw7.ttf'size = '20' color='#ff0000'>a</font>"],
  [['a\\nb\\Nc', 'fff', -1, true, 'kai'], "<font face ='kai'color='#fff'>a<br>b<br>c</font><br>"],
  [[null, 'fff'], ''],
])('%j becomes a font tag', (parameters, html) => {
  expect(TextUtil.GetHtmlStr(...(parameters as Parameters<typeof TextUtil.GetHtmlStr>))).toBe(html);
});

test('all ways to write a colour give the same result', () => {
  for (const markup of [
    TextUtil.AddColor('x', ColorUtil.SYS_RED),
    TextUtil.AddColor('x', 'df2505'),
    TextUtil.AddColor('x', '#df2505'),
    TextUtil.GetHtmlStr('x', 0xdf2505),
  ])
    expect(ReadLabelMarkup(markup, 0)).toMatchObject([{ text: 'x', color: 0xdf2505 }]);
  expect(ReadLabelMarkup(TextUtil.AddHyperlink('x', 'item:3'), 0)).toMatchObject([{ text: 'x', href: 'item:3' }]);
  expect(ColorUtil.NumToHtmlC(0x00ff00)).toBe('#ff00');
});

test.each([
  ["a<font color='#fff'>b</font>c", 'abc'],
  ['a <3\nb>c', 'a <3\nb>c'],
  ['<<u>x', 'x'],
  [null, ''],
])('%j without tags is %j', (text, plain) => {
  expect(TextUtil.RemoveHTMLTag(text)).toBe(plain);
});

test('removing tags from very many brackets is fast', () => {
  const flood = '<'.repeat(300_000);
  const start = process.cpuUsage();
  expect(TextUtil.RemoveHTMLTag(flood)).toBe(flood);
  expect(process.cpuUsage(start).user).toBeLessThan(1_000_000);
});

test('short helpers', () => {
  expect([TextUtil.StringToArray('[10,20]'), TextUtil.StringToArray('[]'), TextUtil.StringToArray('')]).toEqual([
    ['10', '20'],
    [''],
    [],
  ]);
  expect([0, 1, 6, 7, 8, 9].map(TextUtil.GetWeekStr)).toEqual(['周日', '周一', '周六', '周日', '每日', '']);
  expect([0, 1, 10, 11, 18, 19].map(TextUtil.GetReslineLayerName)).toEqual([
    '',
    '一阶',
    '十阶',
    '十一阶',
    '十八阶',
    '',
  ]);
  expect([TextUtil.GetNumStr(7, 3), TextUtil.GetNumStr(1234, 2), TextUtil.GetNumStr(7, 9)]).toEqual([
    '007',
    '34',
    '00007',
  ]);
  expect(TextUtil.LineFeedStr('a|b|c')).toBe('a\nb\nc');
  expect(TextUtil.ReplaceEnter('a\\nb\\Nc')).toBe('a\nb\nc');
});
