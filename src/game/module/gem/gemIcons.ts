import type { MUIGrid } from '#engine/ui/base/grid';
import { UIPicture } from '#engine/ui/base/uiPicture';
import { UIRes } from '#engine/ui/base/uiRes';
import { Mgr } from '#game/main/mgr';
import { forgeSlots } from '#game/module/refining/forgePages';
import type { XiangqianMain } from '#game/ui/duanzao';

const iconSizePx = 30;
const iconsPerPiece = 3;
const cellsAtLeft = 5;

/** Small icons beside each worn piece, which show its gems. */
export class GemIcons {
  private readonly _icons: readonly (readonly UIPicture[])[];

  constructor(view: XiangqianMain) {
    UIRes.LoadIconRes('itemicon', { Callback() {}, ErrCallback() {}, waitsForServer: true });
    this._icons = forgeSlots.map((_, i) => {
      const cell = view[`gridEquip${i + 1}` as 'gridEquip1'];
      return Array.from({ length: iconsPerPiece }, (_, row) => this._CreateIcon(cell, row, i < cellsAtLeft));
    });
  }

  /** Places the icon on the side that faces the middle of the window. */
  private _CreateIcon(cell: MUIGrid, row: number, isLeft: boolean): UIPicture {
    const picture = new UIPicture();
    picture.setContentSize(iconSizePx, iconSizePx);
    picture.setPosition(isLeft ? cell.width + 4 : -iconSizePx - 4, cell.height - (row + 1) * iconSizePx);
    cell.addChild(picture);
    return picture;
  }

  Show(itemType: number): void {
    for (const [i, slot] of forgeSlots.entries()) {
      const gems = Mgr.gem.GetInlayStonesExt(itemType, slot);
      for (const [row, picture] of this._icons[i].entries()) {
        const icon = gems[row]?.stoneC.q_tiny_icon;
        picture.visible = !!icon;
        if (icon) picture.SetUrl(`itemicon/${icon}.png`);
      }
    }
  }
}
