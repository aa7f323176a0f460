import { Mgr } from '#game/main/mgr';
import { ReqCardToServerMessage } from './cardMessages';

/** Codes that one has heard somewhere. */
export class CardModMgr {
  SendReqCardToServerMessage(card: string): void {
    Mgr.msgMgr.Send(new ReqCardToServerMessage({ card }));
  }
}
