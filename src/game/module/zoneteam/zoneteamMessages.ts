import { Byte, Id, list, Str, VarInt, VarLong } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { record, received, ignored, request } = protocol({ module: 215, manager: 'zoneteam' });

/** `job` 0 stands for the captain. */
export class ZoneTeamMemberInfo extends record({
  memberId: Id,
  name: Str,
  job: Byte,
  level: VarInt,
  fightPower: VarLong,
  isReady: Byte,
}) {}

export class ZoneTeamInfo extends record({
  teamId: Id,
  autoStart: Byte,
  onlyInvite: Byte,
  memberinfo: list(ZoneTeamMemberInfo),
}) {}

/** A team member in the dungeon. */
export class MemberZoneInfo extends record({
  memberId: Id,
  name: Str,
  job: Byte,
  level: VarInt,
  hp: VarLong,
  isfollow: Byte,
}) {}

/**
 * All teams, the id of the player's own team (0 for none), and the runs that are left today. The player has left the
 * team if no team has the player as a member.
 */
export class ResZoneTeamInfoGameToClinetMessage extends received(215101, {
  teamInfo: list(ZoneTeamInfo),
  teamid: Id,
  leftnum: VarInt,
}) {}

export class ResZoneTeamInfoRefreshGameToClinetMessage extends received(215102, { teamInfo: ZoneTeamInfo }) {}

export class ResTeamMemberStatusGameToClinetMessage extends ignored(215103, {
  teamcaptain: Id,
  teamInfos: list(MemberZoneInfo),
}) {}

/** Sent unasked when another player has invited this one. Otherwise no question appears. */
export class ResZoneTeamInvitePlayerToClinetMessage extends received(215104, {
  name: Str,
  zonemodelid: VarInt,
  teamId: Id,
}) {}

/** Sent without a tap every three seconds while the lobby of linked servers is open. */
export class ReqZoneTeamClientToGameMessage extends request(215201, {}) {}

/** The fields are in another order than in `ZoneTeamInfo`. */
export class ReqZoneTeamCreatClientToGameMessage extends request(215202, { onlyInvite: Byte, autoStart: Byte }) {}

export class ReqZoneTeamChangeConfigToGameMessage extends request(215203, { onlyInvite: Byte, autoStart: Byte }) {}

/** `teamid` 0 joins any team with room. */
export class ReqZoneTeamJoinClientToGameMessage extends request(215204, { teamid: Id, autoready: Byte }) {}

export class ReqZoneTeamInvitePlayerToGameMessage extends request(215205, { invitePlayerId: Id }) {}

/**
 * Switches between ready and not ready. Sent without a tap when the lobby team shows the player as not ready, until
 * the player presses the ready button.
 */
export class ReqZoneTeamReadyClientToGameMessage extends request(215206, {}) {}

export class ReqZoneTeamLeaveClientToGameMessage extends request(215207, {}) {}

/** Removes a member from the team. */
export class ReqZoneTeamPickClientToGameMessage extends request(215208, { playerid: Id }) {}

/** Sent without a tap by the captain when three members are ready and `autoStart` is 1. */
export class ReqZoneTeamStarClientToGameMessage extends request(215209, {}) {}

/** `result` 1 accepts the invitation, 2 refuses it. */
export class ReqZoneTeamInviteResultToGameMessage extends request(215210, { teamId: Id, result: Byte }) {}

/** Follows the captain in the dungeon. */
export class ReqZoneTeamFollowClientToGameMessage extends request(215211, {}) {}

/** Announces to all players that the team has room. */
export class ReqZoneTeamInviteNoticeClinetToGameMessage extends request(215212, {}) {}
