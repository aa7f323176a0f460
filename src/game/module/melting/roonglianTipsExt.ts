import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { RoonglianTips } from '#game/ui/smelt';

/** What melting is good for. */
export class RoonglianTipsExt extends RoonglianTips {
  override modelPanelType: number = MUIPanelModelType.ALPHABLACK;
  override isClosePanel = true;
}
