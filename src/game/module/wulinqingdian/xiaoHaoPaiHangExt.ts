import { EscapeMarkup } from '#engine/common/markup';
import { MUITableView, type TableCell } from '#engine/ui/base/tableView';
import { Mgr } from '#game/main/mgr';
import type { ActivityVo } from '#game/module/dailyactivity/activityVo';
import { RankingActivityInfo } from '#game/module/dailyactivity/dailyactivityRecords';
import type { TopInfo } from '#game/module/top/topMessages';
import { XiaoHaoPaiHang, XiaoHaoPaiHangList } from '#game/ui/wulinqingdian';
import { ShowItems } from '#game/utils/parts';
import { TextUtil } from '#game/utils/textUtil';

const rowSize = { width: 663, height: 111 };
const medalCount = 3;
/** Image names of the players' faces, by job. */
const faceImageByJob: Readonly<Record<number, string>> = { 1: 'nansheng', 2: 'nvsheng' };

function RankedPlayersOf({ special }: ActivityVo): readonly TopInfo[] {
  const ranking = special[0]?.beanInfo;
  return ranking instanceof RankingActivityInfo ? ranking.rankInfos : [];
}

/** The rewards for one place in the ranking, and the player who holds it now. */
export class XiaoHaoPaiHangListExt extends XiaoHaoPaiHangList {
  SetData(activity: ActivityVo, index: number): void {
    const hasMedal = index < medalCount;
    const [leader] = RankedPlayersOf(activity);
    this.btnlingQu.visible = this.labCue1.visible = false;
    this.imgNum.visible = this.imgMingCi.visible = hasMedal;
    this.imgMingCi1.visible = !hasMedal;
    this.imgNum.SetText(index + 1);
    this.imgicon.visible = this.labCue11.visible = hasMedal && !!leader;
    if (hasMedal && leader) {
      const face = faceImageByJob[leader.job];
      if (face) this.imgicon.SetImage(`other/wulinqingdian/image/${face}.png`);
      this.labCue11.FormatHtmlText(EscapeMarkup(leader.playername));
    }
    ShowItems(this.grid1, activity.GetRewardList() ?? []);
  }
}

/** Promotion page (消耗排行): the players who have spent most gold during the festival. */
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
    const rankedPlayers = list.flatMap(RankedPlayersOf);
    const placeIndex = rankedPlayers.findIndex(({ playerid }) => playerid.Equal(Mgr.player.mainPlayer.sid));
    this.labTime1.FormatHtmlText(rankedPlayers[placeIndex]?.param ?? 0);
    if (placeIndex >= 0) this.labTime11.FormatHtmlText(placeIndex + 1);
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
