import { AttributeData } from '#game/data/attributeData';
import { Mgr } from '#game/main/mgr';
import { MoneyTips } from '#game/ui/tips';
import { ShopUtil } from '#game/utils/shopUtil';
import type { Node } from '#platform/node';

const apart = 8;

/** What a kind of money is called, and all of it: until the next touch, wherever that is. */
export class MoneyTipsExt extends MoneyTips {
  override isClosePanel = true;
  override Init(): void {
    super.Init();
    this.SetSoundName(null);
    this.SetTouchEnabled(false);
    this.onTouch({
      swallow: false,
      began: () => {
        if (this.isVisibleInScene) Mgr.uiMgr.HidePanel(this);
        return false;
      },
    });
  }

  /** Under the purse that was touched. */
  SetMoney(type: number, purse: Node): void {
    Mgr.uiMgr.CloseWithPage(this);
    const amount = Mgr.player.mainPlayer.attributeData.GetAttribute(type, AttributeData.Money);
    this.labCue.SetString(`${ShopUtil.GetMoneyNameByType(type)}：${amount}`);
    const corner = purse.toWorld(purse.width, 0);
    const { x, y } = this.parent!.toLocal(corner.x, corner.y);
    this.MoveTo(this.ClampToLayer({ x: x - this.width, y: y - this.height - apart }));
  }
}
