import { TimerUtil } from '#engine/utils/timerUtil';
import { Q_online } from '#game/data/bean/vip';
import { Mgr } from '#game/main/mgr';
import { ZaixianMain } from '#game/ui/fulidating';
import { Rows } from '#game/utils/parts';
import { ZaiXianListExt } from './zaiXianListExt';

const units = ['小时', '分', '秒'];

/** From the first unit that isn't 0. */
function Words(time: number): string {
  const seconds = Math.round(time);
  const parts = [Math.floor(seconds / 3600), Math.floor(seconds / 60) % 60, seconds % 60];
  const first = parts.findIndex((part) => part > 0);
  return first < 0 ? '' : parts.map((part, i) => (i < first ? '' : `${part}${units[i]}`)).join('');
}

/** How long one has been here today, and what that has earned. */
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
    this.labCue1.FormatHtmlText(Words(Mgr.sign.onlineTime));
    Rows(this.imgBg, ZaiXianListExt, Q_online.GetList(), (row, tier) => row.SetData(tier, Mgr.sign.StateOf(tier.q_id)));
  }
}
