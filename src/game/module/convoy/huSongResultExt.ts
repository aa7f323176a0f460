import { JXLAYOUT_C } from '#engine/ui/base/layoutComponent';
import { Mgr } from '#game/main/mgr';
import { EnumZoneActiveType } from '#game/module/majorevents/enumZoneActiveType';
import { HuSongResult } from '#game/ui/escort';
import { GridUtil } from '#game/utils/gridUtil';
import { ItemUtil } from '#game/utils/itemUtil';
import { MainButtonLight } from '#game/utils/mainButtonLight';
import type { ResConvoyResultToClientMessage } from './convoyMessages';

const [experienceId, meritId] = [-3, -5];
const fullPercent = 100;

/** The result of a successful escort, with its rewards. */
export class HuSongResultExt extends HuSongResult {
  constructor() {
    super();
    this.layoutCom.layoutType = JXLAYOUT_C;
    this.layoutCom.layoutOffy = -30;
  }

  override get backControl() {
    return this.btnCancel.visible ? this.btnCancel : this.btnKnown;
  }

  override Init(): void {
    super.Init();
    const Close = () => Mgr.uiMgr.HidePanel(this);
    this.btnKnown.OnClick(Close);
    this.btnCancel.OnClick(Close);
    this.btnConfirm.OnClick(() => {
      Close();
      Mgr.activeMark.JoinEvent(EnumZoneActiveType.TYPE_HUSONG);
    });
  }

  override OnShow(): void {
    super.OnShow();
    MainButtonLight.ShowLight(this.btnConfirm);
  }

  override OnHide(): void {
    super.OnHide();
    MainButtonLight.HideLight(this.btnConfirm);
  }

  /** Shows the rewards. What robbers have taken isn't included. */
  SetDataInfo({ pro, lefttime }: ResConvoyResultToClientMessage, { exp, gold }: { exp: number; gold: number }): void {
    const canGoOn = lefttime > 0;
    this.labNum.FormatHtmlText(pro);
    this.lab1.FormatHtmlText(lefttime);
    GridUtil.ShowItem(this.grid1, ItemUtil.ItemIdToItem(experienceId, Math.floor((exp * pro) / fullPercent)));
    GridUtil.ShowItem(this.grid11, ItemUtil.ItemIdToItem(meritId, Math.floor((gold * pro) / fullPercent)));
    for (const part of [this.lab1, this.btnConfirm, this.btnCancel]) part.visible = canGoOn;
    this.btnKnown.visible = !canGoOn;
  }
}
