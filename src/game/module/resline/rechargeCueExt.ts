import { JXLAYOUT_C } from '#engine/ui/base/layoutComponent';
import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { RechargeCue } from '#game/ui/growth';
import { OpenFuncUtil } from '#game/ways/openFuncUtil';

/** Cue that offers to recharge, because the gold doesn't suffice for the missing materials. */
export class RechargeCueExt extends RechargeCue {
  override modelPanelType: number = MUIPanelModelType.ALPHABLACK;
  constructor() {
    super();
    this.layoutCom.layoutType = JXLAYOUT_C;
  }

  override Init(): void {
    super.Init();
    this.btnGo.OnClick(() => OpenFuncUtil.OpenRecharge());
  }

  SetData({ price, name }: { price: number; name: string }, count: number): void {
    this.labCue.FormatHtmlText(price * count);
    this.labCue1.FormatHtmlText(count, name);
  }
}
