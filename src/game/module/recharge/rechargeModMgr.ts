import type { MUILabel } from '#engine/ui/base/label';
import { Mgr } from '#game/main/mgr';
import type { ResCreditToClientMessage } from './rechargeMessages';

/**
 * Sends purchases for real money by their product number. What they bring arrives with the messages of other features.
 */
export class RechargeModMgr {
  /** What the player can still buy on a server that takes no real money. Infinite where real money is paid. */
  creditInGold = Number.POSITIVE_INFINITY;

  RecvResCreditToClientMessage({ left }: ResCreditToClientMessage): void {
    this.creditInGold = left;
    Mgr.uiMgr.GetPanelByType('RechargePanelExt')?.UpdateSoon();
  }

  /** Fills in the remaining credit. Hidden where real money is paid. */
  ShowCredit(label: MUILabel): void {
    label.visible = Number.isFinite(this.creditInGold);
    label.FormatHtmlText(this.creditInGold);
  }

  Recharge(productNumber: number | string): void {
    Mgr.player.SendReqAppRecharegeOrderMessage(Number(productNumber));
  }
}
