import '#platform/headless';
import { beforeEach, expect, test } from 'vitest';
import { MUINumberEdit } from '#engine/ui/base/numberEdit';
import { UIHooks } from '#engine/ui/base/uiHooks';
import type { UIMgr } from '#engine/ui/base/uiMgr';
import '#game/main/screens';
import type { Node } from '#platform/node';
import type { Scene } from '#platform/scene';
import { touches } from '#platform/touch';
import { testStage } from '../../../../test/stage.ts';

let scene: Scene;
let uiMgr: UIMgr;

beforeEach(async () => {
  UIHooks.PlaySound = () => {};
  ({ scene, uiMgr } = await testStage());
});

function tap(at: Node, x = at.width / 2, y = at.height / 2): void {
  const place = at.toWorld(x, y);
  touches.noteDrawnFrame(Number.NEGATIVE_INFINITY);
  touches.begin(scene, 1, place.x, place.y);
  touches.end(1, place.x, place.y);
}

function field(x: number, y: number, placeHolder: string | number = 1): MUINumberEdit {
  const made = new MUINumberEdit();
  made.ParseJson({ type: 'Label', id: '', Position: { X: x, Y: y }, Size: { X: 160, Y: 40 } });
  made.Init();
  made.setPlaceHolder(placeHolder);
  scene.addChild(made, -1);
  return made;
}

const keypad = () => uiMgr.GetPanelByType('JianpanMainExt')!;
const Press = (...digits: number[]) => digits.map((digit) => tap(keypad().menuList[digit]));

test('the first digit replaces, others follow, and the owner holds the number in its bounds', () => {
  const count = field(600, 500);
  const told: string[] = [];
  count.setDelegate({
    editBoxTextChanged() {
      told.push(count.string);
      if (Number(count.string) > 99) count.setString(99);
    },
  });
  tap(count);
  Press(5, 7, 3);
  expect(told).toEqual(['5', '57', '573', '99']);
  tap(keypad().btnC);
  expect(count.string).toBe('1');
  Press(4);
  tap(keypad().btnOK);
  expect(count.string).toBe('4');
  expect(uiMgr.IsPanelShow(keypad())).toBe(false);
  tap(count);
  Press(0);
  expect(count.string).toBe('1');
  Press(5);
  expect(count.string).toBe('5');
});

test('words in place of a number count as nothing', () => {
  const price = field(600, 500, '输入物品总价');
  price.setPlaceholderFontColor(0x808080);
  tap(price);
  tap(keypad().btnC);
  expect(price.getString()).toBe('输入物品总价');
  Press(8, 0);
  expect(price.getString()).toBe('80');
});

test('a number never grows beyond what can be counted', () => {
  const count = field(600, 500);
  tap(count);
  Press(...Array(25).fill(9));
  expect(count.string).toBe('9'.repeat(15));
});

test('it stands beneath its field, or above one that has no room there, and a tap beside it ends it', () => {
  const [high, low, last] = [field(600, 500), field(300, 60), field(1174, 500)];
  const Corner = () => keypad().imgBg.toWorld(0, 0);
  tap(high);
  const { width, height } = keypad().imgBg;
  expect(Corner()).toEqual({ x: 680 - width / 2, y: 500 - height });
  tap(low);
  expect(Corner()).toEqual({ x: 380 - width / 2, y: 100 });
  Press(6);
  expect([high.string, low.string]).toEqual(['1', '6']);
  tap(last);
  expect(Corner().x).toBe(1334 - width);
  tap(keypad().imgBg, 3, 3);
  expect(uiMgr.IsPanelShow(keypad())).toBe(true);
  tap(high, -400);
  expect(uiMgr.IsPanelShow(keypad())).toBe(false);
});
