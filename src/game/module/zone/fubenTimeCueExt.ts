import { JXLAYOUT_C } from '#engine/ui/base/layoutComponent';
import { PanelLayer } from '#engine/ui/base/panelEnums';
import { TimerUtil } from '#engine/utils/timerUtil';
import { Q_zone } from '#game/data/bean/zones';
import { Mgr } from '#game/main/mgr';
import { IsReadingWindow } from '#game/module/task/isFree';
import { FubenTimeCue } from '#game/ui/zone';
import { ease, rateOut, scaleTo } from '#platform/action';
import { EnumZoneType } from './enumZoneType';

type Begin = (type?: number) => void;

/** Counts down to the start of a dungeon, then starts auto-fight and the clock. */
export class FubenTimeCueExt extends FubenTimeCue {
  override showLayerType: number = PanelLayer.TOP;
  private _time = 0;
  private _timer = 0;
  private _sight = 0;
  private _zone = 0;
  private _Begin: (() => void) | null = null;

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
    this.ClearTime();
  }

  /** `callback` starts a team dungeon. */
  ShowBeginTime(time: number, zonetype = 0, callback?: Begin, type?: number, target?: object): void {
    this._zone = zonetype;
    this._Begin = callback ? () => callback.call(target, type) : null;
    // A team on the battle server counts down before the map changes.
    const isElsewhere = zonetype === EnumZoneType.TYPE_KFDR;
    this.labName.SetString(
      isElsewhere ? (Q_zone.Get(Mgr.crossteam.curzoneModelId)?.q_name ?? '') : Mgr.sceneMap.sMapName,
    );
    if (time <= 0) {
      Mgr.uiMgr.HidePanel(this);
      return;
    }
    this._time = time;
    this._timer ||= TimerUtil.TimeUpdate(this._Count, this, 1);
    this._sight ||= TimerUtil.TimeUpdate(this._UpdateVisible, this);
    this._UpdateVisible();
    this._Strike();
  }

  /** Hides the countdown of a team dungeon that doesn't start. */
  CallOff(): void {
    if (this._zone === EnumZoneType.TYPE_KFDR) Mgr.uiMgr.HidePanel(this);
  }

  ClearTime(): void {
    this._time = 0;
    TimerUtil.ClearTimeUpdate(this._timer);
    TimerUtil.ClearTimeUpdate(this._sight);
    this._timer = this._sight = 0;
  }

  /** Hidden behind windows, except before a change to the battle server. */
  private _UpdateVisible(): void {
    this.isOptimizeHide = this._zone !== EnumZoneType.TYPE_KFDR && IsReadingWindow();
    this.visible = !this.isOptimizeHide;
  }

  private _Strike(): void {
    const { imgNumber } = this;
    imgNumber.SetString(this._time);
    imgNumber.stopAllActions();
    imgNumber.setScale(2);
    imgNumber.runAction(ease(scaleTo(0.25, 1), rateOut(3)));
  }

  private _Count(): void {
    if (--this._time > 0) {
      this._Strike();
      return;
    }
    Mgr.uiMgr.HidePanel(this);
    Mgr.player.TryStartAutoFight();
    const { TYPE_KFDR, TYPE_LFDR } = EnumZoneType;
    if (this._zone === TYPE_KFDR || this._zone === TYPE_LFDR) this._Begin?.();
    else Mgr.zone.StartCountdown();
  }
}
