import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { RoonglianTips } from '#game/ui/smelt';

/** Explains what melting is good for. */
export class RoonglianTipsExt extends RoonglianTips {
  override modelPanelType: number = MUIPanelModelType.ALPHABLACK;
  override isClosePanel = true;
}
