import type { Long } from '#engine/net/long';
import { Mgr } from '#game/main/mgr';
import type { PHBMainExt } from './phbMainExt';
import { ReqToplistToGameMessage, ReqTopSearchToGameMessage, type ResToplistToClientMessage } from './topMessages';

export class TopModMgr {
  PHBpanle: PHBMainExt | null = null;
  /** Whose row was touched last. */
  chooseId: Long | null = null;
  /** He has closed the window, and asked for nothing since. */
  isDismissed = false;
  /** Whoever turns the tabs faster than he is answered wants the last of them. */
  private _asked = 0;

  SendReqToplistToGameMessage(totaltype: number, toptype: number, start: number, length: number, type: number): void {
    this.isDismissed = false;
    this._asked = toptype;
    Mgr.msgMgr.Send(new ReqToplistToGameMessage({ totaltype, toptype, start, length, type }));
  }

  SendReqTopSearchToGameMessage(toptype: number, name: string): void {
    Mgr.msgMgr.Send(new ReqTopSearchToGameMessage({ toptype, name, totaltype: 0 }));
  }

  /** The window opens with the first answer, unless he has turned to something else by then. */
  RecvResToplistToClientMessage(message: ResToplistToClientMessage): void {
    if (this.isDismissed || message.meTopInfo.toptype !== this._asked) return;
    if (Mgr.msgMgr.requests.mayOpenWindow) Mgr.uiMgr.ShowPanelByType('PHBPanelExt');
    if (Mgr.uiMgr.IsPanelShowByName('PHBPanelExt')) this.PHBpanle!.Update(message);
  }
}
