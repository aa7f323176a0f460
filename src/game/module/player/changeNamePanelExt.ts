import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { knownItems } from '#game/data/knownItems';
import { EnumEventType } from '#game/main/gameEvent';
import { Mgr } from '#game/main/mgr';
import { ChangeNamePanel } from '#game/ui/player';
import { GridUtil } from '#game/utils/gridUtil';
import { ItemUtil } from '#game/utils/itemUtil';

const [availableColor, missingColor] = [0x2f7d4a, 0xc8402f];

/** The window that changes the role's name and uses up a rename card. The server checks the name. */
export class ChangeNamePanelExt extends ChangeNamePanel {
  override modelPanelType: number = MUIPanelModelType.BLUR;
  _itemsNum = 0;

  override Init(): void {
    super.Init();
    this.UpdateOn(EnumEventType.GAME_GOODS_CHANGED);
    this.editName.setPlaceHolder('请输入新名称');
    GridUtil.ShowItem(this.grid1, ItemUtil.ItemIdToItem(knownItems.renameCard), { showsCount: false });
    this.btn1.OnClick(() => this._ChangeName());
  }

  override OnShow(): void {
    super.OnShow();
    this.editName.SetText('');
    this.Update();
  }

  override Update(): void {
    this._itemsNum = Mgr.backpack.GetItemNumber(knownItems.renameCard);
    this.labNumber.SetString(this._itemsNum);
    this.labNumber.SetColor(this._itemsNum ? availableColor : missingColor);
  }

  private _ChangeName(): void {
    if (this._itemsNum) Mgr.player.SendReqPlayerChangeNameMessage(this.editName.GetText().trim());
    else Mgr.tips.ShowNotice('改名卡不足');
  }
}
