import { STATE_CHECK, STATE_UNCHECK } from '#engine/ui/base/checkBox';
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
    // The words are as good as the dot beside them, which is small for a finger.
    for (const [dot, words, type] of [
      [this.sbtnGouxuan1, this.labCue3, CostType.GOLD],
      [this.sbtnGouxuan, this.labCue2, CostType.FREE],
    ] as const) {
      words.SetTouchEnabled(true);
      for (const part of [dot, words]) part.OnClick(() => this._Choose(type));
    }
  }

  private _Choose(costType: number): void {
    this._costType = costType;
    this.sbtnGouxuan1.SetButtonState(costType === CostType.GOLD ? STATE_CHECK : STATE_UNCHECK);
    this.sbtnGouxuan.SetButtonState(costType === CostType.FREE ? STATE_CHECK : STATE_UNCHECK);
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
