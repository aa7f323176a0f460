import { TimerUtil } from '#engine/utils/timerUtil';
import { Q_online } from '#game/data/bean/vip';
import { Mgr } from '#game/main/mgr';
import { ZaixianMain } from '#game/ui/fulidating';
import { ShowRows } from '#game/utils/parts';
import { ZaiXianListExt } from './zaiXianListExt';

const timeUnits = ['小时', '分', '秒'];

/** Formats seconds as hours, minutes and seconds, beginning with the first that isn't 0. */
function FormatDuration(duration: number): string {
  const seconds = Math.round(duration);
  const parts = [Math.floor(seconds / 3600), Math.floor(seconds / 60) % 60, seconds % 60];
  const first = parts.findIndex((part) => part > 0);
  return first < 0 ? '' : parts.map((part, i) => (i < first ? '' : `${part}${timeUnits[i]}`)).join('');
}

/** Welfare page (在线奖励): the time online today, and the rewards for it. */
export class ZaixianMainExt extends ZaixianMain {
  private _timer = 0;

  override OnShow(): void {
    super.OnShow();
    Mgr.sign.SendReqOpenOnlineRewardsToGameMessage();
    this._timer = TimerUtil.TimeUpdate(this.Update, this, 1);
    this.Update();
  }

  override OnHide(): void {
    super.OnHide();
    TimerUtil.ClearTimeUpdate(this._timer);
  }

  override Update(): void {
    this.labCue1.FormatHtmlText(FormatDuration(Mgr.sign.onlineTime));
    ShowRows(this.imgBg, ZaiXianListExt, Q_online.GetList(), (row, tier) =>
      row.SetData(tier, Mgr.sign.RewardStateOf(tier.q_id)),
    );
  }
}
