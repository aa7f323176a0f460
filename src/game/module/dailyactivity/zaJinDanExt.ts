import { TimerUtil } from '#engine/utils/timerUtil';
import { SoundType } from '#game/base/sound/soundType';
import { Q_global } from '#game/data/bean/global';
import { Mgr } from '#game/main/mgr';
import { ZaJinDan } from '#game/ui/dailyactivity/panel';
import { MainButtonLight } from '#game/utils/mainButtonLight';
import { OpenFuncUtil } from '#game/ways/openFuncUtil';
import { call, rotateTo, sequence } from '#platform/action';
import type { ActivityPage } from './activityPage';
import type { ActivityVo } from './activityVo';
import {
  ReqSmashEggToGameMessage,
  type ResSmashEggActivitiesInfoMessage,
  type ResSmashEggResultInfoMessage,
} from './dailyactivityMessages';

const dailyLimitGlobalId = 1501;
const raisedAngle = 90;
const struckAngle = -20;
const swingSeconds = 0.2;
/** When all three eggs are broken, they stay visible for so long before new ones appear. */
const brokenEggsMs = 900;

/** Promotion page: three golden eggs (砸金蛋), which the player can smash with hammers. */
export class ZaJinDanExt extends ZaJinDan implements ActivityPage {
  isPlaying = false;
  private eggInfo: ResSmashEggActivitiesInfoMessage | null = null;
  private _hammerOffsetX = 0;

  private get _eggArr() {
    return [this.imgJinDan1, this.imgJinDan2, this.imgJinDan3];
  }

  private get _fengArr() {
    return [this.imgFeng1, this.imgFeng2, this.imgFeng3];
  }

  override Init(): void {
    super.Init();
    Mgr.dailyactivity.eventEggInfo.Add(this.OnEggInfo, this);
    Mgr.dailyactivity.eventEggResult.Add(this.OnEggResult, this);
    const hammer = this.imgDaChui;
    // The hammer turns around the end of its handle.
    hammer.setAnchor(1, 0);
    hammer.setPosition(hammer.initX + hammer.width, hammer.initY);
    hammer.visible = false;
    this._hammerOffsetX = hammer.x - this.imgJinDan1.x;
    for (const crack of this._fengArr) crack.visible = false;
    // Shows the last known number until the answer arrives.
    this.labShengYu.FormatHtmlText(Mgr.dailyactivity.eggCount || '');
    this.labShengYu1.FormatHtmlText('');
    for (const [i, egg] of this._eggArr.entries()) {
      egg.SetTouchEnabled(true);
      egg.OnClick(() => this._SmashEgg(i));
    }
    this.btn1.OnClick(() => OpenFuncUtil.OpenRecharge());
  }

  override OnShow(): void {
    super.OnShow();
    MainButtonLight.ShowLight(this.btn1);
    Mgr.dailyactivity.SendReqSmashEggInfoToGameMessage();
  }

  override OnHide(): void {
    Mgr.dailyactivity.eventEggInfo.Remove(this.OnEggInfo, this);
    Mgr.dailyactivity.eventEggResult.Remove(this.OnEggResult, this);
    super.OnHide();
  }

  private _SmashEgg(index: number): void {
    const { eggInfo, imgDaChui: hammer } = this;
    // The request is only sent when the hammer has come down, so a tap also waits for its answer.
    if (this.isPlaying || !eggInfo || Mgr.msgMgr.requests.GetUnanswered(ReqSmashEggToGameMessage).length) return;
    if (eggInfo.surplusNum <= 0) Mgr.tips.ShowNotice('幸运锤子数量不足');
    else if (eggInfo.indexs.includes(index)) Mgr.tips.ShowNotice('金蛋已砸开，请选择其他金蛋');
    else {
      this.isPlaying = true;
      hammer.x = this._eggArr[index].x + this._hammerOffsetX;
      hammer.visible = true;
      hammer.rotation = raisedAngle;
      hammer.runAction(
        sequence(
          rotateTo(swingSeconds, struckAngle),
          call(() => this._OnHammerDown(index)),
        ),
      );
    }
  }

  private _OnHammerDown(index: number): void {
    this.isPlaying = this.imgDaChui.visible = false;
    this._fengArr[index].visible = true;
    Mgr.gameSoundMgr.PlaySound('forge_strike', SoundType.UI);
    Mgr.dailyactivity.SendReqSmashEggToGameMessage(index);
  }

  SetActivityList([activity]: readonly ActivityVo[]): void {
    this.UpdateSingleActivity(activity);
  }

  UpdateSingleActivity(activity: ActivityVo): void {
    this.labTime.FormatHtmlText(activity.durationStr);
  }

  private _ShowCracks(): void {
    for (const [i, crack] of this._fengArr.entries()) crack.visible = !!this.eggInfo?.indexs.includes(i);
  }

  OnEggInfo(info: ResSmashEggActivitiesInfoMessage): void {
    const areNewEggsDue = this.eggInfo?.indexs.length === this._eggArr.length;
    this.eggInfo = info;
    if (areNewEggsDue) TimerUtil.SetTimeout(this, this._ShowCracks, brokenEggsMs);
    else this._ShowCracks();
    this.labShengYu.FormatHtmlText(info.surplusNum);
    this.labShengYu1.FormatHtmlText((Q_global.Get(dailyLimitGlobalId)?.q_int_value ?? 0) - info.totalNum);
  }

  OnEggResult({ indexs, reward }: ResSmashEggResultInfoMessage): void {
    this.eggInfo?.indexs.push(indexs);
    this.eggInfo?.indexReward.push(reward);
  }
}
