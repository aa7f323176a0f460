import { STATE_CHECK, STATE_UNCHECK } from '#engine/ui/base/checkBox';
import { TimerUtil } from '#engine/utils/timerUtil';
import { Mgr } from '#game/main/mgr';
import { TipsEnum } from '#game/module/tips/tipsEnum';
import type { RidePanel } from '#game/ui/player';
import { ItemTexts } from '#game/utils/itemTexts';
import { TextUtil } from '#game/utils/textUtil';
import { TimeUtil } from '#game/utils/timeUtil';
import { AdvanceLine, TriesPerTap } from './lineAdvance';
import { LineMaterialOf, NextStep } from './lineSteps';
import { ReqReslineStratumUpToGameMessage } from './reslineMessages';
import { RankImageUrl } from './rideRanks';
import type { SubReslineMgr } from './subReslineMgr';

const tryIntervalSeconds = 0.3;
const [enoughColor, missingColor] = ['#a9dd8d', '#ff8a70'];

/** Advancement of a growth line: the blessing bar, the cost, one try or automatic tries. */
export class RideAdvancement {
  private _timer = 0;

  constructor(
    private readonly _page: RidePanel,
    private readonly _GetLine: () => SubReslineMgr,
  ) {
    _page.btnGo.OnClick(() => this.TryOnce());
    _page.btnZidong.OnClick(() => this.StartAutoTries());
    _page.btnQuxiao.OnClick(() => this.StopAutoTries());
    this._ShowButtons();
  }

  get isAutoBuying(): boolean {
    return this._page.sbtnGouxuan.GetState() === STATE_CHECK;
  }

  StopAutoBuying(): void {
    this._page.sbtnGouxuan.SetButtonState(STATE_UNCHECK);
  }

  TryOnce(): void {
    if (!AdvanceLine(this._GetLine(), this.isAutoBuying)) this.StopAutoTries();
  }

  StartAutoTries(): void {
    this.StopAutoTries();
    this._timer = TimerUtil.TimeUpdate(this._OnTimer, this, tryIntervalSeconds);
    this._ShowButtons();
  }

  /** Called at intervals: tries again unless the last try is unanswered, since that may have reached the next rank. */
  private _OnTimer(): void {
    if (!Mgr.msgMgr.requests.GetUnanswered(ReqReslineStratumUpToGameMessage).length) this.TryOnce();
  }

  StopAutoTries(): void {
    if (this._timer) TimerUtil.ClearTimeUpdate(this._timer);
    this._timer = 0;
    this._ShowButtons();
  }

  private _ShowButtons(): void {
    const { btnGo, btnZidong, btnQuxiao } = this._page;
    btnQuxiao.visible = this._timer !== 0;
    btnGo.visible = btnZidong.visible = !btnQuxiao.visible;
  }

  Show(): void {
    const line = this._GetLine();
    const { row } = line;
    const { imgBg2, imgBg21, imgUp, labRate, progJindutiao } = this._page;
    const isTop = !!row && (row.q_ismax === 1 || !NextStep(line.type, line.step));
    imgBg2.visible = !!row && !isTop;
    imgBg21.visible = isTop;
    if (!row || isTop) return;
    const nextRank = line.GetLayer() + 1;
    imgUp.SetImage(nextRank > line.GetMaxLayer() ? '' : RankImageUrl(line.type, 'next', nextRank));
    labRate.SetText(`${line.nowBlessnum} / ${row.q_blessnum_limit}`);
    progJindutiao.setPercent((line.nowBlessnum / row.q_blessnum_limit) * 100);
    this._ShowExpiry();
    this._ShowMaterial();
  }

  /** Shows when the blessing expires. At some ranks it doesn't. */
  private _ShowExpiry(): void {
    const line = this._GetLine();
    const { labCue2 } = this._page;
    const isExpired = line.clearDate <= Mgr.login.GetServerTime();
    if (!line.row!.q_reset_time) labCue2.SetText('本阶祝福值不会被清空');
    else if (!line.nowBlessnum) labCue2.SetText('本阶进阶祝福值会被清空');
    else
      labCue2.CountTo(line.clearDate / 1000, {
        format: (seconds) => `祝福值清空倒计时：${TimeUtil.SecondToDHMS2(seconds)}`,
        // The blessing may outlive its countdown, so the answer doesn't lead to another question.
        done: isExpired ? undefined : () => line.SendReqSendReslineInfoToGameMessage(),
      });
  }

  /** Shows the material's name and count. The count includes an item that can replace it. */
  private _ShowMaterial(): void {
    const line = this._GetLine();
    const { q_up_item_id: model, q_up_item_num: countPerTry } = line.row!;
    const neededCount = countPerTry * TriesPerTap(line);
    const ownedCount = Mgr.backpack.GetOwnedAmount(
      LineMaterialOf(line.row!, (one) => Mgr.backpack.GetOwnedAmount(one)),
    );
    const color = ownedCount < neededCount ? missingColor : enoughColor;
    const count = `${TextUtil.FormatNum(ownedCount)}/${neededCount}`;
    this._page.labItem.SetHtmlText(`${ItemTexts.GetItemName(model)} <font color="${color}">${count}</font>`);
  }

  /** Shows the blessing and experience that failed tries have brought. */
  ShowGain(blessing: number, tryCount: number): void {
    // The line has advanced in the meantime.
    if (Mgr.uiMgr.IsPanelShowByName('JinJieMainExt')) return;
    const { progJindutiao } = this._page;
    const experience = tryCount * (this._GetLine().row?.q_up_fail_addexp ?? 0);
    const text = experience ? `祝福值+${blessing},经验+${experience}` : `祝福值+${blessing}`;
    Mgr.tips.ShowNotice(text, TipsEnum.TYPE_UP_HIDE, progJindutiao.toWorld(progJindutiao.width / 2, 20));
  }
}
