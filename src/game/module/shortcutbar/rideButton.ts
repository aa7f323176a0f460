import { ToolBase } from '#engine/tool/toolBase';
import { type MUICheckBox, STATE_CHECK, STATE_UNCHECK } from '#engine/ui/base/checkBox';
import { RefreshWhileVisible } from '#engine/ui/base/refreshWhileVisible';
import { Q_newfunc } from '#game/data/bean/functions';
import { Mgr } from '#game/main/mgr';
import { ReqReslineIllusionToGameMessage } from '#game/module/resline/reslineMessages';
import { CdUtil } from '#game/module/skill/cdUtil';
import { BtnGroupUtil } from '#game/ways/btnGroupUtil';

const cooldownMs = 2000;
/** How long the button shows the requested state. Afterwards it shows whether the player is riding. */
const showRequestedStateMs = 600;

/** The button that mounts and dismounts. */
export class RideButton {
  private readonly _cooldown = new CdUtil();
  private _requestedAtMs = 0;

  constructor(private readonly _button: MUICheckBox) {
    const { width, height } = _button;
    this._cooldown.scale = height / this._cooldown.height;
    this._cooldown.setPosition(width / 2, height / 2);
    _button.addChild(this._cooldown, 1);
    _button.OnClick(() => this._MountOrDismount());
    this.ShowOrHideRideButton();
    RefreshWhileVisible(_button, () => this.ShowOrHideRideButton());
  }

  private get _isRiding(): boolean {
    return (Mgr.mainPlayer?.nHorseModelId ?? 0) > 0;
  }

  ShowOrHideRideButton(): void {
    const [main, sub] = [BtnGroupUtil.M_ROLE, BtnGroupUtil.ROLE_RIDE];
    this._button.visible = !Q_newfunc.Get(BtnGroupUtil.toKey(main, sub)) || BtnGroupUtil.IsFunctionOpen(main, sub);
    const isWaiting = Mgr.msgMgr.requests.GetUnanswered(ReqReslineIllusionToGameMessage).length > 0;
    if (ToolBase.GetTimer() > this._requestedAtMs + showRequestedStateMs && !isWaiting)
      this._button.SetButtonState(this._isRiding ? STATE_CHECK : STATE_UNCHECK);
  }

  private _MountOrDismount(): void {
    if (this._cooldown.isCd) return;
    this._requestedAtMs = ToolBase.GetTimer();
    if (this._isRiding) Mgr.resline.UnEquipResline();
    else Mgr.resline.EquipResline();
    this._cooldown.CdStart(this._requestedAtMs + cooldownMs);
  }
}
