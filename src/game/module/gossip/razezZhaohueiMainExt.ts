import { STATE_CHECK, STATE_UNCHECK } from '#engine/ui/base/checkBox';
import { ScrollView } from '#engine/ui/base/scrollView';
import { Mgr } from '#game/main/mgr';
import { RazezZhaohueiMain } from '#game/ui/gossip';
import { ShowFigure, ShowRows } from '#game/utils/parts';
import { CostType } from './costType';
import { RazezZhaohueiFrameExt } from './razezZhaohueiFrameExt';

const rowGapPx = 7;

/** Page (资源找回) for missed rewards: half of them are free, all of them cost gold. */
export class RazezZhaohueiMainExt extends RazezZhaohueiMain {
  _costType: number = CostType.GOLD;
  private _list!: ScrollView;

  override Init(): void {
    super.Init();
    this._list = new ScrollView(this.imgBg.width, this.imgBg.height);
    this.imgBg.addChild(this._list);
    // A tap on the label chooses as well: the check box is small for a finger.
    for (const [checkBox, label, type] of [
      [this.sbtnGouxuan1, this.labCue3, CostType.GOLD],
      [this.sbtnGouxuan, this.labCue2, CostType.FREE],
    ] as const) {
      label.SetTouchEnabled(true);
      for (const part of [checkBox, label]) part.OnClick(() => this._SetCostType(type));
    }
  }

  private _SetCostType(costType: number): void {
    this._costType = costType;
    this.sbtnGouxuan1.SetButtonState(costType === CostType.GOLD ? STATE_CHECK : STATE_UNCHECK);
    this.sbtnGouxuan.SetButtonState(costType === CostType.FREE ? STATE_CHECK : STATE_UNCHECK);
    this.Update();
  }

  override OnShow(): void {
    super.OnShow();
    ShowFigure(this.imgModel, 'master', 1, [10, 0]);
    Mgr.offlineres.SendReqOpenOfflineResPanelMessage();
    this.Update();
  }

  override Update(): void {
    const { activeDataHash, areMissedRewardsKnown } = Mgr.offlineres;
    const infos = activeDataHash.Values().sort((a, b) => Number(b.count > 0) - Number(a.count > 0) || a.type - b.type);
    this.labCue11.visible = areMissedRewardsKnown && !infos.length;
    ShowRows(
      this._list,
      RazezZhaohueiFrameExt,
      infos,
      (row, info) => row.SetActivity(info, this._costType),
      2,
      rowGapPx,
    );
  }
}
