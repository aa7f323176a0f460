import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { TimerUtil } from '#engine/utils/timerUtil';
import { Q_global } from '#game/data/bean/global';
import { Mgr } from '#game/main/mgr';
import { WendingCue } from '#game/ui/zone';
import { ItemUtil } from '#game/utils/itemUtil';
import { MainButtonLight } from '#game/utils/mainButtonLight';
import { ParseUtil } from '#game/utils/parseUtil';
import { TaskRewardsGridCon } from './taskRewardsGridCon';

const floorRewardsGlobalId = 1034;
const continueAfterSeconds = 10;
const cellGapPx = 10;

/** Shown after a floor of the sword trial: its rewards, and the button to the next floor. */
export class WendingCueExt extends WendingCue {
  override modelPanelType: number = MUIPanelModelType.ALPHABLACK;
  _layer = 0;
  _time = 0;
  private _timerNum = 0;
  private readonly _rawardCon = new TaskRewardsGridCon();
  private _rawards: readonly object[] = [];

  override get backControl() {
    return this.btnOk;
  }

  override Init(): void {
    super.Init();
    [this._rawards = []] = ParseUtil.ReadList<object[]>(Q_global.Get(floorRewardsGlobalId)?.q_string_value);
    this.gridItem.visible = false;
    this.gridItem.parent!.addChild(this._rawardCon);
    this.btnGo.OnClick(() => this.NextZone());
    this.btnOk.OnClick(() => this.OutZone());
  }

  override OnShow(): void {
    super.OnShow();
    MainButtonLight.ShowLight(this.btnGo);
  }

  override OnHide(): void {
    super.OnHide();
    MainButtonLight.HideLight(this.btnGo);
    TimerUtil.ClearTimeUpdate(this._timerNum);
    this._timerNum = 0;
    this._rawardCon.Clear();
  }

  SetSwordZoneInfo(layer: number): void {
    this._layer = layer;
    this.imglabNumber.SetText(layer + 1);
    this.labCue1.SetString(`您可继续接受更高挑战，进入华山论剑第${layer + 1}层`);
    this.UpdateRaward();
    this._time = continueAfterSeconds;
    this.OnTimer();
    TimerUtil.ClearTimeUpdate(this._timerNum);
    this._timerNum = TimerUtil.TimeUpdate(this.OnTimer, this, 1);
  }

  UpdateRaward(): void {
    const reward = this._rawards[this._layer - 1];
    this._rawardCon.ShowRow(ItemUtil.ParseReward(reward ? JSON.stringify(reward) : null), this.gridItem, cellGapPx);
  }

  OnTimer(): void {
    if (this._time <= 0) this.NextZone();
    else this.labTime.FormatHtmlText(--this._time);
  }

  NextZone(): void {
    this._Close();
    Mgr.sword.SendReqEnterSwordZoneNextLayerMessage();
  }

  OutZone(): void {
    Mgr.zone.SendReqZoneOutToGameMessage();
    this._Close();
  }

  private _Close(): void {
    Mgr.uiMgr.HidePanel(this);
    Mgr.drop.ClearZoneDrop();
  }
}
