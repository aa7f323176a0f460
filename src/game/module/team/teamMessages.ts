import { Byte, Id, list, Short, Str, VarInt, VarLong } from '#engine/net/codec';
import { PlayerAppearanceInfo } from '#game/module/player/playerRecords';
import { protocol } from '#game/net/protocol';

const { record, received, ignored, request } = protocol({ module: 109, manager: 'team' });

export class TeamMemberInfo extends record({
  memberId: Id,
  memberName: Str,
  memberLevel: VarInt,
  memberMapLine: VarInt,
  memberMapUniqueID: Id,
  memberMapModelID: VarInt,
  x: Short,
  y: Short,
  maxhp: VarLong,
  guildName: Str,
  fightPower: VarLong,
  platVip: VarInt,
  drumelDomain: VarInt,
  appearanceInfo: PlayerAppearanceInfo,
}) {}

export class TeamMemberBriefInfo extends record({
  memberId: Id,
  hp: VarInt,
  mp: VarInt,
  debufflist: list(VarInt),
}) {}

/** The first member is the captain. With `autoIntoTeamApply` 1 every applicant joins at once. */
export class TeamInfo extends record({
  teamId: Id,
  autoIntoteamapply: Byte,
  memberinfo: list(TeamMemberInfo),
}) {}

/** A team on the current map. */
export class MapTeamInfo extends record({
  teamid: Id,
  captainid: Id,
  captainname: Str,
  captainGuildName: Str,
  teamnum: Byte,
  captainlv: Short,
  highestlv: Short,
  averagelv: Short,
  line: Byte,
}) {}

/** State 1: the player has a team. */
export class MapPlayerInfo extends record({
  playerid: Id,
  playerlv: Short,
  teamstate: Byte,
  playername: Str,
  guildname: Str,
  line: Byte,
}) {}

/**
 * The player's team. If the client knows of none yet, the player has founded or joined it. Sent unasked after each
 * login of a team's member, and when a member, the captain or the captain's map changes. Otherwise the player has no
 * team, or sees the old one.
 */
export class ResTeamInfoMessage extends received(109101, { teamInfo: TeamInfo }) {}

/**
 * A player applies to join. Sent to the captain. Sent unasked to the captain for each application, again after a login.
 * Otherwise the captain doesn't see it.
 */
export class ResApplyClientMessage extends received(109102, { teamid: Id, newmemberinfo: TeamMemberInfo }) {}

/**
 * Sent unasked after each login of a player without a team, with that player's id, and when a member leaves the team,
 * also to that player. Otherwise the old team stays on screen.
 */
export class ResLeaveTeamMessage extends received(109103, { leaveplayerId: Id }) {}

/**
 * All fields but the team's id are about the player who invites. Sent unasked when another player has invited this one.
 * Otherwise no question appears.
 */
export class ResInviteTeamMessage extends received(109104, {
  playerId: Id,
  playerName: Str,
  guildName: Str,
  playerLevel: VarInt,
  teamId: Id,
  fightpower: VarLong,
}) {}

/** A player in sight has another team. */
export class ResTeamExteriorClientMessage extends ignored(109105, { playerid: Id, teamid: Id }) {}

/** The player is asked to become captain. */
export class ResAppointClientMessage extends ignored(109106, { teamid: Id, captaininfo: TeamMemberInfo }) {}

export class ResMapSearchTeamInfoClientMessage extends received(109111, { mapteaminfo: list(MapTeamInfo) }) {}

export class ResMapSearchPlayerInfoClientMessage extends received(109112, { mapplayerinfo: list(MapPlayerInfo) }) {}

/**
 * Place of a member on the same map, in pixels. Sent unasked when the captain moves, to the members on the same map.
 * Otherwise those who follow stay where they are.
 */
export class ResTeamSynPosClientMessage extends received(109113, { memberid: Id, x: Short, y: Short }) {}

/** Sent unasked when the HP of members has changed. Otherwise all of them are shown with full HP. */
export class ResTeamSynMemberinfoClientMessage extends received(109114, {
  teamMemberBriefInfolist: list(TeamMemberBriefInfo),
}) {}

/**
 * `autoJoinTeam`: the player accepts invitations automatically. `autoIntoTeamApply`: the captain accepts applications
 * automatically.
 */
export class ResSetTeamOptionsClientMessage extends ignored(109115, {
  autoJoinTeam: Byte,
  autoIntoTeamApply: Byte,
}) {}

export class ResGenericSearchToClientMessage extends ignored(109116, { mapplayerinfo: list(MapPlayerInfo) }) {}

/** A player announces a team to the whole server. */
export class ResNotifyWorldTeamInfoMessage extends ignored(109117, { playerName: Str, teamId: Id }) {}

export class ReqCreateTeamMessage extends request(109201, {}) {}

export class ReqJoinTeamMessage extends request(109202, { teamid: Id }) {}

/** 1: leaves the team; 2: goes offline. */
export class ReqLeaveTeamMessage extends request(109203, { type: Byte }) {}

/** Answers an application; 1 accepts. */
export class ReqApplyGameSelectMessage extends request(109204, { teamid: Id, playerid: Id, select: Byte }) {}

/** Answers an invitation; 1 accepts. */
export class ReqInviteTeamSelectMessage extends request(109205, { teamid: Id, select: Byte }) {}

export class ReqKickTeamMessage extends request(109207, { playerid: Id }) {}

export class ReqInviteTeamMessage extends request(109208, { playerid: Id }) {}

/** Makes another member captain. */
export class ReqAppointGameMessage extends request(109209, { teamid: Id, playerid: Id }) {}

/** 1 agrees to become captain. */
export class ReqAppointGameSelectMessage extends request(109210, { teamid: Id, select: Byte }) {}

/** Without a text, returns all teams. */
export class ReqMapSearchTeamInfoGameMessage extends request(109211, { searchcontent: Str }) {}

/** Without a text, returns all players. */
export class ReqMapSearchPlayerInfoGameMessage extends request(109212, { searchcontent: Str }) {}

export class ReqSetTeamOptionsGameMessage extends request(109213, { autoIntoTeamApply: Byte, autoJoinTeam: Byte }) {}

/** Searches the whole server; without a text, the current map. */
export class ReqGenericSearchToGameMessage extends request(109214, { searchcontent: Str }) {}

export class ReqTeamInfoToGameMessage extends request(109215, { teamid: Id }) {}

export class ReqDismissTeamToGameMessage extends request(109216, {}) {}

/** Teleports the player to the captain. */
export class ReqMoveToTeamLeaderMessage extends request(109217, {}) {}

/** Announces the team to the whole server. */
export class ReqNotifyWorldTeamInfoMessage extends request(109218, {}) {}
