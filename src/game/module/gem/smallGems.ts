import type { MUIGrid } from '#engine/ui/base/grid';
import { UIPicture } from '#engine/ui/base/uiPicture';
import { UIRes } from '#engine/ui/base/uiRes';
import { Mgr } from '#game/main/mgr';
import { forgeSlots } from '#game/module/refining/forgePages';
import type { XiangqianMain } from '#game/ui/duanzao';

const size = 30;
const count = 3;
const inColumn = 5;

/** Beside each worn piece, what sits in it. */
export class SmallGems {
  private readonly _gems: readonly (readonly UIPicture[])[];

  constructor(view: XiangqianMain) {
    UIRes.LoadIconRes('itemicon', { Callback() {}, ErrCallback() {} });
    this._gems = forgeSlots.map((_, i) => {
      const cell = view[`gridEquip${i + 1}` as 'gridEquip1'];
      return Array.from({ length: count }, (_, row) => this._Make(cell, row, i < inColumn));
    });
  }

  /** Toward the fire. */
  private _Make(cell: MUIGrid, row: number, isLeft: boolean): UIPicture {
    const picture = new UIPicture();
    picture.setContentSize(size, size);
    picture.setPosition(isLeft ? cell.width + 4 : -size - 4, cell.height - (row + 1) * size);
    cell.addChild(picture);
    return picture;
  }

  Show(itemType: number): void {
    for (const [i, place] of forgeSlots.entries()) {
      const gems = Mgr.gem.GetInlayStonesExt(itemType, place);
      for (const [row, picture] of this._gems[i].entries()) {
        const icon = gems[row]?.stoneC.q_tiny_icon;
        picture.visible = !!icon;
        if (icon) picture.SetUrl(`itemicon/${icon}.png`);
      }
    }
  }
}
