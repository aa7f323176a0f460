import { MUIPanelModelType, PanelLayer } from '#engine/ui/base/panelEnums';
import { Mgr } from '#game/main/mgr';
import { GoldCue } from '#game/ui/stall';
import { OpenFuncUtil } from '#game/ways/openFuncUtil';

/** Dialog that offers to recharge, because the gold doesn't suffice. */
export class GoldCueExt extends GoldCue {
  override showLayerType: number = PanelLayer.TOP;
  override modelPanelType: number = MUIPanelModelType.ALPHABLACK;
  override isClosePanel = true;

  override Init(): void {
    super.Init();
    this.btnChongzhi.OnClick(() => {
      Mgr.uiMgr.HidePanel(this);
      OpenFuncUtil.OpenRecharge();
    });
  }
}
