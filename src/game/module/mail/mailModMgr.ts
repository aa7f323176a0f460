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

/** The feature that has sent a mail. */
export const EnumMailType = {
  SYSTEM: 0,
  CROSS: 3,
  TASK: 4,
  /** Claimed automatically when it arrives, and removed when the server has confirmed that. */
  CROSS_TEAM_ZONE: 5,
  CROSS_SHOW: 7,
  STALL: 16,
  REDPACKET: 19,
  ACT_FANLI: 28,
  RES_RETURN: 44,
  JIEBIAO: 45,
  SERVER_PUBLIC: 100,
} as const;

/** A mail of the list. The client notes whether it has been read and ticked. */
export type Mail = MailBriefInfo & { isReaded?: boolean; isChecked?: boolean };

export const IsRead = ({ isReaded, isReceive }: Mail): boolean => Boolean(isReaded || isReceive);
export const IsUnclaimed = ({ isReceive, items }: Mail): boolean => !isReceive && items.length > 0;

export class MailModMgr {
  /** The player's mails by their ids, in order of arrival. */
  mailList = new HashMap<Mail>();
  /** The mails of the lost connection. The next list replaces them; further lists hold the rest of a full mailbox. */
  private _previousMails: HashMap<Mail> | null = null;
  /** Number of mails with unclaimed attachments. */
  readonly newMails = new Mark(() => this.mailList.Values().filter(IsUnclaimed).length);

  /** Another role has mails of its own. */
  Reset(): void {
    this.mailList = new HashMap();
    this._previousMails = null;
    this.UpdateNewMailNotice();
  }

  OnLineLost(): void {
    this._previousMails = this.mailList;
  }

  UpdateNewMailNotice(): void {
    this.newMails.Changed();
    this._page?.UpdateSoon();
  }

  private get _page() {
    return Mgr.uiMgr.GetPanelByType('YoujianPanelExt')?.youjianPanel;
  }

  RecvResAllMailsMessage({ mailBriefInfos }: ResAllMailsMessage): void {
    if (this.mailList === this._previousMails) this.mailList = new HashMap();
    // Known mails are updated in place, so the open one stays open, and read ones stay read.
    for (const mail of mailBriefInfos) {
      const key = mail.mailInfoId.toString();
      const knownMail = this.mailList.Get(key) ?? this._previousMails?.Get(key);
      // The list may leave out attachments that only the mail itself has named. Without them it could be deleted.
      if (knownMail && !mail.items.length) mail.items = knownMail.items;
      this.mailList.Put(key, Object.assign(knownMail ?? mail, mail));
    }
    this.UpdateNewMailNotice();
  }

  RecvResRecevieNewMailMessage({ mailInstance: mail }: ResRecevieNewMailMessage): void {
    const key = mail.mailInfoId.toString();
    const knownMail = this.mailList.Get(key);
    // biome-ignore lint/plugin: adds members
    this.mailList.Put(key, Object.assign(knownMail ?? mail, mail, { isReaded: false }));
    this.UpdateNewMailNotice();
    // The open mail has got more attachments.
    if (knownMail && knownMail === this._page?.selectedItem) this.SendReqGetMailAttachmentMessage(mail.mailInfoId);
    if (mail.type === EnumMailType.CROSS_TEAM_ZONE && !mail.isReceive)
      this.SendReqReceiveMailMessage([mail.mailInfoId]);
  }

  RecvResMailDetailInfoMessage({ mailDetailInfo }: ResMailDetailInfoMessage): void {
    const { mailInfoId, attachments } = mailDetailInfo;
    const mail = this.mailList.Get(mailInfoId.toString());
    // The list may have left out the attachments.
    if (mail && attachments.length) mail.items = attachments;
    this.newMails.Changed();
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

  /** Requests the text of a mail. Its attachments aren't claimed. */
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
