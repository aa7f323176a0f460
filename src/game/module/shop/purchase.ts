import type { MUIButton } from '#engine/ui/base/button';
import type { MUILabel } from '#engine/ui/base/label';
import type { MUIPanel } from '#engine/ui/base/panel';
import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { CountField } from '#game/utils/countField';
import { MainButtonLight } from '#game/utils/mainButtonLight';

/** The controls that a purchase dialog has. */
interface PurchaseView extends MUIPanel {
  labBuyNums: MUILabel;
  btnJian: MUIButton;
  btnJia: MUIButton;
  btnMax?: MUIButton;
  btnBuy: MUIButton;
  btnClose: MUIButton;
}

/**
 * Returns a purchase dialog based on a layout: the player chooses a number, sees the price, and buys. `tooManyNotice`
 * is the notice when more isn't possible.
 */
export const PurchaseDialog = <View extends new (...args: any[]) => PurchaseView>(View: View, tooManyNotice: string) =>
  class extends View {
    override modelPanelType: number = MUIPanelModelType.ALPHABLACK;
    countField!: CountField;

    override Init(): void {
      super.Init();
      this.countField = new CountField(
        this.labBuyNums,
        { lessButton: this.btnJian, moreButton: this.btnJia, maxButton: this.btnMax },
        {
          GetMaxCount: () => this.maxNum,
          OnChange: () => this.RefreshPrice(),
          notices: { atMinimum: '购买数量必须大于0', atMaximum: tooManyNotice },
        },
      );
      this.btnBuy.OnClick(() => this.BuyChosen());
    }

    override OnShow(): void {
      super.OnShow();
      this.countField.Set(1);
      MainButtonLight.ShowLight(this.btnBuy);
    }

    override OnHide(): void {
      super.OnHide();
      MainButtonLight.HideLight(this.btnBuy);
    }

    get maxNum(): number {
      return 1;
    }

    RefreshPrice(): void {}

    BuyChosen(): void {}
  };
