import { Mgr } from '#game/main/mgr';
import { log } from '#platform/log';
import { GameConfig } from '../../../gameConfig';
import { ReqGmCommandMessage, type ResGmLevelMessage } from './gmMessages';

const debugPanel = '&debugpanel';
/** What the role itself is told stands in the chat from now on. */
const roleNotices = '&exp';

/** For those who look after a world: their commands begin with "&". */
export class GmModMgr {
  RecvResGmLevelMessage({ level }: ResGmLevelMessage): void {
    Mgr.player.mainPlayer.isGM = level > 0;
    if (GameConfig.current) GameConfig.current.IS_GM = level > 0;
  }

  SendReqGmCommandMessage(command: string): void {
    log(`发送GM命令---------------------------- ${command}`);
    Mgr.msgMgr.Send(new ReqGmCommandMessage({ command }));
  }

  /** Whether what was typed as a word to others was meant for the game. */
  Heed(text: string): boolean {
    if (!text.startsWith('&')) return false;
    const command = text.trim().toLowerCase();
    if (command === debugPanel) Mgr.uiMgr.ShowHidePanelByType('DebugPanelExt');
    else if (command === roleNotices) Mgr.chat.isShowRole = true;
    else this.SendReqGmCommandMessage(text);
    return true;
  }
}
