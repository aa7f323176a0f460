import '#platform/headless';
import { expect, test, vi } from 'vitest';
import { Filter } from '#engine/filter/filter';
import { LoadMgr } from '#engine/loader/loadMgr';
import '#engine/ui/base/controls';
import { MUIImage } from '#engine/ui/base/image';
import type { MUILabel } from '#engine/ui/base/label';
import type { LayoutNode } from '#engine/ui/base/layoutNode';
import { UIRes } from '#engine/ui/base/uiRes';
import { Scene } from '#platform/scene';
import type { SpriteFrame } from '#platform/spriteFrame';
import { UIUtil } from './uiUtil';

test.each([
  ['0x3a2707', undefined, 0x3a2707, 255],
  ['0x3a27073a', undefined, 0x27073a, 0x3a],
  ['', undefined, 0, 255],
  ['wrong', 10, 0, 10],
  [0xffffff, 0, 0xffffff, 255],
  [0, 120, 0, 120],
  [0x80ffffff, 5, 0xffffff, 0x80],
  ['255', undefined, 255, 255],
])('the colour %s with alpha %s', (color, given, rgb, alpha) => {
  expect(UIUtil.GetCCColor(color, given)).toEqual({ rgb, alpha });
});

test.each([
  [null, ''],
  ["<font color='#ff0000'>甲</font>乙", '甲乙'],
  ['<br>', ''],
  ['a < b', 'a < b'],
  ['<u>1>0</u>', '0'],
  ['<>x', '<>x'],
])('%s without its markup', (html, text) => {
  expect(UIUtil.GetTextByHtmlText(html)).toBe(text);
});

test.each([
  ['{@}/{@}', [3, 10], '3/10'],
  ['{2}-{1}', [5, 6], '6-5'],
  ['{1}{1}', [5], '5{1}'],
  ['{@}{1}', [1, 2], '1{1}'],
  ['{@}', [], '{@}'],
  ['{@}{@}', ['{@}', 7], '7{@}'],
  ['{1}', ['$&'], '$&'],
  ['{1}', null, '{1}'],
  [undefined, [1], undefined],
])('%s filled with %j', (html, values, text) => {
  expect(UIUtil._ConectParam(html, values)).toBe(text);
});

test.each([
  ['http://10.0.0.1:8080/a/b.png', true],
  ['https://cdn.example.cn', true],
  ['ftp://user:word@localhost/x', true],
  ['res/ui/image/public.png', false],
  ['http://0.1.1.1/', false],
  ['http://1.256.1.1/', false],
  ['http://example.c0m/', false],
])('%s is an address: %s', (text, isAddress) => {
  expect(UIUtil.urlRegExp().test(text)).toBe(isAddress);
});

test('an icon whose atlas loads late replaces the default, and no window waits for it', () => {
  const frame = { width: 84, height: 84, retain() {}, release() {}, texture: null } as unknown as SpriteFrame;
  const frames = { '7.png': frame };
  UIRes.uiResPanelMap.set('public', { 'gift.png': frame });
  const icon = UIUtil.GetIconByUrl('goods/7.png', 'public/gift.png');
  expect([icon._url, UIRes.IsLoadingWithin(icon)]).toEqual(['public/gift.png', false]);
  // The cell has been greyed out meanwhile, as for a reward that is claimed.
  Filter.GrayScale(icon);
  vi.spyOn(LoadMgr, 'LoadTexture').mockImplementation((...[, , , atlas]: any[]) => atlas.complete(frames));
  UIRes.LoadIconRes('goods', { Callback() {}, ErrCallback() {} });
  expect([icon._url, icon.children.map(({ gray }) => gray)]).toEqual(['goods/7.png', [true]]);
  // There is no such icon.
  expect(UIUtil.GetIconByUrl('goods/8.png', 'public/gift.png')._url).toBe('public/gift.png');
});

const redDotLayout: LayoutNode = { type: 'Image', id: 'dot', Position: { X: 10, Y: 20 }, Size: { X: 42, Y: 42 } };

function buildControl<T>(control: T & { ParseJson(node: LayoutNode): void; Init(): void }, node: LayoutNode): T {
  control.ParseJson(node);
  control.Init();
  return control;
}

test('a red dot pulsates around its middle, with a single action', () => {
  const scene = new Scene();
  scene.enter();
  const dot = buildControl(new MUIImage(), redDotLayout);
  scene.addChild(dot);
  UIUtil.SetRedTipVisible(dot, true);
  UIUtil.SetRedTipVisible(dot, true);
  expect([dot.x, dot.y, dot.actions?.length]).toEqual([31, 41, 1]);
  UIUtil.SetRedTipVisible(dot, false);
  expect([dot.x, dot.visible, dot.actions?.length ?? 0]).toEqual([31, false, 0]);
});

test('a clone has the position of its layout and its own named controls', () => {
  const child = { type: 'Label', id: 'labName', htmlText: '{@}级' };
  const first = buildControl(new MUIImage(), { ...redDotLayout, childs: [child] });
  const copy = UIUtil.CloneUI(first) as MUIImage & { labName: MUILabel };
  UIUtil.ConnectLabelHtmlText(copy.labName, [5]);
  expect([copy.x, copy.labName.parent, 'labName' in first]).toEqual([10, copy, false]);
});
