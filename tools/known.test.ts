import { expect, test } from 'vitest';
import { declarationFault, idFault, knownFiles, renewed, textOf } from './known.ts';

test.each(knownFiles)('what others rely on stays as $name has it', (file) => {
  const text = textOf(file);
  expect(text, `something new is missing in tools/known/${file.name}: run npm run known`).toBe(renewed(file, text));
});

const declared = 'request 154202 ReqSign type:Byte signNum:Byte\ntable q_sign key=q_day q_day:Int q_reward:String\n';
const ids = 'q_item 2203 神行靴\nq_title 1 初入江湖\nq_title 2 执笔山河\n';

test.each([
  [
    'swapped fields',
    declared,
    ['type:Byte signNum:Byte', 'signNum:Byte type:Byte'],
    'was … type:Byte signNum:Byte (end)',
  ],
  ['a field at the end', declared, ['signNum:Byte', 'signNum:Byte day:Int'], 'is  … day:Int (end)'],
  ['a missing field', declared, [' signNum:Byte', ''], 'was … signNum:Byte (end)'],
  ['a renamed column', declared, ['q_reward', 'q_prize'], 'table q_sign\n    was … q_reward:String'],
  ['a request that is gone', declared, ['154202', '154203'], 'request 154202 ReqSign is gone'],
  ['a title in the middle', ids, ['q_title 2', 'q_title 2 新来的\nq_title 3'], 'q_title 2 执笔山河 is q_title 3 now'],
  ['a deleted item', ids, ['q_item 2203 神行靴\n', ''], 'q_item 2203 神行靴 is gone'],
  ['a new name', ids, ['神行靴', '飞云靴'], null],
  ['a new row', ids, ['q_title 1', 'q_item 2204 飞云靴\nq_title 1'], null],
])('%s', (_, text, [from, to], fault) => {
  const changed = text.replace(from, to);
  const lines = new Map([...changed.matchAll(/^(\S+ \S+) (.*)$/gm)].map(([, key, rest]) => [key, rest]));
  const faultOf = text === ids ? idFault : declarationFault;
  const file = { name: 'ids.txt', lines, faultOf, advice: '' };
  if (fault) expect(() => renewed(file, text)).toThrow(fault);
  else expect(renewed(file, text)).toBe(changed);
});
