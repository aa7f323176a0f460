import { Mgr } from '#game/main/mgr';
import {
  CustomTaginfo,
  ReqClientCustomTagSetMessage,
  type ResClientCustomTagMessage,
  type ResClientMessageMessage,
  type ResServerinfoToClientMessage,
} from './clientMessages';
import { EnumCustomMsgKey } from './enumCustomMsgKey';

/** The player's own small settings, kept by the server as tags, and what the server says of itself. */
export class ClientModMgr {
  /** Null until the server has told of itself. */
  serverInfo: ResServerinfoToClientMessage | null = null;
  /** Who sells the first recharge comes once in a life. */
  hasMetMerchant = false;

  Reset(): void {
    this.hasMetMerchant = false;
  }

  /** It may have been said while the line was cut. */
  Entered(): void {
    if (this.hasMetMerchant) this.MeetMerchant();
  }

  MeetMerchant(): void {
    this.hasMetMerchant = true;
    this.SendCustomMsg(EnumCustomMsgKey.MERCHANT, 1);
  }

  RecvResClientMessageMessage(_message: ResClientMessageMessage): void {}

  RecvResClientCustomTagMessage({ CustomTaginfos }: ResClientCustomTagMessage): void {
    for (const { key, value } of CustomTaginfos) {
      // An emptied list comes back as an absent text.
      const ids = (value ?? '').split(',').filter(Boolean);
      if (key === EnumCustomMsgKey.MERCHANT) this.hasMetMerchant = true;
      else Mgr.monster.RestoreFollowed(key, ids);
    }
  }

  RecvResServerinfoToClientMessage(message: ResServerinfoToClientMessage): void {
    this.serverInfo = message;
  }

  /** The value replaces whatever was kept under the key. */
  SendCustomMsg(key: string, value: string | number): void {
    this.SendReqClientCustomTagSetMessage(Object.assign(new CustomTaginfo(), { key, value: String(value) }));
  }

  SendReqClientCustomTagSetMessage(customTaginfo: CustomTaginfo): void {
    Mgr.msgMgr.Send(Object.assign(new ReqClientCustomTagSetMessage(), { customTaginfo }));
  }
}
