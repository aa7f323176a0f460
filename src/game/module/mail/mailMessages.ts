import { Byte, Id, list, Str, VarInt } from '#engine/net/codec';
import { TempItemInfo } from '#game/module/backpack/backpackMessages';
import { protocol } from '#game/net/protocol';

const { record, received, request } = protocol({ module: 120, manager: 'mail' });

export class Attachment extends record({ tempItemInfo: TempItemInfo }) {}

/** `sendTime` is in seconds since 1970. `isReceive` is 1 once the attachments have been claimed. */
export class MailDetailInfo extends record({
  mailInfoId: Id,
  subject: Str,
  content: Str,
  sender: Id,
  senderName: Str,
  sendTime: VarInt,
  leftDays: VarInt,
  attachments: list(Attachment),
  isReceive: VarInt,
}) {}

/** `type` is an `EnumMailType`. */
export class MailBriefInfo extends record({
  mailInfoId: Id,
  subject: Str,
  type: VarInt,
  sendTime: VarInt,
  items: list(Attachment),
  isReceive: VarInt,
}) {}

/**
 * The whole mailbox. The server sends it without a request. Sent unasked after each login. Otherwise the mailbox is
 * empty.
 */
export class ResAllMailsMessage extends received(120101, { mailBriefInfos: list(MailBriefInfo) }) {}

export class ResMailDetailInfoMessage extends received(120102, { mailDetailInfo: MailDetailInfo }) {}

/** Sent unasked when a mail arrives. Otherwise it appears after the next login. */
export class ResRecevieNewMailMessage extends received(120103, { mailInstance: MailBriefInfo }) {}

/** Sent for each mail whose attachments the player has received. */
export class ResGetMailAttachmentSueccessMessage extends received(120104, { mailId: Id }) {}

/** Requests the text of a mail. Its attachments aren't claimed, despite the name. */
export class ReqGetMailAttachmentMessage extends request(120201, { mailId: Id }) {}

/**
 * Claims the attachments of mails. The id -1 alone stands for all mails. Sent without a tap for a new mail of type 5.
 */
export class ReqReceiveMailMessage extends request(120202, { mailIds: list(Id) }) {}

/** Deletes mails; there is no answer. The id -1 alone stands for all mails. */
export class ReqRDelMailMessage extends request(120203, { mailIds: list(Id) }) {}

/** Used between servers only. */
export class ResSendMailPublicToGameMessage extends request(120251, {
  playerId: Id,
  webname: Str,
  serverid: VarInt,
  type: Byte,
  subject: Str,
  content: Str,
  reward: Str,
}) {}
