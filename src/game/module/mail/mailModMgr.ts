import { HashMap } from '#engine/common/hashMap';
import type { Long } from '#engine/net/long';
import { Mgr } from '#game/main/mgr';
import { Mark } from '#game/utils/mark';
import {
  type MailBriefInfo,
  ReqGetMailAttachmentMessage,
  ReqRDelMailMessage,
  ReqReceiveMailMessage,
  type ResAllMailsMessage,
  type ResGetMailAttachmentSueccessMessage,
  type ResMailDetailInfoMessage,
  type ResRecevieNewMailMessage,
} from './mailMessages';

/** Which feature has sent a letter. */
export const EnumMailType = {
  SYSTEM: 0,
  CROSS: 3,
  TASK: 4,
  /** Claimed as it arrives, and gone once that is confirmed. */
  CROSS_TEAM_ZONE: 5,
  CROSS_SHOW: 7,
  STALL: 16,
  REDPACKET: 19,
  ACT_FANLI: 28,
  RES_RETURN: 44,
  JIEBIAO: 45,
  SERVER_PUBLIC: 100,
} as const;

/** A letter of the list, with what the player has done to it. */
export type Mail = MailBriefInfo & { isReaded?: boolean; isChecked?: boolean };

export const IsUnclaimed = ({ isReceive, items }: Mail): boolean => !isReceive && items.length > 0;

export class MailModMgr {
  /** By id, in the order in which they came. */
  mailList = new HashMap<Mail>();
  /** Letters with something in them that hasn't been taken. */
  readonly newMails = new Mark(() => this.mailList.Values().filter(IsUnclaimed).length);

  /** Another role has letters of its own. */
  Reset(): void {
    this.mailList = new HashMap();
    this.UpdateNewMailNotice();
  }

  UpdateNewMailNotice(): void {
    this.newMails.Changed();
    this._page?.UpdateSoon();
  }

  private get _page() {
    return Mgr.uiMgr.GetPanelByType('YoujianPanelExt')?.youjianPanel;
  }

  RecvResAllMailsMessage({ mailBriefInfos }: ResAllMailsMessage): void {
    const known = this.mailList;
    this.mailList = new HashMap();
    // The one that he reads, and those that he has read, stay what they are.
    for (const mail of mailBriefInfos) {
      const key = mail.mailInfoId.toString();
      this.mailList.Put(key, Object.assign(known.Get(key) ?? mail, mail));
    }
    this.UpdateNewMailNotice();
  }

  RecvResRecevieNewMailMessage({ mailInstance: mail }: ResRecevieNewMailMessage): void {
    const key = mail.mailInfoId.toString();
    const known = this.mailList.Get(key);
    this.mailList.Put(key, Object.assign(known ?? mail, mail, { isReaded: false }));
    this.UpdateNewMailNotice();
    // More has come into the one that he reads.
    if (known && known === this._page?.selectedItem) this.SendReqGetMailAttachmentMessage(mail.mailInfoId);
    if (mail.type === EnumMailType.CROSS_TEAM_ZONE && !mail.isReceive)
      this.SendReqReceiveMailMessage([mail.mailInfoId]);
  }

  RecvResMailDetailInfoMessage({ mailDetailInfo }: ResMailDetailInfoMessage): void {
    const page = this._page;
    if (page?.isVisibleInScene) page.SetData(mailDetailInfo);
  }

  RecvResGetMailAttachmentSueccessMessage({ mailId }: ResGetMailAttachmentSueccessMessage): void {
    const mail = this.mailList.Get(mailId.toString());
    if (mail) mail.isReceive = 1;
    if (mail?.type === EnumMailType.CROSS_TEAM_ZONE) this.mailList.Remove(mailId.toString());
    this.UpdateNewMailNotice();
    this._page?.ReceivedUpdateInfo(mailId);
  }

  /** Its whole text is told; what it holds stays in it. */
  SendReqGetMailAttachmentMessage(mailId: Long): void {
    Mgr.msgMgr.Send(new ReqGetMailAttachmentMessage({ mailId }));
  }

  SendReqReceiveMailMessage(mailIds: Long[]): void {
    Mgr.msgMgr.Send(new ReqReceiveMailMessage({ mailIds }));
  }

  SendReqRDelMailMessage(mailIds: Long[]): void {
    Mgr.msgMgr.Send(new ReqRDelMailMessage({ mailIds }));
  }
}
