import { type MUICheckBox, STATE_CHECK, STATE_UNCHECK } from '#engine/ui/base/checkBox';
import { MUIListView } from '#engine/ui/base/listView';
import { MUIPanelModelType, PanelLayer } from '#engine/ui/base/panelEnums';
import { MUITableView, type TableCell } from '#engine/ui/base/tableView';
import type { UIModel } from '#game/base/effect/uiModel';
import { Q_title } from '#game/data/bean/appearance';
import { Mgr } from '#game/main/mgr';
import { CreatePlayerFigure } from '#game/module/player/heroModel';
import { ChengHaoPanel } from '#game/ui/player';
import type { Node } from '#platform/node';
import { AttributesText, ChengHaoListExt } from './chengHaoListExt';
import { CreateTitle, RemoveTitle } from './titleShow';

const rowSize = { width: 606, height: 110 };
const modelScale = 0.86;
const ownedTab = 0;
const wornTitleScale = 1.5;

/**
 * The title window (称号): the titles by kind, and the player's figure with the worn title. Titles that can be activated
 * come first.
 */
export class ChengHaoPanelExt extends ChengHaoPanel {
  override showLayerType: number = PanelLayer.TOP;
  override modelPanelType: number = MUIPanelModelType.BLUR;
  index = ownedTab;
  private readonly _tabs = new Map<number, MUICheckBox>();
  private _list!: MUITableView;
  private _model: UIModel | null = null;
  private _wornTitle: Node | null = null;

  override Init(): void {
    super.Init();
    this._CreateTabs();
    this._list = new MUITableView(this.imgRight.width, this.imgRight.height, this);
    this.imgRight.addChild(this._list);
    // The item that activates a title may arrive while the window is open.
    let activatableCount = Mgr.title.titlesMark.count;
    Mgr.title.titlesMark.RefreshOnChange(this, (count) => {
      if (count !== activatableCount) this.UpdateSoon();
      activatableCount = count;
    });
  }

  /** Creates a tab for each kind that has titles. The layout has the first ones. The tabs scroll if there are many. */
  private _CreateTabs(): void {
    const { sbtnGot, sbtnHuoDong, sbtnVIP, sbtnChengJiu, imgCue } = this;
    const layoutTabs = [sbtnGot, sbtnHuoDong, sbtnVIP, sbtnChengJiu];
    const list = new MUIListView(sbtnGot.width, sbtnGot.y + sbtnGot.height);
    list.gap = sbtnGot.y - sbtnHuoDong.y - sbtnGot.height;
    list.x = sbtnGot.x;
    sbtnGot.parent!.addChild(list);
    for (const tab of layoutTabs) tab.visible = false;
    for (const [i, rows] of Mgr.title.GetTitleData().entries()) {
      if (i > ownedTab && !rows.length) continue;
      const tab = layoutTabs[i] ?? (sbtnGot.clone() as MUICheckBox);
      tab.visible = true;
      tab.removeFromParent(false);
      list.addChild(tab);
      if (i > ownedTab) {
        tab.SetText(rows[0].q_subfield_name ?? '');
        const dot = imgCue.clone();
        dot.setPosition(tab.width - 56, tab.height - 46);
        tab.addChild(dot, 1);
        Mgr.title.MarkOf(i).ShowOnDot(dot);
      }
      tab.OnClick(() => this._ChooseTab(i));
      this._tabs.set(i, tab);
    }
    imgCue.visible = false;
  }

  override OnShow(): void {
    super.OnShow();
    this._model = CreatePlayerFigure(Mgr.player.mainPlayer);
    this._model.setPosition(this.imgModel.width / 2, 0);
    this._model.setScale(modelScale);
    this.imgModel.addChild(this._model);
    this._ChooseTab(ownedTab);
  }

  override OnHide(): void {
    super.OnHide();
    this._model?.Dispose();
    this._model = null;
    this._wornTitle = RemoveTitle(this._wornTitle);
  }

  /** Opens the tab with a title. Titles of single platforms may have none. */
  ShowTabOf(title: Q_title | null | undefined): void {
    if (title && this._tabs.has(title.q_subfield)) this._ChooseTab(title.q_subfield);
  }

  /** Opens the tab with the title that the item gives. */
  ShowTabOfItem(itemId: number): void {
    this.ShowTabOf(Mgr.title.GetTitleByItemId(itemId));
  }

  private _ChooseTab(index: number): void {
    this.index = index;
    for (const [i, tab] of this._tabs) tab.SetButtonState(i === index ? STATE_CHECK : STATE_UNCHECK);
    this.Update();
    this._list.ScrollToTop();
  }

  RefreshList(): void {
    this.Update();
  }

  override Update(): void {
    this._GetGotData();
    this._SortData();
    this._list.ReloadData();
    this.labCue1.visible = this.index === ownedTab && !this._rows.length;
    this._ShowWornTitle();
  }

  private get _rows(): Q_title[] {
    return Mgr.title.GetTitleData()[this.index];
  }

  private _GetGotData(): void {
    const ownedTitles = Mgr.title.GetTitleListData().Values();
    Mgr.title.GetTitleData()[ownedTab] = ownedTitles.filter((row) => row !== null);
  }

  /** Sorts the titles: those that can be activated, those that the player has, all others. */
  private _SortData(): void {
    const sortValue = (row: Q_title) =>
      Mgr.title.titleList.ContainsKey(row.q_id) ? 1 : Mgr.title.IsEnableActivate(row) ? 2 : 0;
    for (const rows of Mgr.title.GetTitleData()) rows.sort((a, b) => sortValue(b) - sortValue(a));
  }

  private _ShowWornTitle(): void {
    const row = Q_title.Get(Mgr.player.mainPlayer.titleId);
    this._wornTitle = RemoveTitle(this._wornTitle);
    if (row) {
      this._wornTitle = CreateTitle(row);
      this._wornTitle.setScale(wornTitleScale);
      this._wornTitle.setPosition(this.imgWorn.width / 2, this.imgWorn.height / 2);
      this.imgWorn.addChild(this._wornTitle);
    }
    // Whether other titles count, too, only the server knows.
    this.labSum.SetString(row ? AttributesText(row.q_attribute) : '未佩戴称号');
  }

  numberOfCellsInTableView = () => this._rows.length;
  tableCellSizeForIndex = () => rowSize;

  tableCellAtIndex(table: MUITableView, index: number): TableCell {
    const cell = table.DequeueRow(ChengHaoListExt);
    cell.row.UpdateInfo(this._rows[index]);
    return cell;
  }

  tableCellTouched(_table: MUITableView, { index }: TableCell): void {
    const tips = Mgr.uiMgr.ShowPanelByType('ChenghaoTipsPanelExt', PanelLayer.TOP);
    tips.UpdateInformation(this._rows[index]);
  }
}
