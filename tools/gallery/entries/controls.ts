import { GameFont } from '#engine/common/gameFont';
import { MUIButton } from '#engine/ui/base/button';
import { MUICheckBox } from '#engine/ui/base/checkBox';
import { MUIGrid } from '#engine/ui/base/grid';
import type { LayoutNode } from '#engine/ui/base/layoutNode';
import { PanelClassDic } from '#engine/ui/base/panelClassDic';
import { LoadingBarFromTo, MUIProgressBar } from '#engine/ui/base/progressBar';
import { MUIScrollPanel } from '#engine/ui/base/scrollPanel';
import { MUISlider } from '#engine/ui/base/slider';
import { MUITableView, TableCell, type TableSource } from '#engine/ui/base/tableView';
import { UIPicture } from '#engine/ui/base/uiPicture';
import { UIRes } from '#engine/ui/base/uiRes';
import type { Widget } from '#engine/ui/base/widget';
import { Q_item } from '#game/data/bean/items';
import { Mgr } from '#game/main/mgr';
import { GridUtil } from '#game/utils/gridUtil';
import { Node } from '#platform/node';
import { Text } from '#platform/text';
import { patch } from '../../../test/patch.ts';
import type { Entries } from '../page';
import { SampleBag } from '../samples';
import { loadItemIcons } from '../sampling';

const imageFolder = 'public/image';

function initControl<Control extends Widget>(
  control: Control,
  width: number,
  height: number,
  layoutKeys: object,
): Control {
  control.ParseJson({ type: '', id: '', Size: { X: width, Y: height }, ...layoutKeys } as LayoutNode);
  control.Init();
  return control;
}

/** Creates a sheet, and a function that places controls on it from its upper left corner. */
function createSheet(
  width: number,
  height: number,
): { sheet: Node; place<N extends Node>(node: N, x: number, y: number): N } {
  const node = new Node();
  node.setContentSize(width, height);
  const background = new UIPicture();
  background.setContentSize(width, height);
  background.SetUrl(`${imageFolder}/windows/panel-inner.png`, { x: 18, y: 18, width: 12, height: 12 });
  node.addChild(background);
  return {
    sheet: node,
    place(child, x, y) {
      child.setPosition(x, height - y - child.height * (1 - child.anchorY));
      node.addChild(child);
      return child;
    },
  };
}

function createText(text: string, size = 20, color = 0x2b2622): Text {
  const node = new Text(text, { font: GameFont.DEFAULT, size, color });
  node.setAnchor(0, 0);
  return node;
}

const createCheckBox = (name: string, size: number, layoutKeys: object = {}) =>
  initControl(new MUICheckBox(), size, size, {
    states: 'uncheck,check',
    loop: true,
    uncheckupImages: [`${imageFolder}/buttons/${name}-off.png`],
    checkupImages: [`${imageFolder}/buttons/${name}-on.png`],
    ...layoutKeys,
  });

const createTab = (title: string, layoutKeys: object = {}) =>
  initControl(new MUICheckBox(), 116, 46, {
    states: 'uncheck,check',
    group: '1',
    buttonText: title,
    textSize: '22',
    textCheckColor: '0xfff3d6',
    textUnCheckColor: '0x6b6155',
    uncheckupImages: [`${imageFolder}/buttons/tab-top-off.png`],
    checkupImages: [`${imageFolder}/buttons/tab-top-on.png`],
    ...layoutKeys,
  });

const createBar = (kind: string, width: number, height: number, borderPx: number, percent: number) => {
  const control = initControl(new MUIProgressBar(), width, height, {
    images: [`${imageFolder}/bars/bar-${kind === 'boss' ? 'boss-' : ''}frame.png`],
    Scale9Enable: true,
    backgroundRect: kind === 'boss' ? { x: 30, y: 0, width: 10, height } : { x: 16, y: 0, width: 10, height },
    barImages: [`${imageFolder}/bars/bar-${kind}-fill${kind === 'boss' ? '-1' : ''}.png`],
    barType: 3,
    barTypeS9Enable: true,
    barTypeRect: { x: 12, y: 0, width: 8, height: height - 2 * borderPx },
    barWidth: width - 2 * borderPx,
    barHeight: height - 2 * borderPx,
    barX: borderPx,
    barY: borderPx,
  });
  control.setPercent(percent);
  return control;
};

const createCell = (size = 84) => initControl(new MUIGrid(), size, size, { images: ['public/grid/74x74.png'] });

/** Rows with a cell and a button. A tap on the button must not count as a tap on the row. */
class SampleRows implements TableSource {
  readonly tapLog: string[] = [];
  createdRowCount = 0;

  numberOfCellsInTableView = () => 500;
  tableCellSizeForIndex = () => ({ width: 460, height: 92 });

  tableCellAtIndex(table: MUITableView, index: number): TableCell {
    const row = table.DequeueCell() ?? this._CreateRow();
    const { title, grid, paper } = row.userData as ReturnType<SampleRows['_AddRowParts']>;
    title.text = `第 ${index + 1} 行`;
    grid.Clean();
    grid.AddGridQuality(index % 7);
    grid.SetGridText(index * 37, 0xffffff);
    paper.opacity = index % 2 ? 255 : 205;
    return row;
  }

  tableCellTouched(_table: MUITableView, { index }: TableCell): void {
    this.tapLog.push(`row ${index}`);
  }

  private _CreateRow(): TableCell {
    this.createdRowCount++;
    const row = new TableCell();
    const parts = this._AddRowParts(row);
    row.userData = parts;
    return row;
  }

  private _AddRowParts(row: TableCell) {
    const paper = new UIPicture();
    paper.setContentSize(452, 86);
    paper.setPosition(4, 3);
    paper.SetUrl(`${imageFolder}/windows/row-normal.png`, { x: 16, y: 16, width: 16, height: 16 });
    row.addChild(paper);
    const grid = createCell(74);
    grid.setPosition(14, 9);
    row.addChild(grid);
    const title = createText('');
    title.setPosition(104, 34);
    row.addChild(title);
    const button = initControl(new MUIButton(), 110, 44, {
      upImages: [`${imageFolder}/buttons/button-primary-small-normal.png`],
      downImages: [`${imageFolder}/buttons/button-primary-small-pressed.png`],
      upTypeS9Enable: true,
      upTypeRect: { x: 18, y: 16, width: 60, height: 8 },
      buttonText: '领取',
      textSize: '21',
      textColor: '0xfff3d6',
    });
    button.setPosition(330, 24);
    button.OnClick(() => this.tapLog.push(`button ${row.index}`));
    row.addChild(button);
    return { paper, grid, title };
  }
}

patch(PanelClassDic, { ControlsBag: class ControlsBag extends SampleBag {} });

export default {
  async bag() {
    UIRes.LoadOtherRes('other/zhujiemian');
    await loadItemIcons();
    const bag = Mgr.uiMgr.ShowPanelByType('ControlsBag') as SampleBag;
    const itemsByIcon = new Map(Q_item.GetList().map((item) => [item.q_tiny_icon, item]));
    const items = [...itemsByIcon.values()];
    const itemIdAt = (i: number) => items[(i * 7) % items.length].q_id;
    for (let i = 0; i < 24; i++) {
      const cell = bag[`grid${i + 1}` as 'grid1'];
      GridUtil.SetItemGrid(cell, {
        itemModelId: itemIdAt(i),
        itemNum: (i * i * 7) % 130,
        itemBind: i % 5 === 0 ? 1 : 0,
      });
    }
    GridUtil.SetItemGrid(bag.gridItem, { itemModelId: itemIdAt(0) });
    for (let i = 1; i < 4; i++)
      GridUtil.SetItemGrid(bag[`gridGem${i}` as 'gridGem1'], { itemModelId: itemIdAt(i + 8) });
  },

  boxes() {
    const { sheet: node, place } = createSheet(760, 300);
    ['全部', '装备', '材料', '丹药'].forEach((title, i) => {
      place(createTab(title, i === 1 ? { defaultState: 'check' } : {}), 40 + i * 122, 30);
    });
    ['check', 'radio'].forEach((name, i) => {
      place(createCheckBox(name, 40), 40 + i * 160, 120);
      place(createCheckBox(name, 40, { defaultState: 'check' }), 100 + i * 160, 120);
    });
    return node;
  },

  bars() {
    const { sheet: node, place } = createSheet(760, 420);
    [100, 62, 30, 8, 2, 0].forEach((percent, i) => {
      place(createBar('blood', 300, 20, 4, percent), 40, 40 + i * 44);
      place(createText(`${percent}%`, 18), 350, 38 + i * 44);
    });
    place(createBar('boss', 300, 40, 9, 70), 430, 40);
    const barFromRight = place(createBar('blood', 280, 20, 4, 40), 430, 110);
    barFromRight.setDirection(1);
    const movingBar = place(createBar('mana', 280, 20, 4, 0), 430, 160);
    movingBar.runAction(LoadingBarFromTo(0.8, 0, 100, movingBar));
    return node;
  },

  cells() {
    const { sheet: node, place } = createSheet(760, 330);
    for (let quality = 0; quality < 7; quality++) {
      const grid = place(createCell(), 40 + quality * 94, 30);
      grid.AddGridQuality(quality);
      const icon = new UIPicture();
      icon.SetUrl('public/image/coin/gold.png');
      icon.setAnchor(0.5, 0.5);
      icon.setPosition(42, 42);
      grid.SetGridIcon(icon);
      grid.SetGridText(['0', '8', '99', '1200', '25万', '12345', '98765'][quality], 0xffffff);
      if (quality % 2) grid.SetGridText01(`+${quality}`);
    }
    [42, 62, 74, 84, 110].forEach((size, i) => {
      place(createCell(size), 40 + i * 120, 150);
      const grid = place(createCell(size), 40 + i * 120, 150);
      grid.Clean();
      grid.AddGridQuality(i + 1);
    });
    return node;
  },

  scroll() {
    const { sheet: node, place } = createSheet(420, 460);
    const lines = Array.from({ length: 30 }, (_, i) => ({
      type: 'Label',
      id: '',
      Position: { X: 10, Y: 380 - i * 34 },
      Size: { X: 300, Y: 24 },
      size: 20,
      color: '0x2b2622',
      text: `江湖规矩第 ${i + 1} 条`,
    }));
    const panel = place(initControl(new MUIScrollPanel(), 360, 410, { childs: lines }), 30, 25);
    panel.ScrollTo(0, 200);
    return node;
  },

  slider() {
    const { sheet: node, place } = createSheet(420, 460);
    const keys = {
      btn1UpImage: `${imageFolder}/buttons/button-up-normal.png`,
      btn2UpImage: `${imageFolder}/buttons/button-down-normal.png`,
      cursorUpImages: [`${imageFolder}/windows/scroll-thumb.png`],
      cursorUpS9Enable: true,
      cursorUpRect: { x: 0, y: 14, width: 10, height: 20 },
      images: [`${imageFolder}/windows/scroll-track.png`],
    };
    const verticalSlider = place(initControl(new MUISlider(), 40, 400, { type: 'HSlider', ...keys }), 60, 30);
    verticalSlider.SetBarPosPer(0.25);
    return node;
  },

  table() {
    const { sheet: node, place } = createSheet(500, 560);
    const rows = new SampleRows();
    const table = place(new MUITableView(460, 520, rows), 20, 20);
    table.ReloadData();
    Object.assign(globalThis, { sampleTable: { table, rows } });
    return node;
  },
} satisfies Entries;
