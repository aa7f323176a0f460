import type { MUILabel } from '#engine/ui/base/label';
import { Mgr } from '#game/main/mgr';
import type { ResCreditToClientMessage } from './rechargeMessages';

/** Whatever is sold for money is asked for here, by its number; what it brings comes with the features' own messages. */
export class RechargeModMgr {
  /** Where money is taken nobody counts. */
  credit = Number.POSITIVE_INFINITY;

  Reset(): void {
    this.credit = Number.POSITIVE_INFINITY;
  }

  RecvResCreditToClientMessage({ left }: ResCreditToClientMessage): void {
    this.credit = left;
    Mgr.uiMgr.GetPanelByType('RechargePanelExt')?.UpdateSoon();
  }

  /** Its words speak of what is left; where money is taken there is nothing to say. */
  ShowCredit(label: MUILabel): void {
    label.visible = Number.isFinite(this.credit);
    label.FormatHtmlText(this.credit);
  }

  Recharge(product: number | string): void {
    Mgr.player.SendReqAppRecharegeOrderMessage(Number(product));
  }
}
