import '#platform/headless';
import { beforeEach, expect, test } from 'vitest';
import { MUINumberEdit } from '#engine/ui/base/numberEdit';
import { UIHooks } from '#engine/ui/base/uiHooks';
import type { UIMgr } from '#engine/ui/base/uiMgr';
import '#game/main/screens';
import type { Node } from '#platform/node';
import type { Scene } from '#platform/scene';
import { touches } from '#platform/touch';
import { createTestStage } from '../../../../test/stage.ts';

let scene: Scene;
let uiMgr: UIMgr;

beforeEach(async () => {
  UIHooks.PlaySound = () => {};
  ({ scene, uiMgr } = await createTestStage());
});

function Tap(node: Node, x = node.width / 2, y = node.height / 2): void {
  const position = node.toWorld(x, y);
  touches.noteDrawnFrame(Number.NEGATIVE_INFINITY);
  touches.begin(scene, 1, position.x, position.y);
  touches.end(1, position.x, position.y);
}

function createField(x: number, y: number, placeHolder: string | number = 1): MUINumberEdit {
  const field = new MUINumberEdit();
  field.ParseJson({ type: 'Label', id: '', Position: { X: x, Y: y }, Size: { X: 160, Y: 40 } });
  field.Init();
  field.setPlaceHolder(placeHolder);
  scene.addChild(field, -1);
  return field;
}

const keypad = () => uiMgr.GetPanelByType('JianpanMainExt')!;
const pressDigits = (...digits: number[]) => digits.map((digit) => Tap(keypad().menuList[digit]));

test('the first digit replaces the number, more digits follow, and the field limits the result', () => {
  const count = createField(600, 500);
  const texts: string[] = [];
  count.setDelegate({
    editBoxTextChanged() {
      texts.push(count.string);
      if (Number(count.string) > 99) count.setString(99);
    },
  });
  Tap(count);
  pressDigits(5, 7, 3);
  expect(texts).toEqual(['5', '57', '573', '99']);
  Tap(keypad().btnC);
  expect(count.string).toBe('1');
  pressDigits(4);
  Tap(keypad().btnOK);
  expect(count.string).toBe('4');
  expect(uiMgr.IsPanelShow(keypad())).toBe(false);
  Tap(count);
  pressDigits(0);
  expect(count.string).toBe('1');
  pressDigits(5);
  expect(count.string).toBe('5');
});

test('a placeholder text counts as an empty number', () => {
  const price = createField(600, 500, '输入物品总价');
  price.setPlaceholderFontColor(0x808080);
  Tap(price);
  Tap(keypad().btnC);
  expect(price.getString()).toBe('输入物品总价');
  pressDigits(8, 0);
  expect(price.getString()).toBe('80');
});

test('a number has at most 15 digits', () => {
  const count = createField(600, 500);
  Tap(count);
  pressDigits(...Array(25).fill(9));
  expect(count.string).toBe('9'.repeat(15));
});

test('the keypad opens and stays below its field, or above it without room there, and closes with a tap outside', () => {
  const [middleField, bottomField, rightField] = [createField(600, 500), createField(300, 60), createField(1174, 500)];
  const keypadCorner = () => keypad().imgBg.toWorld(0, 0);
  Tap(middleField);
  const { width, height } = keypad().imgBg;
  expect(keypadCorner()).toEqual({ x: 680 - width / 2, y: 500 - height });
  middleField.x = 700;
  uiMgr.GuiStageResizeHandler();
  expect(keypadCorner().x).toBe(780 - width / 2);
  Tap(bottomField);
  expect(keypadCorner()).toEqual({ x: 380 - width / 2, y: 100 });
  pressDigits(6);
  expect([middleField.string, bottomField.string]).toEqual(['1', '6']);
  Tap(rightField);
  expect(keypadCorner().x).toBe(1334 - width);
  Tap(keypad().imgBg, 3, 3);
  expect(uiMgr.IsPanelShow(keypad())).toBe(true);
  Tap(middleField, -400);
  expect(uiMgr.IsPanelShow(keypad())).toBe(false);
});
