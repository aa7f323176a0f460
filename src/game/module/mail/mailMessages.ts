import { Byte, Id, list, Str, VarInt } from '#engine/net/codec';
import { TempItemInfo } from '#game/module/backpack/backpackMessages';
import { protocol } from '#game/net/protocol';

const { record, received, request } = protocol({ module: 120, manager: 'mail' });

export class Attachment extends record({ tempItemInfo: TempItemInfo }) {}

/** Times are seconds; received is 1 once the attachments have been claimed. */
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

/** Its type is an `EnumMailType`. */
export class MailBriefInfo extends record({
  mailInfoId: Id,
  subject: Str,
  type: VarInt,
  sendTime: VarInt,
  items: list(Attachment),
  isReceive: VarInt,
}) {}

/** The whole mailbox, sent unasked. */
export class ResAllMailsMessage extends received(120101, { mailBriefInfos: list(MailBriefInfo) }) {}

export class ResMailDetailInfoMessage extends received(120102, { mailDetailInfo: MailDetailInfo }) {}

export class ResRecevieNewMailMessage extends received(120103, { mailInstance: MailBriefInfo }) {}

/** One for each mail whose attachments have been handed out. */
export class ResGetMailAttachmentSueccessMessage extends received(120104, { mailId: Id }) {}

/** To read one mail; its attachments stay in it. */
export class ReqGetMailAttachmentMessage extends request(120201, { mailId: Id }) {}

/** To claim attachments; the id -1 alone stands for all mails. */
export class ReqReceiveMailMessage extends request(120202, { mailIds: list(Id) }) {}

/** Unanswered; the id -1 alone stands for all mails. */
export class ReqRDelMailMessage extends request(120203, { mailIds: list(Id) }) {}

/** Between servers. */
export class ResSendMailPublicToGameMessage extends request(120251, {
  playerId: Id,
  webname: Str,
  serverid: VarInt,
  type: Byte,
  subject: Str,
  content: Str,
  reward: Str,
}) {}
