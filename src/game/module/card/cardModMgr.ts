import { Mgr } from '#game/main/mgr';
import { ReqCardToServerMessage } from './cardMessages';

/** Gift codes that players type in. */
export class CardModMgr {
  SendReqCardToServerMessage(card: string): void {
    Mgr.msgMgr.Send(new ReqCardToServerMessage({ card }));
  }
}
