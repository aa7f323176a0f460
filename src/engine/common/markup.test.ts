/*
 * Checks how markup is split into runs, in two readings: for labels, where a run carries a flag
 * for its new line, and for rich texts, where breaks and pictures are entries of their own. Floods
 * of broken tags at the end check that the time doesn't grow with the square of the length.
 */
import { expect, test } from 'vitest';
import { BreakLines, MUIRichType, ReadLabelMarkup, ReadMarkup } from './markup';

/**
 * The label's own colour, expected where a font tag has no usable colour. Text outside font tags
 * has null instead.
 */
const ownColor = 0x123456;

/** A run in short: "/" for a new line, the text, then "_" for underlined, its colour and its link. */
const DescribeRuns = (markup: string) =>
  ReadLabelMarkup(markup, ownColor).map(
    ({ text, color, underline, isNewLine, href }) =>
      (isNewLine ? '/' : '') +
      text +
      (underline ? '_' : '') +
      (color === null ? '' : `#${color.toString(16)}`) +
      (href === null ? '' : `@${href}`),
  );

// Closing an inner font returns to the outer colour, and surplus closing tags are ignored. Breaks
// in a row count once, and one at the end adds nothing. Colours are printed without leading zeros,
// so "#00ff00" shows as "#ff00".
test.each([
  ['plain', ['plain']],
  ['', ['']],
  ['a<u>b</u>c', ['a', 'b_', 'c']],
  ["<font color='#ff0000'>r<font color='#00ff00'>g</font>r</font>o", ['r#ff0000', 'g#ff00', 'r#ff0000', 'o']],
  ['<FONT color="#0xDF2505">x</FONT><U>y</U>', ['x#df2505', 'y_']],
  ["<font color='##1ab25'>x</font><font color='#3a2707 '>y</font>", ['x#1ab25', 'y#3a2707']],
  ["<font face ='f'size = '20' color='#80ffffff'>x", ['x#80ffffff']],
  ['<font>x</font><font color="#zz">y</font></font></font>z', ['x#123456', 'y#123456', 'z']],
  ['<a href="event:1_ff">me</a>!', ['me@event:1_ff', '!']],
  ['<a>x', ['x']],
  ['a<br><br/>b<br>', ['a', '/b']],
  [BreakLines('a\r\nb\n\nc\n'), ['a', '/b', '/c']],
  ['<br>a', ['/a']],
  ['<b>a</b><custom href="#10001">b', ['a', 'b']],
])('a label reads %j as %j', (markup, runs) => {
  expect(DescribeRuns(markup)).toEqual(runs);
});

test.each([
  ['what is no tag', 'I <3 you <u>1>0</u> >_< a<b', ['I <3 you ', '1>0_', ' >_< a<b']],
  ['an empty pair of brackets', '<><u>x</u>', ['<>', 'x_']],
  ['a name in brackets', '<龙>', ['<龙>']],
  ['what opens no tag and closes none', '<龙>虎: I <3 you, 5 > 3<u>!</u>', ['<龙>虎: I <3 you, 5 > 3', '!_']],
])('%s is read as text', (_, markup, runs) => {
  expect(DescribeRuns(markup)).toEqual(runs);
});

test.each([["<font color='#df2505'></font>"], ['<u></u>'], ['<br>'], ['<custom href="#10001">']])(
  '%s around nothing shows nothing',
  (markup) => {
    // One run with an empty text is left, not an empty list.
    expect(DescribeRuns(markup)).toEqual(['']);
  },
);

test('a rich text counts each break, knows pictures, faces and sizes, and ends no line at a line feed', () => {
  const font = { color: 0xff00, face: 'kai', size: 20 };
  const plain = { type: MUIRichType.TEXT, font: null, underline: false, hyperlink: null };
  expect(
    ReadMarkup(
      'a\nb<br><br><a href="hyper:1"><font color="#00ff00" font="kai" size="20">x</font></a><custom href="#10001"><br>',
    ),
  ).toEqual([
    { ...plain, content: 'a\nb' },
    { type: MUIRichType.NEWLINE },
    { type: MUIRichType.NEWLINE },
    { ...plain, content: 'x', font, hyperlink: 'hyper:1' },
    { type: MUIRichType.CUSTOM, key: '#10001' },
    { type: MUIRichType.NEWLINE },
  ]);
  // The last size given counts, and one out of range reads as null, even after a valid 20. The
  // face is null too, since it is taken from `font`, as in "kai" above, and not from `face`.
  for (const size of [-1, 9999])
    expect(ReadMarkup(`<font face ='kai'size = '20' size='${size}'>x`)).toEqual([
      { ...plain, content: 'x', font: { color: null, face: null, size: null } },
    ]);
});

test.each(['<', '>', '<a', '<>', '<font ', 'href="', "<font color='#", '#', '<u>', '</font>', "<a href='"])(
  'a flood of %j costs no more than its length',
  (piece) => {
    // The processor's own time: other work beside it doesn't count.
    const Cost = (count: number) => {
      const start = process.cpuUsage();
      // The flood is tried both inside a tag that is never closed and as plain content with a
      // single ">" at its end.
      ReadMarkup(`<a ${piece.repeat(count)}`);
      ReadMarkup(`${piece.repeat(count)}>`);
      // `cpuUsage` counts in microseconds, so this is in milliseconds and the limit below is ten
      // seconds.
      return process.cpuUsage(start).user / 1000;
    };
    // A short run first warms up the code, so that compiling it weighs less in the measured one.
    Cost(1000);
    // Work that grows with the square would take minutes.
    expect(Cost(300_000)).toBeLessThan(10_000);
  },
);
