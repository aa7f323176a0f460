import '#platform/headless';
import { describe, expect, test } from 'vitest';
import { MUILabel } from './label';
import type { LabelRender } from './labelRender';

function label(keys: Record<string, unknown> = {}): MUILabel {
  const made = new MUILabel();
  made.ParseJson({ type: 'Label', id: 'labSample', ...keys });
  made.Init();
  return made;
}

const rowsOf = ({ _textArr }: MUILabel) => {
  const rows: string[] = [];
  for (const { lineNum, text } of _textArr) rows[lineNum - 1] = (rows[lineNum - 1] ?? '') + text;
  return rows;
};
const colors = (made: MUILabel) => made._textArr.map((run: LabelRender) => run.textColor);
const white = 0xffffff;

describe('a label', () => {
  test('is shifted by a pixel, and keeps the position of its layout', () => {
    const { x, y, initX, initY } = label({ Position: { X: 10, Y: 20 } });
    expect([x, y, initX, initY]).toEqual([11, 19, 10, 20]);
  });

  test.each([
    ['甲\n\n乙', ['甲', '乙']],
    ['甲\r\n乙\n', ['甲', '乙']],
    ['<br>甲', [undefined, '甲']],
    ['', ['']],
  ])('breaks %j into its rows', (text, rows) => {
    const made = label({ text: 'before' });
    made.SetString(text);
    expect(rowsOf(made)).toEqual(rows);
    expect(made.GetRows()).toBe(rows.length);
    expect(made.GetHeight()).toBe(rows.length * 24 + (rows.length - 1) * 3);
  });

  test('shows a text with placeholders when it has the values', () => {
    const made = label({ text: '剩余{@}次', htmlText: '剩余{@}次' });
    expect(made.GetString()).toBe('');
    made.FormatHtmlText(3);
    expect(made.GetString()).toBe('剩余3次');
  });

  test('applies its colour to text without a colour of its own, now and later', () => {
    const made = label({ text: "<font color='#ff0000'>红</font>白" });
    expect(colors(made)).toEqual([0xff0000, white]);
    made.SetColor(0x00ff00);
    expect(colors(made)).toEqual([0xff0000, 0x00ff00]);
  });

  test('wraps at its width, never within a letter', () => {
    const wide = label({ text: '一二三四五六七', multiline: true, size: 20, Size: { X: 61, Y: 0 } });
    expect(rowsOf(wide)).toEqual(['一二三', '四五六', '七']);
    expect(wide._textWidth).toBe(60);
    const narrow = label({ text: '𠮷龙', multiline: true, Size: { X: 0, Y: 0 } });
    expect(rowsOf(narrow)).toEqual(['𠮷', '龙', '']);
  });

  test.each([
    ['一二三】四', ['一二', '三】四']],
    ['一二【三四', ['一二', '【三四']],
    ['一二14三', ['一二', '14三']],
    ["一二<font color='#ff0000'>8%</font>三", ['一二', '8%三']],
    ['12345678', ['12345', '678']],
  ])('breaks %j only where no bracket or number is torn', (text, rows) => {
    expect(rowsOf(label({ text, multiline: true, size: 20, Size: { X: 61, Y: 0 } }))).toEqual(rows);
  });

  test('goes on wrapping after coloured words', () => {
    const made = label({ multiline: true, size: 20, Size: { X: 50, Y: 0 } });
    made.SetString("一二<font color='#ff0000'>三四五</font>六");
    expect(rowsOf(made)).toEqual(['一二三', '四五六', '']);
    expect(colors(made)[1]).toBe(0xff0000);
  });

  test.each([
    [0, 0, 0],
    [1, 100, 30],
    [2, 100, 60],
    [1, 0, -20],
    [3, 100, 0],
  ])('aligned %i in a box of %i it starts at %i', (textalign, X, x) => {
    const made = label({ text: '一二', size: 20, textalign, Size: { X, Y: 30 } });
    expect([made._textArr[0].x, made._textArr[0].y]).toEqual([x, 30]);
  });

  test('with `fits` in its layout, a text that is too long is written smaller, in the middle of its row', () => {
    const made = label({ text: '一二', fits: true, size: 24, textalign: 1, Size: { X: 100, Y: 29 } });
    const shown = () => made._textArr.map(({ size, x, y, height }) => [size, x, Math.round(y - height / 2)]);
    expect(shown()).toEqual([[24, 26, 15]]);
    made.SetString('一二三<u>四五</u>');
    expect(shown()).toEqual([
      [20, 0, 15],
      [20, 60, 15],
    ]);
    // The smallest readable size.
    made.SetString('一'.repeat(30));
    expect(made._textArr[0].size).toBe(16);
    made.SetString('一二');
    expect(shown()).toEqual([[24, 26, 15]]);
  });

  test('reuses its nodes when the text changes, and removes those that it no longer needs', () => {
    const made = label({ text: '剩余<u>5</u>秒' });
    const runs = [...made._textArr];
    made.SetString('剩余<u>4</u>秒');
    expect(made._textArr).toEqual(runs);
    expect(made._textArr.map(({ underline }) => underline)).toEqual([0, 1, 0]);
    made.SetString(5);
    expect(made.children).toEqual([runs[0]]);
    expect(made.GetString()).toBe('5');
  });

  test('a run from the pool has nothing left of its last style', () => {
    const old = label({ text: "<font color='#80ff0000'><u>旧</u></font>" });
    old.EnableOutline(0, 2);
    old.SetTextVisible(false);
    old.ClearText();
    const [run] = label({ text: '新', color: '0x102030' })._textArr;
    const { textColor, opacity, underline, outline, visible } = run;
    expect({ textColor, opacity, underline, outline, visible }).toEqual({
      textColor: 0x102030,
      opacity: 255,
      underline: 0,
      outline: null,
      visible: true,
    });
  });

  test('outlines also what it shows later', () => {
    const made = label({ text: '一' });
    made.EnableOutline(0x112233, 2);
    made.SetString('一<u>二</u>');
    expect(made._textArr.map(({ outline }) => outline)).toEqual(Array(2).fill({ color: 0x112233, width: 2 }));
  });

  test('a destroyed label can still be set', () => {
    const made = label({ text: '一' });
    made.destroy();
    expect(() => made.SetString('二')).not.toThrow();
  });
});
