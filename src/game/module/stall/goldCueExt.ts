import { MUIPanelModelType, PanelLayer } from '#engine/ui/base/panelEnums';
import { Mgr } from '#game/main/mgr';
import { GoldCue } from '#game/ui/stall';
import { OpenFuncUtil } from '#game/ways/openFuncUtil';

/** The purse is too light for what one wants. */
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
