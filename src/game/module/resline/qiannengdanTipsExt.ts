import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { EnumAttribute } from '#game/data/attributeIds';
import { Mgr } from '#game/main/mgr';
import { QiannengdanTips } from '#game/ui/growth';
import { PillTips } from './pillTips';

/** The potential pill: each adds to what the line gives. */
export class QiannengdanTipsExt extends QiannengdanTips {
  override modelPanelType: number = MUIPanelModelType.ALPHABLACK;
  override isClosePanel = true;
  private _pill!: PillTips;

  override Init(): void {
    super.Init();
    this._pill = new PillTips(this, 0);
  }

  SetData(type: number): void {
    this._pill.Show(type);
    const line = Mgr.resline.GetMgrByType(type);
    for (const [label, attribute] of [
      [this.labGongji1, EnumAttribute.ATTACK],
      [this.labFangyu1, EnumAttribute.DEFEND],
      [this.labHp1, EnumAttribute.MAX_BASEHP],
    ] as const)
      label.SetText(`+${line.GetQnDanAttribute(0, 0, 0, this._pill.pill, this._pill.used, attribute)}`);
  }
}
