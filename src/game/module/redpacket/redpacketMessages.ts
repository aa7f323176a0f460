import { Byte, Id, list, Str, VarInt } from '#engine/net/codec';
import type { Long } from '#engine/net/long';
import { protocol } from '#game/net/protocol';

const { record, received, ignored, request } = protocol({ module: 133, manager: 'redpacket' });

/** One player's share. */
export class RedPacketMoneyInfo extends record({ playerName: Str, playerId: Id, num: VarInt, time: VarInt }) {}

/** A share that the player has received. `optimum` is 1 if it was the largest of the packet. */
export class RedPacketReceiveRecords extends record({
  uniqueId: Id,
  senderName: Str,
  itemModel: VarInt,
  receiverNum: VarInt,
  time: VarInt,
  packetType: Byte,
  optimum: Byte,
}) {}

/**
 * A red packet with its shares. `packetType`: 0 for everybody, 1 for the guild, 2 from a world boss. `senderNum` is the
 * number of shares.
 */
export class RedPacketInfo extends record({
  uniqueId: Id,
  packetType: Byte,
  itemModel: VarInt,
  itemNum: VarInt,
  senderName: Str,
  title: Str,
  senderId: Id,
  bestPlayerid: Id,
  senderNum: VarInt,
  myNum: VarInt,
  reveivers: list(RedPacketMoneyInfo),
}) {}

export class RedPacketBriefInfo extends record({
  uniqueId: Id,
  packetType: Byte,
  itemModel: VarInt,
  itemNum: VarInt,
  senderName: Str,
  title: Str,
  senderId: Id,
  senderNum: VarInt,
}) {}

export class ResRedPacketPanelMessage extends received(133101, { redPacketInfo: RedPacketInfo }) {}

/** A new red packet. Sent unasked when a red packet is given. Otherwise no red packet appears. */
export class ResRedPacketBriefMessage extends received(133102, { redPacketBriefInfo: RedPacketBriefInfo }) {}

export class ResDeleteRedPacketListMessage extends ignored(133103, { rplist: list(Id) }) {}

export class ResRedPacketGetLogMessage extends ignored(133104, {
  uniqueId: Id,
  packetType: Byte,
  senderName: Str,
  senderId: Id,
  senderNumSum: VarInt,
  senderMoneySum: VarInt,
  reveivers: list(RedPacketMoneyInfo),
}) {}

export class ResRedPacketMyLogMessage extends received(133105, { records: list(RedPacketReceiveRecords) }) {}

/** How many red packets the player can still send today, and the gold recharged. */
export class ResRechargeNumMessage extends ignored(133106, { canSendNum: VarInt, rechargeNum: VarInt }) {}

export class ResRechargeIconMessage extends ignored(133107, { canSendNum: VarInt }) {}

const isAboutPacket = ({ uniqueId }: { uniqueId: Long }, { redPacketInfo }: ResRedPacketPanelMessage): boolean =>
  uniqueId.Equal(redPacketInfo.uniqueId);

export class ReqOpenRedPacketPanelMessage extends request(
  133201,
  { uniqueId: Id },
  { answer: ResRedPacketPanelMessage, isAnswerTo: isAboutPacket },
) {}

/**
 * Opens the packet and takes a share. Sent without a tap 15 seconds after each `ResRedPacketBriefMessage`, unless the
 * player has closed its notice.
 */
export class ReqGetRedPacketMessage extends request(
  133202,
  { uniqueId: Id },
  { answer: ResRedPacketPanelMessage, isAnswerTo: isAboutPacket },
) {}

/** Sends a red packet: `money` in all, split into `num` shares. */
export class ReqSendRedPacketMessage extends request(133203, { packetType: Byte, num: VarInt, money: VarInt }) {}

export class ReqOpenRechargeRedPacketPanelMessage extends request(133204, { uniqueId: Id }) {}

export class ReqSendRechargeRedPacketMessage extends request(133205, { sendbindGold: VarInt }) {}

export class ReqGetRechargeRedPacketMessage extends request(133206, { uniqueId: Id }) {}

export class ReqOpenRedPacketRecordPanelMessage extends request(133207, {}) {}
