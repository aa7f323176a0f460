import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { HuanhuadanTips } from '#game/ui/growth';
import { PillTips } from './pillTips';

/** Tips of the transformation pill (幻化丹), which raises all attributes of a growth line's rank. */
export class HuanhuadanTipsExt extends HuanhuadanTips {
  override modelPanelType: number = MUIPanelModelType.ALPHABLACK;
  override isClosePanel = true;
  private _pillTips!: PillTips;

  override Init(): void {
    super.Init();
    this._pillTips = new PillTips(this, 1);
  }

  SetData(type: number): void {
    this._pillTips.Show(type);
  }
}
