import { patch } from '../../../test/patch.ts';
import '#platform/headless';
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { MUIGrid } from '#engine/ui/base/grid';
import { TouchPhase } from '#engine/ui/base/widget';
import { Q_item } from '#game/data/bean/items';
import { GridInteractionType } from '#game/data/gridEnums';
import { Mgr } from '#game/main/mgr';
import { ItemInfo, TempItemInfo } from '#game/module/backpack/backpackMessages';
import { type CellItem, GridUtil } from './gridUtil';
import { ItemUtil } from './itemUtil';

let cell: MUIGrid;
const now = 1_000_000;

beforeEach(() => {
  vi.spyOn(console, 'log').mockImplementation(() => {});
  vi.spyOn(Q_item, 'Get').mockReturnValue({ q_id: 7, q_default: 3, q_type: 2, q_tiny_icon: 0 } as never);
  vi.spyOn(ItemUtil, 'ShowTips')
    .mockClear()
    .mockImplementation(() => {});
  patch(Mgr, { login: { GetServerTime: () => now * 1000 } });
  cell = GridUtil._GetNewGrid();
});

const show = (item: CellItem, isShowZero = false, showLock?: boolean) =>
  GridUtil.SetItemGrid(cell, item, null, showLock, null, null, null, null, isShowZero, null, true);
const count = () => [cell._gridTextField.text, cell._gridTextField.textColor];

describe('numbers', () => {
  const [plain, green, red] = [0x00ff32, 0x00c957, 0xdf2505];
  test.each([
    [1, false, '1', plain],
    [10000, false, '10000', plain],
    [10001, false, '1万', plain],
    [99999, false, '9万', plain],
    [3, true, '3', green],
    [0, true, '0', red],
  ])('the count %d (with zeros: %s) is shown as %s', (itemNum, isShowZero, text, color) => {
    show({ itemModelId: 7, itemNum }, isShowZero);
    expect(count()).toEqual([text, color]);
  });

  test('a cell shows nothing of its last item', () => {
    show({ itemModelId: 7, itemNum: 5, itemLevel: 5, itemBind: 1 });
    expect(cell._gridTextField01.text).toBe('+5');
    show({ itemModelId: 7, itemNum: 0 });
    expect([cell._gridTextField.text, cell._gridTextField01.text, cell.lock]).toEqual(['', '', null]);
    expect(GridUtil.SetItemGrid(cell, null)).toBe(false);
    expect(cell._gridIcon).toBeNull();
  });
});

describe('marks', () => {
  test('a bound item has one lock, unless that is switched off', () => {
    const before = cell.children.length;
    GridUtil.AddLock(cell);
    GridUtil.AddLock(cell);
    expect(cell.children).toHaveLength(before + 1);
    show({ itemModelId: 7, itemBind: 1 });
    expect(cell.lock).not.toBeNull();
    show({ itemModelId: 7, itemBind: 1 }, false, false);
    expect(cell.lock).toBeNull();
  });

  test.each([
    [0, undefined],
    [now - 1, 'other/beibao/word/guoqi.png'],
    [now + 1, 'other/beibao/word/shixian.png'],
  ])('an item that expires at %d has the mark %s', (lostTime, url) => {
    GridUtil.SetItemGrid(cell, patch(new ItemInfo(), { itemModelId: 7, num: 1, lostTime }));
    expect((cell.iconOverdueTime as { url?: string } | null)?.url).toBe(url);
  });

  test('the server’s records are shown as items', () => {
    GridUtil.SetItemGrid(cell, patch(new TempItemInfo(), { mod: 7, num: 12 }));
    expect(count()[0]).toBe('12');
    expect(cell.gridData).toMatchObject({ itemModelId: 7, itemNum: 12 });
  });
});

describe('a tap', () => {
  const tap = (way: number) => {
    const touch = { x: 0, y: way, startX: 0, startY: 0 } as never;
    cell.TouchCallback(TouchPhase.Began, touch);
    cell.TouchCallback(TouchPhase.Ended, touch);
  };

  test('opens the details of what the cell shows now, but not while scrolling', () => {
    show({ itemModelId: 7 });
    tap(21);
    expect(ItemUtil.ShowTips).not.toHaveBeenCalled();
    tap(20);
    expect(ItemUtil.ShowTips).toHaveBeenCalledExactlyOnceWith(cell.gridData, -1);
    cell.gridData = null;
    tap(0);
    expect(ItemUtil.ShowTips).toHaveBeenCalledOnce();
  });

  test('opens nothing if the cell is set so', () => {
    GridUtil.SetGridInteraction(cell, GridInteractionType.BLACK, {});
    tap(0);
    expect(ItemUtil.ShowTips).not.toHaveBeenCalled();
  });
});

test('without a cell a new one is created', () => {
  expect(GridUtil.SetItemGrid(null, { itemModelId: 7 })).toBeInstanceOf(MUIGrid);
});
