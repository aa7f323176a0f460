import { Filter } from '#engine/filter/filter';
import type { Q_exp_zone } from '#game/data/bean/battles';
import { Mgr } from '#game/main/mgr';
import { ReqExpFirstRewardToGameMessage } from '#game/module/zone/zoneMessages';
import { JingyanBox } from '#game/ui/zone/danrenfuben';
import { ItemUtil } from '#game/utils/itemUtil';
import { RotateForever } from '#game/utils/parts';

/** The chest with a wave's first reward. */
export class JingyanBoxExt extends JingyanBox {
  _canGet = false;
  private _zonedata!: Q_exp_zone;

  InitData(wave: Q_exp_zone): void {
    this._zonedata = wave;
    this.labCue2.FormatHtmlText(wave.q_id);
    this.UpdateState();
  }

  UpdateState(): void {
    const { q_id } = this._zonedata;
    const isClaimed = Mgr.zone.jingyanFristRewardWave.includes(q_id);
    this._canGet = !isClaimed && q_id <= Mgr.zone.jingyanMaxWave;
    this.imgGet.visible = isClaimed;
    this.imgLight.visible = this._canGet;
    if (this._canGet) RotateForever(this.imgLight);
    this.imgBox.SetImage(`other/danrenfuben/image/baoxiang_${isClaimed ? 'kai' : 'guan'}.png`);
    if (isClaimed || this._canGet) Filter.UnGray(this.imgBox);
    else Filter.GrayScale(this.imgBox);
  }

  /** Claims the reward. If that isn't possible, a notice says what it contains. */
  ClaimReward(): void {
    const { q_id, q_reward_first } = this._zonedata;
    if (Mgr.msgMgr.requests.GetUnanswered(ReqExpFirstRewardToGameMessage).some(({ wave }) => wave === q_id)) return;
    if (this._canGet) Mgr.zone.SendReqExpFirstRewardToGameMessage(q_id);
    else {
      const goods = ItemUtil.ParseReward(q_reward_first).map(
        (item) => `${ItemUtil.GetItemName(item.itemModelId)}×${item.itemNum}`,
      );
      const state = this.imgGet.visible ? '已领取' : `首次通关第${q_id}波可得`;
      Mgr.tips.ShowNotice(`${state}：${goods.join('、')}`);
    }
  }
}
