import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { ScrollView } from '#engine/ui/base/scrollView';
import type { Item } from '#game/data/item';
import { Mgr } from '#game/main/mgr';
import { BuBuGaoShengFrame1 } from '#game/ui/dailyactivity/panel';
import { BuBuGaoShengList } from '#game/ui/dailyactivity/panellist';
import { ShowItems, ShowRows } from '#game/utils/parts';

/** A row with the rewards of one floor of the dice road. */
export class BuBuGaoShengListExt extends BuBuGaoShengList {
  SetData([layer, items]: [layer: number, items: Item[]]): void {
    this.labCeng.FormatHtmlText(`第${layer}层`);
    ShowItems(this.grid1, items, 6, this.width - this.grid1.x);
  }
}

/** Lists the rewards that the player gets for reaching the floors of the dice road. */
export class BuBuGaoShengFrame1Ext extends BuBuGaoShengFrame1 {
  override modelPanelType: number = MUIPanelModelType.ALPHABLACK;
  private _list!: ScrollView;

  override Init(): void {
    super.Init();
    this.labKuaisugoumai.FormatHtmlText('获取方式');
    this.lab1.FormatHtmlText('到达指定层数自动领取奖励');
    this._list = new ScrollView(this.imgContent.width, this.imgContent.height);
    this.imgContent.addChild(this._list);
  }

  override OnShow(): void {
    super.OnShow();
    ShowRows(this._list, BuBuGaoShengListExt, Mgr.step.GetLayerAward(), (row, award) => row.SetData(award));
  }
}
