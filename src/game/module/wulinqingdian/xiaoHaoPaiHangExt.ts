import { MUITableView, type TableCell } from '#engine/ui/base/tableView';
import { Mgr } from '#game/main/mgr';
import type { ActivityVo } from '#game/module/dailyactivity/activityVo';
import { RankingActivityInfo } from '#game/module/dailyactivity/dailyactivityRecords';
import type { TopInfo } from '#game/module/top/topMessages';
import { XiaoHaoPaiHang, XiaoHaoPaiHangList } from '#game/ui/wulinqingdian';
import { Gifts } from '#game/utils/parts';
import { TextUtil } from '#game/utils/textUtil';

const rowSize = { width: 663, height: 111 };
const medals = 3;
const faces: Readonly<Record<number, string>> = { 1: 'nansheng', 2: 'nvsheng' };

function LeadersOf({ special }: ActivityVo): readonly TopInfo[] {
  const ranking = special[0]?.beanInfo;
  return ranking instanceof RankingActivityInfo ? ranking.rankInfos : [];
}

/** One prize, and who stands there for now. */
export class XiaoHaoPaiHangListExt extends XiaoHaoPaiHangList {
  SetData(activity: ActivityVo, index: number): void {
    const isTop = index < medals;
    const [leader] = LeadersOf(activity);
    this.btnlingQu.visible = this.labCue1.visible = false;
    this.imgNum.visible = this.imgMingCi.visible = isTop;
    this.imgMingCi1.visible = !isTop;
    this.imgNum.SetText(index + 1);
    this.imgicon.visible = this.labCue11.visible = isTop && !!leader;
    if (isTop && leader) {
      const face = faces[leader.job];
      if (face) this.imgicon.SetImage(`other/wulinqingdian/image/${face}.png`);
      this.labCue11.FormatHtmlText(leader.playername);
    }
    Gifts(this.grid1, activity.GetRewardList() ?? []);
  }
}

/** Who has spent most while the feast lasts. */
export class XiaoHaoPaiHangExt extends XiaoHaoPaiHang {
  private _data: readonly ActivityVo[] = [];
  private _list!: MUITableView;

  override Init(): void {
    super.Init();
    this._list = new MUITableView(this.imgContent.width, this.imgContent.height, this);
    this.imgContent.addChild(this._list);
  }

  override OnShow(list: readonly ActivityVo[] = this._data): void {
    super.OnShow();
    this._data = list;
    const all = list.flatMap(LeadersOf);
    const place = all.findIndex(({ playerid }) => playerid.Equal(Mgr.player.mainPlayer.sid));
    this.labTime1.FormatHtmlText(list[0]?.GetFlagValue('own') ?? all[place]?.param ?? 0);
    if (place >= 0) this.labTime11.FormatHtmlText(place + 1);
    else this.labTime11.SetString(TextUtil.AddColor('当前排名：', '3a2707') + TextUtil.AddColor('未上榜', 'dc143c'));
    this.labNeed.FormatHtmlText(list[0]?.GetFlagValue('gold') ?? 0);
    this._list.ReloadData();
  }

  numberOfCellsInTableView = () => this._data.length;
  tableCellSizeForIndex = () => rowSize;

  tableCellAtIndex(table: MUITableView, index: number): TableCell {
    const cell = table.DequeueRow(XiaoHaoPaiHangListExt);
    cell.row.SetData(this._data[index], index);
    return cell;
  }
}
