import { MUITableView, type TableCell } from '#engine/ui/base/tableView';
import { Q_achievement } from '#game/data/bean/achievements';
import { Mgr } from '#game/main/mgr';
import { AchievementMain } from '#game/ui/achievement';
import { RotateForever } from '#game/utils/parts';
import { AchievementListExt } from './achievementListExt';
import { TitlePreview } from './titlePreview';

const rowSizePx = { width: 790, height: 120 };

/** The page of one category: its achievements, and the title for completing all of them. */
export class AchievementMainExt extends AchievementMain {
  type = 0;
  data: readonly number[] = [];
  private _list!: MUITableView;
  private _title!: TitlePreview;

  override Init(): void {
    super.Init();
    this._title = new TitlePreview(this.imgChenghao, [this.labCue11, this.btnWenhao]);
    this._list = new MUITableView(this.imgBg.width, this.imgBg.height, this);
    this.imgBg.addChild(this._list);
  }

  override OnShow(): void {
    super.OnShow();
    RotateForever(this.imgLight);
    if (this.type) this.InitMain();
  }

  SetData(type: number, ids: readonly number[]): void {
    this.type = type;
    this.data = ids;
    this._list.ReloadData();
    this._list.ScrollToTop();
    this.InitMain();
  }

  InitMain(): void {
    const { achievement } = Mgr;
    const points = achievement.achievementTypeNowPointHash.Get(this.type) ?? 0;
    const total = achievement.AchievementTypePointHash().Get(this.type) ?? 0;
    this.progJindutiao.setPercent(total && (points / total) * 100);
    this.labNumber.FormatHtmlText(points, total);
    this._title.Show(Q_achievement.Get(this.data[0])?.q_title_show ?? 0);
  }

  /** Updates the visible rows. They are sorted again only when the category is opened again. */
  override Update(): void {
    // The list isn't reloaded, so that a touched row stays where it is.
    for (const i of this.data.keys()) this._list.CellAtIndex(i)?.row.Update();
    this.InitMain();
  }

  numberOfCellsInTableView = () => this.data.length;
  tableCellSizeForIndex = () => rowSizePx;

  tableCellAtIndex(table: MUITableView, index: number): TableCell {
    const cell = table.DequeueRow(AchievementListExt);
    cell.row.SetData(Q_achievement.Get(this.data[index])!);
    return cell;
  }
}
