import type { Long } from '#engine/net/long';
import { Mgr } from '#game/main/mgr';
import type { PHBMainExt } from './phbMainExt';
import { ReqToplistToGameMessage, ReqTopSearchToGameMessage, type ResToplistToClientMessage } from './topMessages';

/** Rankings (排行榜): requests them, and passes the answers to the window. */
export class TopModMgr {
  PHBpanle: PHBMainExt | null = null;
  /** The player in the row that was tapped last. */
  chooseId: Long | null = null;

  SendReqToplistToGameMessage(totaltype: number, toptype: number, start: number, length: number, type: number): void {
    Mgr.msgMgr.Send(new ReqToplistToGameMessage({ totaltype, toptype, start, length, type }));
  }

  SendReqTopSearchToGameMessage(toptype: number, name: string): void {
    Mgr.msgMgr.Send(new ReqTopSearchToGameMessage({ toptype, name, totaltype: 0 }));
  }

  /** The window opens with the first answer, unless the player has turned to something else by then. */
  RecvResToplistToClientMessage(message: ResToplistToClientMessage): void {
    const { requests } = Mgr.msgMgr;
    const answered = requests.GetAnswered(ReqToplistToGameMessage);
    // The player has turned to another kind since. The answer doesn't say whether it is cross-server.
    if (requests.IsOutdated(ReqToplistToGameMessage, ({ toptype }) => toptype !== answered?.toptype)) return;
    if (requests.mayOpenWindow) Mgr.uiMgr.ShowPanelByType('PHBPanelExt');
    if (Mgr.uiMgr.IsPanelShowByName('PHBPanelExt')) this.PHBpanle!.Update(message);
  }
}
