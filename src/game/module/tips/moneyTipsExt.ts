import { AttributeData } from '#game/data/attributeData';
import { Mgr } from '#game/main/mgr';
import { MoneyTips } from '#game/ui/tips';
import { ShopUtil } from '#game/utils/shopUtil';
import type { Node } from '#platform/node';

const gapPx = 8;

/** Tips of a currency: its name and the full amount. The next touch anywhere closes them. */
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

  /** Shows the tips below the currency bar that was touched. */
  SetMoney(type: number, currencyBar: Node): void {
    Mgr.uiMgr.CloseWithPage(this);
    const amount = Mgr.player.mainPlayer.attributeData.GetAttribute(type, AttributeData.Money);
    this.labCue.SetString(`${ShopUtil.GetMoneyNameByType(type)}:${amount}`);
    const corner = currencyBar.toWorld(currencyBar.width, 0);
    const { x, y } = this.parent!.toLocal(corner.x, corner.y);
    this.MoveTo(this.ClampToLayer({ x: x - this.width, y: y - this.height - gapPx }));
  }
}
