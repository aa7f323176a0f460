import { TimerUtil } from '#engine/utils/timerUtil';
import { SoundType } from '#game/base/sound/soundType';
import { Q_global } from '#game/data/bean/global';
import { Mgr } from '#game/main/mgr';
import { ZaJinDan } from '#game/ui/dailyactivity/panel';
import { MainButtonLight } from '#game/utils/mainButtonLight';
import { OpenFuncUtil } from '#game/ways/openFuncUtil';
import { call, rotateTo, sequence } from '#platform/action';
import type { ActivityPage } from './activityPage';
import { type ActivityVo, DatesOf } from './activityVo';
import {
  ReqSmashEggToGameMessage,
  type ResSmashEggActivitiesInfoMessage,
  type ResSmashEggResultInfoMessage,
} from './dailyactivityMessages';

const eachDay = 1501;
const [raised, down, swing] = [90, -20, 0.2];
/** In ms: three broken eggs are seen before new ones are laid. */
const sight = 900;

/** Three golden eggs, and a hammer for those who have earned a blow. */
export class ZaJinDanExt extends ZaJinDan implements ActivityPage {
  isPlaying = false;
  private eggInfo: ResSmashEggActivitiesInfoMessage | null = null;
  private _offset = 0;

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
    // It turns about the end of its handle.
    hammer.setAnchor(1, 0);
    hammer.setPosition(hammer.initX + hammer.width, hammer.initY);
    hammer.visible = false;
    this._offset = hammer.x - this.imgJinDan1.x;
    for (const crack of this._fengArr) crack.visible = false;
    // The answer may take its time.
    this.labShengYu.FormatHtmlText(Mgr.dailyactivity.eggCount);
    this.labShengYu1.FormatHtmlText('');
    for (const [i, egg] of this._eggArr.entries()) {
      egg.SetTouchEnabled(true);
      egg.OnClick(() => this._Smash(i));
    }
    this.btn1.OnClick(() => OpenFuncUtil.OpenRecharge());
  }

  override OnShow(): void {
    super.OnShow();
    MainButtonLight.ShowLight(this.btn1);
  }

  override OnHide(): void {
    Mgr.dailyactivity.eventEggInfo.Remove(this.OnEggInfo, this);
    Mgr.dailyactivity.eventEggResult.Remove(this.OnEggResult, this);
    super.OnHide();
  }

  private _Smash(index: number): void {
    const { eggInfo, imgDaChui: hammer } = this;
    // A blow falls after its tap: what it has done is awaited here.
    if (this.isPlaying || !eggInfo || Mgr.msgMgr.requests.Unanswered(ReqSmashEggToGameMessage).length) return;
    if (eggInfo.surplusNum <= 0) Mgr.tips.ShowNotice('幸运锤子数量不足');
    else if (eggInfo.indexs.includes(index)) Mgr.tips.ShowNotice('金蛋已砸开，请选择其他金蛋');
    else {
      this.isPlaying = true;
      hammer.x = this._eggArr[index].x + this._offset;
      hammer.visible = true;
      hammer.rotation = raised;
      hammer.runAction(
        sequence(
          rotateTo(swing, down),
          call(() => this._Struck(index)),
        ),
      );
    }
  }

  private _Struck(index: number): void {
    this.isPlaying = this.imgDaChui.visible = false;
    this._fengArr[index].visible = true;
    Mgr.gameSoundMgr.PlaySound('forge_strike', SoundType.UI);
    Mgr.dailyactivity.SendReqSmashEggToGameMessage(index);
  }

  SetActivityList([activity]: readonly ActivityVo[], isOpen: boolean): void {
    this.UpdateSingleActivity(activity);
    if (isOpen) Mgr.dailyactivity.SendReqSmashEggInfoToGameMessage();
  }

  UpdateSingleActivity(activity: ActivityVo): void {
    this.labTime.FormatHtmlText(DatesOf(activity));
  }

  private _ShowCracks(): void {
    for (const [i, crack] of this._fengArr.entries()) crack.visible = !!this.eggInfo?.indexs.includes(i);
  }

  OnEggInfo(info: ResSmashEggActivitiesInfoMessage): void {
    const isLaying = this.eggInfo?.indexs.length === this._eggArr.length;
    this.eggInfo = info;
    if (isLaying) TimerUtil.SetTimeout(this, this._ShowCracks, sight);
    else this._ShowCracks();
    this.labShengYu.FormatHtmlText(info.surplusNum);
    this.labShengYu1.FormatHtmlText((Q_global.Get(eachDay)?.q_int_value ?? 0) - info.totalNum);
  }

  OnEggResult({ indexs, reward }: ResSmashEggResultInfoMessage): void {
    this.eggInfo?.indexs.push(indexs);
    this.eggInfo?.indexReward.push(reward);
  }
}
