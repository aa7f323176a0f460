import { type MUICheckBox, STATE_CHECK, STATE_UNCHECK } from '#engine/ui/base/checkBox';
import { MUIPanelModelType, PanelLayer } from '#engine/ui/base/panelEnums';
import { MUITableView, type TableCell } from '#engine/ui/base/tableView';
import type { UIModel } from '#game/base/effect/uiModel';
import { Q_title } from '#game/data/bean/appearance';
import { Mgr } from '#game/main/mgr';
import { HeroModel } from '#game/module/player/heroModel';
import { ChengHaoPanel } from '#game/ui/player';
import { ParseUtil } from '#game/utils/parseUtil';
import type { Node } from '#platform/node';
import { ChengHaoListExt } from './chengHaoListExt';
import { DropTitle, ShowTitle } from './titleShow';

const rowSize = { width: 606, height: 110 };
const modelScale = 0.86;
const ownedTab = 0;
const wornScale = 1.5;

/** All titles by kind: what can be had comes first; the hero wears his own before the player's eyes. */
export class ChengHaoPanelExt extends ChengHaoPanel {
  override showLayerType: number = PanelLayer.TOP;
  override modelPanelType: number = MUIPanelModelType.BLUR;
  index = ownedTab;
  private readonly _tabs: MUICheckBox[] = [];
  private _list!: MUITableView;
  private _model: UIModel | null = null;
  private _worn: Node | null = null;

  override Init(): void {
    super.Init();
    this._MakeTabs();
    this._list = new MUITableView(this.imgRight.width, this.imgRight.height, this);
    this.imgRight.addChild(this._list);
    // What gives a title may be won while he looks.
    let ready = Mgr.title.titles.count;
    Mgr.title.titles.Follow(this, (count) => {
      if (count !== ready) this.UpdateSoon();
      ready = count;
    });
  }

  /** One for each kind of title, in the places of the layout's and on below them. */
  private _MakeTabs(): void {
    const { sbtnGot, sbtnHuoDong, sbtnVIP, sbtnChengJiu, imgCue } = this;
    const given = [sbtnGot, sbtnHuoDong, sbtnVIP, sbtnChengJiu];
    const pitch = sbtnGot.y - sbtnHuoDong.y;
    for (const [i, rows] of Mgr.title.GetTitleData().entries()) {
      const tab = given[i] ?? (sbtnGot.clone() as MUICheckBox);
      if (!given[i]) {
        sbtnGot.parent!.addChild(tab);
        tab.setPosition(sbtnGot.x, sbtnGot.y - i * pitch);
      }
      if (i > ownedTab) {
        tab.SetText(rows[0].q_subfield_name ?? '');
        const dot = imgCue.clone();
        dot.setPosition(tab.width - 56, tab.height - 46);
        tab.addChild(dot, 1);
        Mgr.title.MarkOf(i).Show(dot);
      }
      tab.OnClick(() => this._Choose(i));
      this._tabs.push(tab);
    }
    imgCue.visible = false;
  }

  override OnShow(): void {
    super.OnShow();
    this._model = HeroModel(Mgr.player.mainPlayer);
    this._model.setPosition(this.imgModel.width / 2, 0);
    this._model.setScale(modelScale);
    this.imgModel.addChild(this._model);
    this._Choose(ownedTab);
  }

  override OnHide(): void {
    super.OnHide();
    this._model?.Dispose();
    this._model = null;
    this._worn = DropTitle(this._worn);
  }

  /** Whoever comes for a title finds it, also while he has none. */
  ShowKindOf(title: Q_title | null | undefined): void {
    if (title) this._Choose(title.q_subfield);
  }

  private _Choose(index: number): void {
    this.index = index;
    for (const [i, tab] of this._tabs.entries()) tab.SetButtonState(i === index ? STATE_CHECK : STATE_UNCHECK);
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
    this._ShowWorn();
  }

  private get _rows(): Q_title[] {
    return Mgr.title.GetTitleData()[this.index];
  }

  private _GetGotData(): void {
    const owned = Mgr.title.GetTitleListData().Values();
    Mgr.title.GetTitleData()[ownedTab] = owned.filter((row) => row !== null);
  }

  /** What can be had now, what he has, the others. */
  private _SortData(): void {
    const Rank = (row: Q_title) =>
      Mgr.title.titleList.ContainsKey(row.q_id) ? 1 : Mgr.title.IsEnableActivate(row) ? 2 : 0;
    for (const rows of Mgr.title.GetTitleData()) rows.sort((a, b) => Rank(b) - Rank(a));
  }

  private _ShowWorn(): void {
    const row = Q_title.Get(Mgr.player.mainPlayer.titleId);
    this._worn = DropTitle(this._worn);
    if (row) {
      this._worn = ShowTitle(row);
      this._worn.setScale(wornScale);
      this._worn.setPosition(this.imgWorn.width / 2, this.imgWorn.height / 2);
      this.imgWorn.addChild(this._worn);
    }
    const sum = new Map<number, number>();
    for (const owned of Mgr.title.GetTitleData()[ownedTab])
      for (const { type, value } of ParseUtil.ReadAttributes(owned.q_attribute))
        sum.set(type, (sum.get(type) ?? 0) + value);
    const gives = [...sum].sort(([a], [b]) => a - b).map(([type, value]) => Mgr.attributeMgr.GetAttrDes(type, value));
    this.labSum.SetString(gives.map(([name, value]) => `${name}+${value}`).join('  ') || '每个称号都会永久增加属性');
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
