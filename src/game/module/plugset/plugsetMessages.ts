import { Byte, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { record, received, ignored, request } = protocol({ module: 113, manager: 'plugset' });

/**
 * Settings of auto-fight and pick-up. `SettingConstant` has their values and bits. The client itself goes by `pickup`
 * and `skillauto`, the server by the others.
 */
export class PlugSetInfo extends record({
  range: Byte, // the client has no use for it; `hidesFightRange` in `q_extra` hides the choice
  pickup: Byte,
  autoBuyRevive: Byte, // with 1 the server revives the player on the spot, and takes the price
  autoInvite: Byte, // with 1 the server invites others to the player's team during offline hunting
  autoAgree: Byte, // with 1 the server accepts invitations during offline hunting
  smeltingQuality: VarInt,
  reinforcementLevel: VarInt,
  autoPickup: Byte,
  skillauto: Byte,
}) {}

/**
 * Settings of sound, graphics and refused requests. `music` and `sound`: bit 7 is the switch, the other bits are the
 * volume in percent.
 */
export class SysSetInfo extends record({
  clientset: VarInt,
  banAddFriend: Byte,
  banInviteTeam: Byte,
  banInviteGuild: Byte,
  banPrivateChat: Byte,
  music: Byte,
  sound: Byte,
  performance: Byte,
  shield: Byte,
}) {}

export class ChatSetInfo extends record({ channelDisplay: Byte, wifiAutoPlay: Byte, noWifiAutoPlay: Byte }) {}

/**
 * New players need settings, too: with zeros there is neither sound nor automatic pick-up. Good ones are `range` 1,
 * `pickup` 159, `skillauto` 1, `music` and `sound` 228, `performance` 2 and `channelDisplay` 31. Sent unasked after each
 * login. Otherwise all settings are off, and the player's changes are sent after a minute.
 */
export class ResPlugSetInfoMessage extends received(113101, {
  plugsetinfo: PlugSetInfo,
  sysSetInfo: SysSetInfo,
  chatSetInfo: ChatSetInfo,
}) {}

export class ResMenuStatusMessage extends ignored(113102, { sysSetInfo: SysSetInfo }) {}

/** Increased experience for everybody begins (1) or ends (0). */
export class ResSystemExpMagnificationMessage extends ignored(113103, { state: VarInt, time: VarInt }) {}

/** Sent without a tap after a lost connection during which the player has changed these settings. */
export class ReqPlugSetInfoMessage extends request(113201, { plugsetinfo: PlugSetInfo }) {}

export class ReqPlugBackToCityMessage extends request(113202, {}) {}

/** Sent without a tap after a lost connection during which the player has changed these settings. */
export class ReqSetMenuStatusMessage extends request(113203, { sysSetInfo: SysSetInfo }) {}

/** Sent without a tap after a lost connection during which the player has changed these settings. */
export class ReqSetChatSetMessage extends request(113204, { chatSetInfo: ChatSetInfo }) {}
