import type { Q_upgrade } from '#game/data/bean/vip';
import { Mgr } from '#game/main/mgr';
import { FulidatingLevelList } from '#game/ui/fulidating';
import { ItemUtil } from '#game/utils/itemUtil';
import { ShowItems } from '#game/utils/parts';

/** A row of the level rewards: the gift pack for one level. */
export class FulidatingLevelListExt extends FulidatingLevelList {
  giftId = 0;

  override Init(): void {
    super.Init();
    this.btnGet.OnClick(() => Mgr.weal.SendReqUpGradeRewardToGameMessage(this.giftId));
  }

  SetData({ q_id, q_level, q_reward }: Q_upgrade, level: number, isTaken: boolean): void {
    this.giftId = q_id;
    const isDue = q_level <= level && !isTaken;
    this.labLevel.SetText(`${q_level}级`);
    ShowItems(this.gridAward, ItemUtil.ParseReward(q_reward), 0, this.btnGet.x - this.gridAward.x);
    this.imgLit.visible = isDue;
    this.btnGet.gray = !isDue;
    this.btnGet.SetTitleText(isTaken ? '已领取' : isDue ? '领取' : '等级不足');
  }
}
