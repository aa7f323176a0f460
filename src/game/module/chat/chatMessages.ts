import { Byte, Id, list, Str, VarInt } from '#engine/net/codec';
import { ItemInfo } from '#game/module/backpack/backpackMessages';
import { protocol } from '#game/net/protocol';

const { record, received, request } = protocol({ module: 112, manager: 'chat' });

/** A link (`EnumLinkType`): its text stands in the chat text at this index, and the parameters are those of its type. */
export class HyperInfo extends record({
  hyperType: Byte,
  index: VarInt,
  clientUseText: Str,
  params_: Str,
}) {}

/** An item link as the server returns it. */
export class ChatGoodInfo extends record({ index: VarInt, itemInfos: ItemInfo }) {}

/** The name is that of the partner in a private chat. */
export class ExtraReqInfo extends record({ targetPlayerName: Str, hyperInfos: list(HyperInfo) }) {}

/** About who speaks; VIP level 255 marks a guide, 254 a GM. */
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

/** 1: the player's own line. The time is a whole 64-bit value, in milliseconds. */
export class ChatRecordInfo extends record({ who: Byte, content: Str, time: Id }) {}

/** Its type is the channel, an `EnumChatChannelType`. */
export class ResChatMessage extends received(112101, {
  playerId: Id,
  name: Str,
  type: Byte,
  chatText: Str,
  targetPlayerId: Id,
  extraResInfo: ExtraResInfo,
}) {}

export class ResChatRecordMessage extends received(112102, { playerId: Id, chatRecordList: list(ChatRecordInfo) }) {}

/** How many lines somebody wrote while the player was away. */
export class ResOfflineChatCountMessage extends received(112103, { sourceId: Id, count: VarInt }) {}

export class ReqChatMessage extends request(112201, { type: Byte, chatText: Str, extraReqInfo: ExtraReqInfo }) {}

export class ReqReportPlayerMessage extends request(112202, { reportid: Id, type: VarInt, content: Str }) {}

export class ReqChatRecordMessage extends request(112203, { targetId: Id }) {}
