import { Mgr } from '#game/main/mgr';

/** Whatever is sold for money is asked for here, by its number; what it brings comes with the features' own messages. */
export class RechargeModMgr {
  Recharge(product: number | string): void {
    Mgr.player.SendReqAppRecharegeOrderMessage(Number(product));
  }
}
