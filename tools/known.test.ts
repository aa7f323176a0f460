import { expect, test } from 'vitest';
import { numberNames } from '../world/content/icons.ts';
import { declarationFault, idFault, knownFiles, readKnownFile, renewedText } from './known.ts';

test.each(knownFiles)('names and ids that other programs rely on are the same as in $name', (file) => {
  const text = readKnownFile(file);
  expect(text, `something new is missing in tools/known/${file.name}: run npm run known`).toBe(renewedText(file, text));
});

const declared = 'request 154202 ReqSign type:Byte signNum:Byte\ntable q_sign key=q_day q_day:Int q_reward:String\n';
const ids = 'q_item 2203 神行靴\nq_title 1 初入江湖\nq_title 2 执笔山河\n';

/** Returns the new text of a file, if the code says `to` where the file has `from`. */
function renew(text: string, from: string, to: string): string {
  const changed = text.replace(from, to);
  const lines = new Map([...changed.matchAll(/^(\S+ \S+) (.*)$/gm)].map(([, key, rest]) => [key, rest]));
  return renewedText({ name: '', lines, faultOf: text === ids ? idFault : declarationFault, advice: '' }, text);
}

test.each([
  [
    'swapped fields',
    declared,
    'type:Byte signNum:Byte',
    'signNum:Byte type:Byte',
    'was … type:Byte signNum:Byte (end)',
  ],
  ['a field at the end', declared, 'signNum:Byte', 'signNum:Byte day:Int', 'is  … day:Int (end)'],
  ['a missing field', declared, ' signNum:Byte', '', 'was … signNum:Byte (end)'],
  ['a renamed column', declared, 'q_reward', 'q_prize', 'table q_sign\n    was … q_reward:String'],
  ['another number of a message', declared, '154202', '154203', 'request 154202 ReqSign is gone'],
  ['a title in the middle', ids, 'q_title 2', 'q_title 2 新来的\nq_title 3', 'q_title 2 执笔山河 is q_title 3 now'],
  ['a deleted item', ids, 'q_item 2203 神行靴\n', '', 'q_item 2203 神行靴 is gone'],
])('%s is refused with a message that names it', (_, text, from, to, fault) => {
  expect(() => renew(text, from, to)).toThrow(fault);
});

test.each([
  ['a new name', '神行靴', '飞云靴'],
  ['a new row', 'q_title 1', 'q_item 2204 飞云靴\nq_title 1'],
])('%s is added to the file', (_, from, to) => {
  expect(renew(ids, from, to)).toBe(ids.replace(from, to));
});

test('an icon with its own number moves no other one, and shares its number with none', () => {
  const icons = { robe: '', comb: '', bell: '', die: '' };
  expect(numberNames(icons, 1, { comb: 3 })).toEqual({ robe: 1, comb: 3, bell: 2, die: 4 });
  expect(() => numberNames(icons, 1, { comb: 3, die: 3 })).toThrow('die');
});
