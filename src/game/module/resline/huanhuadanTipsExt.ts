import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { HuanhuadanTips } from '#game/ui/growth';
import { PillTips } from './pillTips';

/** The transformation pill: each raises everything that the layer gives. */
export class HuanhuadanTipsExt extends HuanhuadanTips {
  override modelPanelType: number = MUIPanelModelType.ALPHABLACK;
  override isClosePanel = true;
  private _pill!: PillTips;

  override Init(): void {
    super.Init();
    this._pill = new PillTips(this, 1);
  }

  SetData(type: number): void {
    this._pill.Show(type);
  }
}
