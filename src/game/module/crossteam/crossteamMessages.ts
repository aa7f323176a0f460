import { Byte, Id, list, Str, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { record, received, ignored, request } = protocol({ module: 254, manager: 'crossteam' });

/** The job is the member's position in the team: 0 is the captain. */
export class CrossTeamMemberInfo extends record({
  memberId: Id,
  webId: VarInt,
  serverId: VarInt,
  name: Str,
  job: Byte,
  level: VarInt,
  fightPower: VarInt,
  isReady: Byte,
}) {}

/** The captain is the first member. With `needCheck` 1 only invited players may join. */
export class CrossTeamInfo extends record({
  teamId: Id,
  autoLoop: Byte,
  zoneModelId: VarInt,
  needCheck: Byte,
  autoStart: Byte,
  memberinfo: list(CrossTeamMemberInfo),
}) {}

/**
 * Sent unasked after each login of a lobby team's member, and when that team changes. Otherwise a closed lobby doesn't
 * hear of the change.
 */
export class ResCrossTeamInfoGameToClinetMessage extends received(254101, { teamInfo: CrossTeamInfo }) {}

export class ResCrossTeamsForZoneModelGameToClinetMessage extends received(254102, {
  teamNum: VarInt,
  teamInfo: list(CrossTeamInfo),
}) {}

/**
 * Type 0: the player has left; 1: was removed; 2: the team has been dissolved. Sent unasked after each login of a player
 * without a lobby team, with that player's id, and when a member leaves one, also to that player. Otherwise the player
 * stays in the team on screen.
 */
export class ResLeaveCrossTeamGameToClinetMessage extends received(254103, { playerid: Id, type: Byte }) {}

export class ResInviteZoneNoticeGameToClinetMessage extends ignored(254104, {
  zoneModel: VarInt,
  needFightPower: VarInt,
  name: Str,
  teamId: Id,
}) {}

/** Sent unasked when another player has invited this one. Otherwise no question appears. */
export class ResCrossTeamInvitePlayerGameToClinetMessage extends received(254105, {
  name: Str,
  zoneModel: VarInt,
  teamId: Id,
}) {}

/**
 * `zoneModelId`: 0 for all dungeons. `type`: 1 for only those teams that have room. Sent without a tap every three
 * seconds while the lobby is open.
 */
export class ReqCrossTeamsForZoneModelClientToGameMessage extends request(
  254201,
  { zoneModelId: VarInt, startNum: VarInt, num: VarInt, type: Byte },
  { answer: ResCrossTeamsForZoneModelGameToClinetMessage },
) {}

/** Sent without a tap 12 seconds after the lobby has opened, for a player without a team. */
export class ReqCreateCrossTeamClientToGameMessage extends request(254202, {
  zoneModelId: VarInt,
  autoLoop: Byte,
  autoStart: Byte,
  passWord: Str,
}) {}

/**
 * `teamId`: 0 for any team of the dungeon. Sent without a tap 12 seconds after the lobby has opened, for a player
 * without a team.
 */
export class ReqJoinCrossTeamClientToGameMessage extends request(254203, {
  teamid: Id,
  zoneModelId: VarInt,
  passWord: Str,
}) {}

export class ReqLeaveCrossTeamClientToGameMessage extends request(254204, {}) {}

export class ReqKickMemberClientToGameMessage extends request(254205, { playerid: Id }) {}

/** Sent without a tap when the lobby team shows the player as not ready, until the player presses the ready button. */
export class ReqChangeStateClientToGameMessage extends request(254206, { isReady: Byte, zoneModelId: VarInt }) {}

/** Sent without a tap by the captain when three members are ready and `autoStart` is 1. */
export class ReqStartCrossTeamZoneClientToGameMessage extends request(254207, { zoneModelId: VarInt }) {}

export class ReqInviteZoneNoticeClinetToGameMessage extends request(254208, {}) {}

export class ReqChangeCrossTeamConfigToGameMessage extends request(254209, {
  onlyInvite: Byte,
  autoStart: Byte,
  autoLoop: Byte,
}) {}

export class ReqCrossTeamInvitePlayerToGameMessage extends request(254210, { invitePlayerId: Id }) {}
