import { EnumMoney } from '#game/data/attributeIds';
import type { ActivityVo } from '#game/module/dailyactivity/activityVo';
import { DuiHuanShangChengMain } from '#game/ui/xingyunzhuanpan';
import { CreatePart } from '#game/utils/parts';
import { ShopUtil } from '#game/utils/shopUtil';
import { DuiHuanShangChengFrameExt } from './duiHuanShangChengFrameExt';

const rewardsPerRow = 4;
const firstCellLeftPx = 80;
const gapPx = 100;
const shelfOffsetPx = 20;

/** The exchange shop of the wheel: two rows of four rewards. Further ones are to the right of the lower row. */
export class DuiHuanShangChengMainExt extends DuiHuanShangChengMain {
  private readonly _cells: DuiHuanShangChengFrameExt[] = [];

  SetData(offers: readonly ActivityVo[]): void {
    this.labShuZi.FormatHtmlText(ShopUtil.GetMoneyByType(EnumMoney.LUCKY_GOLD));
    for (const [i, offer] of offers.entries()) {
      this._cells[i] ??= this._AddCell(i);
      this._cells[i].SetData(offer);
    }
  }

  private _AddCell(index: number): DuiHuanShangChengFrameExt {
    const isUpperRow = index < rewardsPerRow;
    const { x, y } = isUpperRow ? this.imgHengTiao1 : this.imgHengTiao2;
    const column = isUpperRow ? index : index - rewardsPerRow;
    const cell = CreatePart(DuiHuanShangChengFrameExt);
    this.img1.addChild(cell);
    cell.setPosition(x + firstCellLeftPx + (gapPx + cell.width) * column, y - shelfOffsetPx);
    return cell;
  }
}
