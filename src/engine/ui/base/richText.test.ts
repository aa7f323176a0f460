import '#platform/headless';
import { expect, test, vi } from 'vitest';
import { MUIRichType } from '#engine/common/markup';
import { events, frameEvents } from '#platform/events';
import { Node } from '#platform/node';
import { Scene } from '#platform/scene';
import { touches } from '#platform/touch';
import { LabelRender } from './labelRender';
import { MUIRichText } from './richText';

function face(): Node {
  const node = new Node();
  node.setContentSize(50, 40);
  return node;
}

/** Letters are 20 wide and 24 high. */
function rich(text: string, width = 0, set?: (made: MUIRichText) => void): MUIRichText {
  const made = new MUIRichText();
  made.SetFontSize(20);
  made.SetDimensions(width);
  made.SetCustomNodeCallback(face, {});
  set?.(made);
  made.SetString(text);
  made.UpdateView();
  return made;
}

const rowsOf = ({ rowConfig }: MUIRichText) =>
  rowConfig.map(({ nodes }) => nodes.map((node) => (node instanceof LabelRender ? node.text : '☺')).join('|'));

test.each([
  ['每次换行都算<br><br>二<br>', 0, ['每次换行都算', '', '二', '']],
  ['不换\n行', 0, ['不换\n行']],
  ['一二三四五', 40, ['一二', '三四', '五']],
  ['一二三　<br>四', 60, ['一二三', '四']],
  ['一二<u>三四</u>', 60, ['一二|三', '四']],
  ['一<c href="1"/>二', 60, ['一', '☺|二', '']],
  ['一<c href="1"/>二三', 30, ['一', '☺|二', '三']],
  ['一<a href="x">二三四</a>', 60, ['一|二三', '四']],
])('%j in a width of %i has the rows %j', (text, width, rows) => {
  expect(rowsOf(rich(text, width))).toEqual(rows);
});

test('a link is only broken if it is longer than a row', () => {
  const whole = (made: MUIRichText) => made.SetHyperlinkBreakLine(true);
  expect(rowsOf(rich('一<a href="x">二三四</a>五', 60, whole))).toEqual(['一', '二三四|五', '']);
  expect(rowsOf(rich('一<a href="x">二三四五</a>', 60, whole))).toEqual(['一', '二三四', '五']);
});

test('rows are as high as their content, or have a fixed height', () => {
  const made = rich('一<c href="1"/><br><br>二');
  expect([made.width, made.height]).toEqual([70, 64]);
  expect(made.rowConfig[0].nodes.map(({ y }) => y)).toEqual([56, 64]);
  made.SetFixedHeight(30);
  made.UpdateView();
  expect(made.height).toBe(90);
});

test('a tap on either part of a broken link calls back with its target', () => {
  const opened = vi.fn();
  const made = rich('一<a href="item_5">二三四</a>', 60, (text) => text.SetOpenUrlCallback(opened, {}));
  const scene = new Scene();
  scene.enter();
  scene.addChild(made);
  for (const [x, y] of [
    [10, 40],
    [30, 40],
    [10, 10],
  ]) {
    touches.begin(scene, 1, x, y);
    touches.end(1, x, y);
  }
  expect(opened.mock.calls).toEqual(Array(2).fill(['item_5', made]));
});

test('the parse callback may change the text, which shows with the next frame and leaves no listener', () => {
  const scene = new Scene();
  scene.enter();
  const before = events.size;
  const made = new MUIRichText();
  scene.addChild(made);
  made.SetParseTextCallback((items) => items.filter(({ type }) => type !== MUIRichType.NEWLINE), {});
  made.SetString('一<br>二');
  expect(made.children).toEqual([]);
  events.emit(frameEvents.afterUpdate);
  expect(rowsOf(made)).toEqual(['一|二']);
  expect(events.size).toBe(before);
});
