import { describe, expect, test, vi } from 'vitest';
import { ParseUtil } from './parseUtil';

const { FormatFastJsonStr, DecodAttribute, ReadJson, ReadItems, ReadAttributes, ReadLists } = ParseUtil;

describe('loose objects', () => {
  test.each([
    ['{7:100,8:200}', '{"7":"100","8":"200"}'],
    ['{7:100,8:200,}', '{"7":"100","8":"200"}'],
    ['{7:100,8:200, }', '{"7":"100","8":"200"}'],
    ['{ 7 : 100 }', '{" 7 ":" 100 "}'],
    ['[[30,1],[50,2],[70,3]]', '[[30,1],[50,2],[70,3]]'],
    ['[{7:100},{8:200}]', '[{"7":"100"},{"8":"200"}]'],
    ['{a:}', '{"a":""}'],
    ['{7:-1.5}', '{"7":"-1.5"}'],
    ['{a:{b:1}}', '{"a":""{"b":"1"}}'],
    ['{t:12:30}', '{"t":"12":30}'],
    ['{:1}', '{:1}'],
    ['[1,]', '[1,]'],
    ['', undefined],
    [null, undefined],
  ])('%s becomes %s', (text, json) => expect(FormatFastJsonStr(text)).toBe(json));

  test.each([
    ['{7:100,1:20,}', [1, 20, 7, 100]],
    ['{1: 35}', [1, 35]],
    ['{14:25%}', [14, 25]],
    [null, []],
  ])('%s reads as %j', (text, flat) =>
    expect(ReadAttributes(text).flatMap(({ type, value }) => [type, value])).toEqual(flat),
  );
});

test.each([
  ['{0:{7:100}}', [7, '100']],
  ['{0:{7:100},1:{8:200}}', [7, '100', 8, '200']],
  ['{0:{7:100,8:200,9:300},1:{10:5}}', [7, '100', 8, '200', 9, '300', 10, '5']],
  ['{0:{7:100 }}', [7, '100 ']],
  ['{0: {7:100}}', [Number.NaN, '100']],
  ['{0:{7:1:2}}', []],
  ['{}', []],
  ['{', []],
  ['', []],
])('the pairs in %s are %j', (text, flat) =>
  expect(DecodAttribute(text).flatMap(({ type, value }) => [type, value])).toEqual(flat),
);

test.each([
  ['100_15;101', [['100', '15'], ['101']]],
  ['100_15;', [['100', '15']]],
  [null, []],
])('%s is read as the lists %j', (text, lists) => expect(ReadLists(text)).toEqual(lists));

test('a broken cell reads as nothing and is logged', () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  expect(ReadItems('[{"mod":1,"num":2}]')).toEqual([{ mod: 1, num: 2 }]);
  expect(ReadItems('[{"mod":1')).toEqual([]);
  expect(log.mock.calls.join()).toContain('[{"mod":1');
  log.mockClear();
  expect(ReadJson('')).toBeNull();
  expect(log).not.toHaveBeenCalled();
});
