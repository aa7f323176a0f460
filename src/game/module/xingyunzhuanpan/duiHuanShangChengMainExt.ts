import { EnumMoney } from '#game/data/attributeIds';
import type { ActivityVo } from '#game/module/dailyactivity/activityVo';
import { DuiHuanShangChengMain } from '#game/ui/xingyunzhuanpan';
import { Made } from '#game/utils/parts';
import { ShopUtil } from '#game/utils/shopUtil';
import { DuiHuanShangChengFrameExt } from './duiHuanShangChengFrameExt';

const inRow = 4;
const [left, gap, sunk] = [80, 100, 20];

/** Two shelves of four goods each. */
export class DuiHuanShangChengMainExt extends DuiHuanShangChengMain {
  private readonly _goods: DuiHuanShangChengFrameExt[] = [];

  SetData(offers: readonly ActivityVo[]): void {
    this.labShuZi.FormatHtmlText(ShopUtil.GetMoneyByType(EnumMoney.LUCKY_GOLD));
    for (const [i, offer] of offers.entries()) {
      this._goods[i] ??= this._Place(i);
      this._goods[i].SetData(offer);
    }
  }

  private _Place(i: number): DuiHuanShangChengFrameExt {
    const { x, y } = i < inRow ? this.imgHengTiao1 : this.imgHengTiao2;
    const good = Made(DuiHuanShangChengFrameExt);
    this.img1.addChild(good);
    good.setPosition(x + left + (gap + good.width) * (i % inRow), y - sunk);
    return good;
  }
}
