import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { Q_first_charge } from '#game/data/bean/welfare';
import { Mgr } from '#game/main/mgr';
import { MeiRiYiYuan } from '#game/ui/dailyactivity/panel';
import { GridUtil } from '#game/utils/gridUtil';
import { ItemUtil } from '#game/utils/itemUtil';
import { MainButtonLight } from '#game/utils/mainButtonLight';
import { type ItemEntry, ParseUtil } from '#game/utils/parseUtil';
import { OpenFuncUtil } from '#game/ways/openFuncUtil';

const Status = { LATER: 0, READY: 1, TAKEN: 2 } as const;

/** The window of the day's first recharge, with up to six rewards. */
export class MeiRiYiYuanExt extends MeiRiYiYuan {
  override modelPanelType: number = MUIPanelModelType.BLUR;
  private _status: number = Status.LATER;
  private _day = 0;
  private _gold = 0;

  private get gridList() {
    return [this.gridAward, this.gridAward1, this.gridAward2, this.gridAward3, this.gridAward4, this.gridAward5];
  }

  private get _stands() {
    return [this.imgFrame, this.imgFrame1, this.imgFrame2, this.imgFrame3, this.imgFrame4, this.imgFrame5];
  }

  /** Returns a position on the arc of stands. `standIndex` can lie between two of them. */
  private _PositionAt(standIndex: number): { x: number; y: number } {
    const [lowerStand, upperStand] = [this._stands[Math.floor(standIndex)], this._stands[Math.ceil(standIndex)]];
    const share = standIndex % 1;
    return {
      x: lowerStand.initX + (upperStand.initX - lowerStand.initX) * share,
      y: lowerStand.initY + (upperStand.initY - lowerStand.initY) * share,
    };
  }

  override Init(): void {
    super.Init();
    this.btnGo.OnClick(() => {
      if (this._status === Status.LATER) OpenFuncUtil.OpenRecharge();
      else if (this._status === Status.TAKEN) Mgr.uiMgr.HidePanel(this);
      else Mgr.weal.SendReqFirstRechargeAwardToGameMessage(this._day, this._gold);
    });
  }

  override OnShow(): void {
    super.OnShow();
    MainButtonLight.ShowLight(this.btnGo);
    this.UpdatePanel();
  }

  UpdatePanel(): void {
    const info = Mgr.weal.firstRechargheInfo;
    const row = info && Q_first_charge.Get(info.day);
    if (!row) return;
    const [rewards = []] = ParseUtil.ReadList<ItemEntry[]>(row.q_reward);
    const [gold = 0] = ParseUtil.ReadList<number>(row.q_recharge);
    const items = ItemUtil.GetItemRewards(rewards);
    for (const [i, cell] of this.gridList.entries()) {
      const stand = this._stands[i];
      cell.visible = stand.visible = i < items.length;
      if (!cell.visible) continue;
      GridUtil.ShowItem(cell, items[i]);
      // Fewer rewards are closer to the middle of the arc.
      const standPitch = Math.min(1.5, (this._stands.length - 1) / Math.max(1, items.length - 1));
      const spot = this._PositionAt((this._stands.length - 1) / 2 + (i - (items.length - 1) / 2) * standPitch);
      cell.setPosition(spot.x + cell.initX - stand.initX, spot.y + cell.initY - stand.initY);
      stand.setPosition(spot.x, spot.y);
    }
    this._day = info.day;
    this._gold = gold;
    if (info.receiveAwards.includes(gold)) this._status = Status.TAKEN;
    else this._status = info.rechargeGold >= gold ? Status.READY : Status.LATER;
    this.btnGo.SetTitleText(this._status === Status.READY ? '领取奖励' : '充点小钱玩一玩');
    if (this._status === Status.TAKEN) Mgr.uiMgr.HidePanel(this);
  }
}
