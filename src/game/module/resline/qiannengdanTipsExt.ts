import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { Mgr } from '#game/main/mgr';
import { QiannengdanTips } from '#game/ui/growth';
import { ItemTexts } from '#game/utils/itemTexts';
import { PillTips } from './pillTips';

/** Tips of the potential pill (潜能丹), which adds to the attributes of a growth line. */
export class QiannengdanTipsExt extends QiannengdanTips {
  override modelPanelType: number = MUIPanelModelType.ALPHABLACK;
  override isClosePanel = true;
  private _pillTips!: PillTips;

  override Init(): void {
    super.Init();
    this._pillTips = new PillTips(this, 0);
  }

  SetData(type: number): void {
    this._pillTips.Show(type);
    const line = Mgr.resline.GetMgrByType(type);
    const types = line.attributes;
    for (const [i, [name, value]] of [
      [this.labGongji, this.labGongji1],
      [this.labFangyu, this.labFangyu1],
      [this.labHp, this.labHp1],
    ].entries()) {
      name.visible = value.visible = i < types.length;
      if (!name.visible) continue;
      const gained = line.GetQnDanAttribute(0, 0, 0, this._pillTips.pillId, this._pillTips.usedCount, types[i]);
      name.SetText(ItemTexts.GetStrByAttrType(types[i]));
      value.SetText(`+${ItemTexts.GetValueByAttrType(types[i], gained)}`);
    }
  }
}
