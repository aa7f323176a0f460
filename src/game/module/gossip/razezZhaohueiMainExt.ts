import { ScrollView } from '#engine/ui/base/scrollView';
import { Q_resources_recovery } from '#game/data/bean/timedActivities';
import { Mgr } from '#game/main/mgr';
import { RazezZhaohueiMain } from '#game/ui/gossip';
import { Rows, Stand } from '#game/utils/parts';
import { CostType } from './costType';
import { RazezZhaohueiFrameExt } from './razezZhaohueiFrameExt';

const master = 1101;
const gap = 7;

/** What was missed can be had again: half of it for nothing, all of it for gold. */
export class RazezZhaohueiMainExt extends RazezZhaohueiMain {
  _costType: number = CostType.GOLD;
  private _list!: ScrollView;

  override Init(): void {
    super.Init();
    this._list = new ScrollView(this.imgBg.width, this.imgBg.height);
    this.imgBg.addChild(this._list);
    this.sbtnGouxuan1.OnClick(() => this._Choose(CostType.GOLD));
    this.sbtnGouxuan.OnClick(() => this._Choose(CostType.FREE));
  }

  private _Choose(costType: number): void {
    this._costType = costType;
    this.Update();
  }

  override OnShow(): void {
    super.OnShow();
    Stand(this.imgModel, master, 1, [10, 0]);
    Mgr.offlineres.SendReqOpenOfflineResPanelMessage();
    this.Update();
  }

  override Update(): void {
    const infos = Mgr.offlineres.activeDataHash
      .Values()
      .filter(({ type }) => Q_resources_recovery.Get(type))
      .sort((a, b) => Number(b.count > 0) - Number(a.count > 0) || a.type - b.type);
    this.labCue11.visible = !infos.length;
    Rows(this._list, RazezZhaohueiFrameExt, infos, (row, info) => row.SetActivity(info, this._costType), 2, gap);
  }
}
