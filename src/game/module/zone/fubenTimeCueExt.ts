import { JXLAYOUT_C } from '#engine/ui/base/layoutComponent';
import { PanelLayer } from '#engine/ui/base/panelEnums';
import { TimerUtil } from '#engine/utils/timerUtil';
import { Q_zone } from '#game/data/bean/zones';
import { Mgr } from '#game/main/mgr';
import { IsCovered } from '#game/main/openWindows';
import { ConnectMgr } from '#game/net/connectMgr';
import { FubenTimeCue } from '#game/ui/zone';
import { ease, rateOut, scaleTo } from '#platform/action';
import { EnumZoneType } from './enumZoneType';

type StartCallback = (type?: number) => void;

/** Shows the countdown to a dungeon's start. Then it starts auto-fight and the dungeon's clock. */
export class FubenTimeCueExt extends FubenTimeCue {
  override showLayerType: number = PanelLayer.TOP;
  override opensByItself = true;
  private _time = 0;
  private _timer = 0;
  private _visibilityTimer = 0;
  /** Teams count down before they change to the battle server's map. */
  private _isOfTeam = false;
  private _onCountdownEnd: (() => void) | null = null;

  constructor() {
    super();
    this.layoutCom.layoutType = JXLAYOUT_C;
  }

  override Init(): void {
    super.Init();
    this.SetTouchEnabled(false);
    this.imgNumber.setAnchor(0.5, 0.5);
    this.imgNumber.x += this.imgNumber.uiWidth / 2;
    this.imgNumber.y += this.imgNumber.uiHeight / 2;
  }

  override OnHide(): void {
    super.OnHide();
    this._ClearTime();
  }

  /** Starts the countdown. `callback` runs at its end in team dungeons. */
  ShowBeginTime(time: number, zonetype = 0, callback?: StartCallback, type?: number, target?: object): void {
    this._isOfTeam = zonetype === EnumZoneType.TYPE_KFDR;
    this._onCountdownEnd = callback ? () => callback.call(target, type) : null;
    this.labName.SetString(
      this._isOfTeam ? (Q_zone.Get(Mgr.crossteam.curzoneModelId)?.q_name ?? '') : Mgr.sceneMap.sMapName,
    );
    this._time = time;
    this._timer ||= TimerUtil.TimeUpdate(this._OnTimer, this, 1);
    this._visibilityTimer ||= TimerUtil.TimeUpdate(this._UpdateVisibility, this);
    this._UpdateVisibility();
    this._ShowNumber();
  }

  /** Hides a team's countdown, or that of the dungeon on this map. The team's outlasts a change of maps. */
  Cancel(isOfTeam: boolean): void {
    if (this._isOfTeam === isOfTeam) Mgr.uiMgr.HidePanel(this);
  }

  private _ClearTime(): void {
    this._time = 0;
    TimerUtil.ClearTimeUpdate(this._timer);
    TimerUtil.ClearTimeUpdate(this._visibilityTimer);
    this._timer = this._visibilityTimer = 0;
  }

  /** Hides the countdown behind windows, except before the change to the battle server. */
  private _UpdateVisibility(): void {
    this.isOptimizeHide = !this._isOfTeam && IsCovered(this);
    this.visible = !this.isOptimizeHide;
  }

  private _ShowNumber(): void {
    const { imgNumber } = this;
    imgNumber.SetString(this._time);
    imgNumber.stopAllActions();
    imgNumber.setScale(2);
    imgNumber.runAction(ease(scaleTo(0.25, 1), rateOut(3)));
  }

  private _OnTimer(): void {
    // A team's countdown waits until the player is back or on the next map, and then follows the others.
    if (this._isOfTeam && (ConnectMgr.isReconnect || Mgr.sceneMap.bChangingState)) return;
    if (--this._time > 0) {
      this._ShowNumber();
      return;
    }
    Mgr.uiMgr.HidePanel(this);
    Mgr.player.TryStartAutoFight();
    if (this._isOfTeam) this._onCountdownEnd?.();
    else Mgr.zone.StartCountdown();
  }
}
