import { Filter } from '#engine/filter/filter';
import { Q_item } from '#game/data/bean/items';
import { Q_resources_recovery } from '#game/data/bean/timedActivities';
import { Mgr } from '#game/main/mgr';
import type { OfflineResZoneBackInfo } from '#game/module/offlineres/offlineresMessages';
import { RazezZhaohueiFrame } from '#game/ui/gossip';
import { GridUtil } from '#game/utils/gridUtil';
import { ItemUtil } from '#game/utils/itemUtil';
import { TextUtil } from '#game/utils/textUtil';
import { CostType } from './costType';

/** A row of the missed rewards: those of one activity. */
export class RazezZhaohueiFrameExt extends RazezZhaohueiFrame {
  private _id = 0;
  private _costType = 0;

  override Init(): void {
    super.Init();
    this.btnZhaohuei.OnClick(() => this._RetrieveReward());
  }

  SetActivity({ type, count, exp }: OfflineResZoneBackInfo, costType: number): void {
    // The row may show another activity than before: retrieved ones move to the end of the list.
    this.SetSubject(type);
    this._id = type;
    this._costType = costType;
    const row = Q_resources_recovery.Get(type)!;
    const isForGold = costType === CostType.GOLD;
    const isUnclaimed = count > 0;
    this.labName.FormatHtmlText(row.q_name);
    if (isUnclaimed) Filter.UnGray(this.imgFrame);
    else Filter.GrayScale(this.imgFrame);
    this.btnZhaohuei.visible = isUnclaimed;
    this.imgCue.visible = !isUnclaimed;
    this.imgDi.visible = this.imgGold1.visible = this.labMoney.visible = isForGold && isUnclaimed;
    this.labMoney.FormatHtmlText(row.q_cost_gold * count);
    // A retrieved row shows no reward: the server doesn't say how it was paid.
    this.labCue1.visible = this.imgIcon.visible = exp > 0;
    this.labCue1.FormatHtmlText(`${TextUtil.FormatNum(isForGold ? exp : Math.floor(exp / 2))}+`);
    const [reward] = ItemUtil.ParseReward(isForGold ? row.q_reward_gold : row.q_reward_silver);
    const shownReward =
      !exp && !reward && Q_item.Get(row.q_show_item) ? ItemUtil.ItemIdToItem(row.q_show_item, 1, 1) : reward;
    this.gridItem.visible = !!shownReward && isUnclaimed;
    if (shownReward) GridUtil.ShowItem(this.gridItem, { ...shownReward, itemNum: Number(shownReward.itemNum) * count });
  }

  private _RetrieveReward(): void {
    const { count } = Mgr.offlineres.activeDataHash.Get(this._id)!;
    const price = Q_resources_recovery.Get(this._id)!.q_cost_gold * count;
    // The server decides which gold it takes.
    const missingGold = price - Mgr.player.mainPlayer.attributeData.TotalGold();
    if (this._costType === CostType.GOLD && missingGold > 0) Mgr.tips.alert.NoEnoughGold(missingGold);
    else Mgr.offlineres.SendReqGetOfflineResZoneBackMessage(this._id, this._costType);
  }
}
