import { Mgr } from '#game/main/mgr';
import { assign } from '#platform/assign';
import {
  CustomTaginfo,
  ReqClientCustomTagSetMessage,
  type ResClientCustomTagMessage,
  type ResClientMessageMessage,
  type ResServerinfoToClientMessage,
} from './clientMessages';

/** Small settings that the server keeps for the player as tags, and facts about the server. */
export class ClientModMgr {
  /** Null until the server has sent it. */
  serverInfo: ResServerinfoToClientMessage | null = null;

  RecvResClientMessageMessage(_message: ResClientMessageMessage): void {}

  RecvResClientCustomTagMessage({ CustomTaginfos }: ResClientCustomTagMessage): void {
    for (const { key, value } of CustomTaginfos) {
      // The server sends an empty list as null.
      const ids = (value ?? '').split(',').filter(Boolean);
      Mgr.monster.RestoreFollowed(key, ids);
    }
  }

  RecvResServerinfoToClientMessage(message: ResServerinfoToClientMessage): void {
    this.serverInfo = message;
    // The button of the opening counts down to its end.
    Mgr.dailyactivity.UpdatePromotionButtons();
  }

  /** Saves a value under the key and replaces the old one. */
  SendCustomMsg(key: string, value: string | number): void {
    this.SendReqClientCustomTagSetMessage(assign(new CustomTaginfo(), { key, value: String(value) }));
  }

  SendReqClientCustomTagSetMessage(customTaginfo: CustomTaginfo): void {
    Mgr.msgMgr.Send(assign(new ReqClientCustomTagSetMessage(), { customTaginfo }));
  }
}
