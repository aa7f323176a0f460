import { MUITableView, TableCell } from '#engine/ui/base/tableView';
import { Mgr } from '#game/main/mgr';
import type { ActivityVo } from '#game/module/dailyactivity/activityVo';
import { WheelPage } from '#game/module/luckydraw/enumLucky';
import type { ResLuckyDrawRouletteInfoGameToClientMessage } from '#game/module/luckydraw/luckydrawMessages';
import { JiFenDuiHuanMain } from '#game/ui/xingyunzhuanpan';
import { AddPart, CreatePart, ShowFigure } from '#game/utils/parts';
import { ActivityStatus } from '#game/ways/activityKinds';
import { DuiHuanShangChengMainExt } from './duiHuanShangChengMainExt';
import { JiFenJiangLiFrameExt } from './jiFenJiangLiFrameExt';

const rowSize = { width: 1069, height: 114 };
const overlapPx = 8;

/** A row of two rewards. */
class RewardRow extends TableCell {
  readonly cells = [CreatePart(JiFenJiangLiFrameExt), CreatePart(JiFenJiangLiFrameExt)];

  constructor() {
    super();
    for (const [i, cell] of this.cells.entries()) {
      this.addChild(cell);
      cell.setPosition(i * (cell.width - overlapPx), 0);
    }
  }
}

/** The points of the wheel: a page with rewards for reaching a number of points, and the exchange shop. */
export class JiFenDuiHuanMainExt extends JiFenDuiHuanMain {
  private _curShowType = 0;
  private _data: ResLuckyDrawRouletteInfoGameToClientMessage | null = null;
  private jiFenInfos: readonly ActivityVo[] = [];
  private totalNum = 0;
  private cellPanel: MUITableView | null = null;
  private shopPanel: DuiHuanShangChengMainExt | null = null;

  override Init(): void {
    super.Init();
    this.imgDuiHuan.OnClick(() => this.ShowJiFenPanel());
    this.imgShangCheng.OnClick(() => this.ShowShopPanel());
  }

  override OnShow(): void {
    super.OnShow();
    ShowFigure(this.imgModel, 'merchant', 0.982);
  }

  private _ActivitiesOf = (tab: number) => Mgr.luckydraw.xingYunPanel?.GetInfosByTabKey(tab) ?? [];

  SetData(info: ResLuckyDrawRouletteInfoGameToClientMessage): void {
    this._data = info;
    this.labCue.FormatHtmlText(info.score);
    this.RefreshJiFenRedWarn();
    if (this._curShowType) this.ShowShopPanel();
    else this.ShowJiFenPanel();
  }

  RefreshJiFenRedWarn(): void {
    this.imgTanhao.visible = this._ActivitiesOf(WheelPage.REWARDS).some(
      ({ status }) => status === ActivityStatus.READY,
    );
  }

  private _ChooseTab(tabIndex: number): void {
    this._curShowType = tabIndex;
    this.labCue.visible = !tabIndex;
    for (const [tab, isOn] of [
      [this.imgDuiHuan, !tabIndex],
      [this.imgShangCheng, !!tabIndex],
    ] as const)
      tab.SetImage(`public/image/letters/tab-glass-${isOn ? 'on' : 'off'}.png`);
  }

  ShowJiFenPanel(): void {
    this._ChooseTab(0);
    if (!this.cellPanel) {
      const { imgContent } = this;
      this.cellPanel = new MUITableView(imgContent.width, imgContent.height - 8, this);
      this.cellPanel.setPosition(0, 5);
      imgContent.addChild(this.cellPanel);
    }
    this.jiFenInfos = this._ActivitiesOf(WheelPage.REWARDS);
    this.totalNum = Math.ceil(this.jiFenInfos.length / 2);
    if (this.shopPanel) this.shopPanel.visible = false;
    this.cellPanel.visible = true;
    this.cellPanel.ReloadData();
  }

  ShowShopPanel(): void {
    this._ChooseTab(1);
    this.shopPanel ??= AddPart(this.imgContent, DuiHuanShangChengMainExt, 0, -10);
    this.shopPanel.SetData(this._ActivitiesOf(WheelPage.SHELVES));
    if (this.cellPanel) this.cellPanel.visible = false;
    this.shopPanel.visible = true;
  }

  numberOfCellsInTableView = () => this.totalNum;
  tableCellSizeForIndex = () => rowSize;

  tableCellAtIndex(table: MUITableView, index: number): TableCell {
    const row = (table.DequeueCell() as RewardRow | null) ?? new RewardRow();
    for (const [i, cell] of row.cells.entries()) {
      const reward = this.jiFenInfos[2 * index + i];
      cell.visible = !!reward;
      if (reward) cell.SetData(reward, this._data?.score ?? 0);
    }
    return row;
  }

  RefreshJiFen(_activity: ActivityVo): void {
    this.jiFenInfos = this._ActivitiesOf(WheelPage.REWARDS);
    this.cellPanel?.ReloadData();
    this.RefreshJiFenRedWarn();
  }

  RefreshShop(_activity: ActivityVo): void {
    this.shopPanel?.SetData(this._ActivitiesOf(WheelPage.SHELVES));
  }
}
