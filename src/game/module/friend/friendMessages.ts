import { Byte, Id, list, Short, Str, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { record, received, ignored, request } = protocol({ module: 116, manager: 'friend' });

/** State 1 is online; the relation type is that of `EnumRelationType`; `sex` 2 is a woman. */
export class FriendRelationInfo extends record({
  playerId: Id,
  name: Str,
  level: VarInt,
  vipLevel: VarInt,
  icon: VarInt,
  sex: Byte,
  mapId: VarInt,
  x: Short,
  y: Short,
  signature: Str,
  guildName: Str,
  addTime: Id,
  lastChatTime: Id,
  state: Byte,
  relationType: Byte,
  drumelDomain: VarInt,
  drumelVip: VarInt,
}) {}

/** A player who is recommended or was found. `icon` 2 is a woman. */
export class RecFriendInfo extends record({
  playerId: Id,
  name: Str,
  level: VarInt,
  icon: VarInt,
  guildName: Str,
}) {}

export class ResFriendListInfoMessage extends received(116101, {
  friendList: list(FriendRelationInfo),
  blackList: list(FriendRelationInfo),
  strangerList: list(FriendRelationInfo),
  latelyList: list(FriendRelationInfo),
}) {}

/**
 * Operation 1 added, 2 deleted; result 0 is success. Sent unasked when the friends, the blocked players or the recent
 * contacts change. Otherwise the change appears when the friend page is opened again.
 */
export class ResOperationFriendResultMessage extends received(116102, {
  friendRelationInfo: FriendRelationInfo,
  operationType: Byte,
  result: Byte,
  relationType: Byte,
}) {}

/** For each setting, 1 hides it from others. */
export class ResPlayerFriendSettingMessage extends ignored(116104, {
  signature: Str,
  openMapLocation: Byte,
  showRelation: Byte,
  showIcon: Byte,
}) {}

/**
 * Players who have applied for friendship; sent at the login and at each new application. Sent unasked after each login
 * and each new application. Otherwise no button shows that another player asks for friendship.
 */
export class ResApplyMapFriendMessage extends received(116105, { playerIdList: list(Id), applyTypes: list(VarInt) }) {}

/** Type 1: accepted; 2: refused. */
export class ResAgreeRefuseApplyFriendMessage extends ignored(116106, { playerId: Id, type: Byte }) {}

export class ResRecFriendListMessage extends received(116107, { recFriendInfos: list(RecFriendInfo) }) {}

export class ResSearchFriendResultMessage extends received(116108, { recFriendInfo: list(RecFriendInfo) }) {}

export class ReqFriendListInfoMessage extends request(116201, {}) {}

export class ReqChangeSignatureMessage extends request(116203, { signature: Str }) {}

/** Operation 1 requests the settings, 2 saves them. For each setting, 1 hides it from others. */
export class ReqPlayerFriendSettingMessage extends request(116204, {
  operationType: Byte,
  openMapLocation: Byte,
  showRelation: Byte,
  showIcon: Byte,
}) {}

export class ReqApplyFriendMessage extends request(116205, { playerId: Id }) {}

/** Type 1 accepts, 2 refuses. */
export class ReqAgreeRefuseApplyFriendMessage extends request(116206, { playerId: Id, type: Byte }) {}

/** Operation 1 adds to the black list, 2 removes from it. */
export class ReqAddBlackMessage extends request(116207, { playerId: Id, operationType: Byte }) {}

export class ReqDeleteFriendMessage extends request(116208, { playerId: Id }) {}

/** Requests other recommended players. */
export class ReqRecFriendInfoMessage extends request(116209, {}) {}

/** Searches for a player by the exact name. */
export class ReqSearchFriendInfoMessage extends request(116210, { playerName: Str }) {}

/** Sent without a tap after each `ResPersonalNoticeMessage` of type 2, which may be about a new application. */
export class ReqApplyListInfoMessage extends request(116211, {}) {}
