import { MUITableView, TableCell } from '#engine/ui/base/tableView';
import { Mgr } from '#game/main/mgr';
import type { ActivityVo } from '#game/module/dailyactivity/activityVo';
import { WheelPage } from '#game/module/luckydraw/enumLucky';
import type { ResLuckyDrawRouletteInfoGameToClientMessage } from '#game/module/luckydraw/luckydrawMessages';
import { JiFenDuiHuanMain } from '#game/ui/xingyunzhuanpan';
import { Made, Put, Stand } from '#game/utils/parts';
import { ActivityStatus } from '#game/ways/activityKinds';
import { DuiHuanShangChengMainExt } from './duiHuanShangChengMainExt';
import { JiFenJiangLiFrameExt } from './jiFenJiangLiFrameExt';

const keeper = 3312;
const rowSize = { width: 1069, height: 114 };
const overlap = 8;

/** Two rewards beside each other. */
class RewardRow extends TableCell {
  readonly cells = [Made(JiFenJiangLiFrameExt), Made(JiFenJiangLiFrameExt)];

  constructor() {
    super();
    for (const [i, cell] of this.cells.entries()) {
      this.addChild(cell);
      cell.setPosition(i * (cell.width - overlap), 0);
    }
  }
}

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
    Stand(this.imgModel, keeper);
  }

  private _InfosOf = (tab: number) => Mgr.luckydraw.xingYunPanel?.GetInfosByTabKey(tab) ?? [];

  SetData(info: ResLuckyDrawRouletteInfoGameToClientMessage): void {
    this._data = info;
    this.labCue.FormatHtmlText(info.score);
    this.RefreshJiFenRedWarn();
    if (this._curShowType) this.ShowShopPanel();
    else this.ShowJiFenPanel();
  }

  RefreshJiFenRedWarn(): void {
    this.imgTanhao.visible = this._InfosOf(WheelPage.REWARDS).some(({ status }) => status === ActivityStatus.READY);
  }

  private _Choose(type: number): void {
    this._curShowType = type;
    this.labCue.visible = !type;
    for (const [tab, isOn] of [
      [this.imgDuiHuan, !type],
      [this.imgShangCheng, !!type],
    ] as const)
      tab.SetImage(`public/image/letters/tab-glass-${isOn ? 'on' : 'off'}.png`);
  }

  ShowJiFenPanel(): void {
    this._Choose(0);
    if (!this.cellPanel) {
      const { imgContent } = this;
      this.cellPanel = new MUITableView(imgContent.width, imgContent.height - 8, this);
      this.cellPanel.setPosition(0, 5);
      imgContent.addChild(this.cellPanel);
    }
    this.jiFenInfos = this._InfosOf(WheelPage.REWARDS);
    this.totalNum = Math.ceil(this.jiFenInfos.length / 2);
    if (this.shopPanel) this.shopPanel.visible = false;
    this.cellPanel.visible = true;
    this.cellPanel.ReloadData();
  }

  ShowShopPanel(): void {
    this._Choose(1);
    this.shopPanel ??= Put(this.imgContent, DuiHuanShangChengMainExt, 0, -10);
    this.shopPanel.SetData(this._InfosOf(WheelPage.SHELVES));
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
    this.jiFenInfos = this._InfosOf(WheelPage.REWARDS);
    this.cellPanel?.ReloadData();
    this.RefreshJiFenRedWarn();
  }

  RefreshShop(_activity: ActivityVo): void {
    this.shopPanel?.SetData(this._InfosOf(WheelPage.SHELVES));
  }
}
