import { Mgr } from '#game/main/mgr';
import { log } from '#platform/log';
import { GameConfig } from '../../../gameConfig';
import { ReqGmCommandMessage, type ResGmLevelMessage } from './gmMessages';

const debugPanelCommand = '&debugpanel';
/** From then on the chat shows the system's notices to the player. */
const roleNoticesCommand = '&exp';

/** GM commands. They are typed into the chat and begin with "&". */
export class GmModMgr {
  RecvResGmLevelMessage({ level }: ResGmLevelMessage): void {
    Mgr.player.mainPlayer.isGM = level > 0;
    if (GameConfig.current) GameConfig.current.IS_GM = level > 0;
  }

  SendReqGmCommandMessage(command: string): void {
    log(`发送GM命令---------------------------- ${command}`);
    Mgr.msgMgr.Send(new ReqGmCommandMessage({ command }));
  }

  /** Runs a chat text that is a command. Returns false if it is an ordinary text. */
  TryCommand(text: string): boolean {
    if (!text.startsWith('&')) return false;
    const command = text.trim().toLowerCase();
    if (command === debugPanelCommand) Mgr.uiMgr.ShowHidePanelByType('DebugPanelExt');
    else if (command === roleNoticesCommand) Mgr.chat.isShowRole = true;
    else this.SendReqGmCommandMessage(text);
    return true;
  }
}
