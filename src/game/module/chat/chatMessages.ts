import { Byte, Id, list, Str, VarInt } from '#engine/net/codec';
import { ItemInfo } from '#game/module/backpack/backpackMessages';
import { protocol } from '#game/net/protocol';

const { record, received, request } = protocol({ module: 112, manager: 'chat' });

/** A link (`EnumLinkType`): its text is in the chat text at this index, and the parameters depend on the type. */
export class HyperInfo extends record({
  hyperType: Byte,
  index: VarInt,
  clientUseText: Str,
  params_: Str,
}) {}

/** An item link as the server returns it. */
export class ChatGoodInfo extends record({ index: VarInt, itemInfos: ItemInfo }) {}

/** What is sent along with a line. The name is that of the partner in a private chat. */
export class ExtraReqInfo extends record({ targetPlayerName: Str, hyperInfos: list(HyperInfo) }) {}

/** About the speaker. VIP level 255 marks a guide, 254 a GM. */
export class ExtraResInfo extends record({
  targetPlayerName: Str,
  viplevel: Byte,
  guildOfficial: Byte,
  plamtVip: Byte,
  domain: Byte,
  job: Byte,
  sendlevel: VarInt,
  hyperInfos: list(HyperInfo),
  itemInfos: list(ChatGoodInfo),
}) {}

/** A saved private line. `who` is 1 for the player's own ones; the time is a whole 64-bit value in milliseconds. */
export class ChatRecordInfo extends record({ who: Byte, content: Str, time: Id }) {}

/**
 * A line. The type is its channel (`EnumChatChannelType`). Sent unasked for each line in a channel, also to the player
 * who has written it. Otherwise nobody sees the line.
 */
export class ResChatMessage extends received(112101, {
  playerId: Id,
  name: Str,
  type: Byte,
  chatText: Str,
  targetPlayerId: Id,
  extraResInfo: ExtraResInfo,
}) {}

export class ResChatRecordMessage extends received(112102, { playerId: Id, chatRecordList: list(ChatRecordInfo) }) {}

/**
 * How many private lines a player has written while this one was offline. Sent unasked after each login, for each
 * player who has written meanwhile. Otherwise the message has no red dot, and an open conversation doesn't show it. The
 * bundled world also sends it after each private line, which no server has to.
 */
export class ResOfflineChatCountMessage extends received(112103, { sourceId: Id, count: VarInt }) {}

export class ReqChatMessage extends request(112201, { type: Byte, chatText: Str, extraReqInfo: ExtraReqInfo }) {}

export class ReqReportPlayerMessage extends request(112202, { reportid: Id, type: VarInt, content: Str }) {}

export class ReqChatRecordMessage extends request(112203, { targetId: Id }) {}
