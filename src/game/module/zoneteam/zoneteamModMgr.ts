/*
 * Adapts the lobby kept by `Mgr.crossteam` to the zoneteam messages. Incoming teams pass through
 * `ToLobbyTeam` on their way to the lobby. In the other direction, the lobby's actions run through
 * `lobbyRequests` to the send methods, which pack their arguments into a request for `Mgr.msgMgr`.
 * The one piece of changing state is `zoneInfos`: its first entry decides which dungeon id a
 * converted team gets.
 */
import { Long } from '#engine/net/long';
import { Mgr } from '#game/main/mgr';
import { type LobbyRequests, type LobbyTeam, linkedDungeonId } from '#game/module/crossteam/lobbyTeams';
import { EnumZoneType } from '#game/module/zone/enumZoneType';
import type { ZoneBasicInfo } from '#game/module/zone/zoneMessages';
import {
  ReqZoneTeamChangeConfigToGameMessage,
  ReqZoneTeamClientToGameMessage,
  ReqZoneTeamCreatClientToGameMessage,
  ReqZoneTeamFollowClientToGameMessage,
  ReqZoneTeamInviteNoticeClinetToGameMessage,
  ReqZoneTeamInvitePlayerToGameMessage,
  ReqZoneTeamJoinClientToGameMessage,
  ReqZoneTeamLeaveClientToGameMessage,
  ReqZoneTeamPickClientToGameMessage,
  ReqZoneTeamReadyClientToGameMessage,
  ReqZoneTeamStarClientToGameMessage,
  type ResZoneTeamInfoGameToClinetMessage,
  type ResZoneTeamInfoRefreshGameToClinetMessage,
  type ResZoneTeamInvitePlayerToClinetMessage,
  type ZoneTeamInfo,
} from './zoneteamMessages';

const noTeamId = new Long(0);

/**
 * The dungeon id is read at the moment of conversion, so a team converted before the dungeon list
 * arrives keeps the fallback id. The member list is handed on as the same array, not copied.
 */
const ToLobbyTeam = ({ teamId, autoStart, onlyInvite: needCheck, memberinfo }: ZoneTeamInfo): LobbyTeam => ({
  teamId,
  autoStart,
  needCheck,
  memberinfo,
  zoneModelId: Mgr.zoneteam.dungeonId,
  isLinked: true,
});

/** Teams for the cross-server dungeon. They use the same lobby as the team dungeons. */
export class ZoneteamModMgr {
  zoneInfos: readonly ZoneBasicInfo[] | null = null;

  /** All teams are for the first dungeon of the list. */
  get dungeonId(): number {
    // An empty list gives the fallback just as null does, since its first entry is undefined.
    return this.zoneInfos?.[0]?.zoneModelid ?? linkedDungeonId;
  }

  RequestZoneListData(): void {
    Mgr.zone.SendReqZoneBasicObtainToGameMessage(EnumZoneType.TYPE_LFDR);
  }

  HandleZoneListData(list: readonly ZoneBasicInfo[]): void {
    // Stored first, so that anything the lobby does in the next call already sees the new
    // `dungeonId`.
    this.zoneInfos = list;
    Mgr.crossteam.HandleZoneListData(list);
  }

  RecvResZoneTeamInfoGameToClinetMessage({ teamInfo }: ResZoneTeamInfoGameToClinetMessage): void {
    // Teams without members are left out: three teams with 2, 0 and 1 members reach the lobby as
    // two.
    const teams = teamInfo.filter(({ memberinfo }) => memberinfo.length).map(ToLobbyTeam);
    Mgr.crossteam.SetTeams(teams, true);
  }

  /**
   * A refreshed team without members isn't passed on, so the lobby hears nothing of it here.
   */
  RecvResZoneTeamInfoRefreshGameToClinetMessage({ teamInfo }: ResZoneTeamInfoRefreshGameToClinetMessage): void {
    if (teamInfo.memberinfo.length) Mgr.crossteam.UpdateTeam(ToLobbyTeam(teamInfo));
  }

  RecvResZoneTeamInvitePlayerToClinetMessage(message: ResZoneTeamInvitePlayerToClinetMessage): void {
    const { name, zonemodelid: zoneModel, teamId } = message;
    Mgr.crossteam.ShowInvitation({ name, zoneModel, teamId });
  }

  SendReqZoneTeamClientToGameMessage(): void {
    Mgr.msgMgr.Send(new ReqZoneTeamClientToGameMessage());
  }

  /**
   * Both flags are plain numbers, so the compiler doesn't notice if a caller swaps them.
   */
  SendReqZoneTeamCreatClientToGameMessage(onlyInvite: number, autoStart: number): void {
    Mgr.msgMgr.Send(new ReqZoneTeamCreatClientToGameMessage({ onlyInvite, autoStart }));
  }

  SendReqZoneTeamChangeConfigToGameMessage(onlyInvite: number, autoStart: number): void {
    Mgr.msgMgr.Send(new ReqZoneTeamChangeConfigToGameMessage({ onlyInvite, autoStart }));
  }

  SendReqZoneTeamJoinClientToGameMessage(teamid: Long, autoready: number): void {
    Mgr.msgMgr.Send(new ReqZoneTeamJoinClientToGameMessage({ teamid, autoready }));
  }

  SendReqZoneTeamInvitePlayerToGameMessage(invitePlayerId: Long): void {
    Mgr.msgMgr.Send(new ReqZoneTeamInvitePlayerToGameMessage({ invitePlayerId }));
  }

  SendReqZoneTeamReadyClientToGameMessage(): void {
    Mgr.msgMgr.Send(new ReqZoneTeamReadyClientToGameMessage());
  }

  SendReqZoneTeamLeaveClientToGameMessage(): void {
    Mgr.msgMgr.Send(new ReqZoneTeamLeaveClientToGameMessage());
  }

  SendReqZoneTeamPickClientToGameMessage(playerid: Long): void {
    Mgr.msgMgr.Send(new ReqZoneTeamPickClientToGameMessage({ playerid }));
  }

  SendReqZoneTeamStarClientToGameMessage(): void {
    Mgr.msgMgr.Send(new ReqZoneTeamStarClientToGameMessage());
  }

  SendReqZoneTeamFollowClientToGameMessage(): void {
    Mgr.msgMgr.Send(new ReqZoneTeamFollowClientToGameMessage());
  }

  SendReqZoneTeamInviteNoticeClinetToGameMessage(): void {
    Mgr.msgMgr.Send(new ReqZoneTeamInviteNoticeClinetToGameMessage());
  }

  /**
   * Arrow functions keep `this`, so the lobby can call these without the manager in front.
   */
  readonly lobbyRequests: LobbyRequests = {
    RequestTeams: () => this.SendReqZoneTeamClientToGameMessage(),
    // A new team starts open to everybody and without automatic start.
    CreateTeam: () => this.SendReqZoneTeamCreatClientToGameMessage(0, 0),
    // Without a team the id is 0, which leaves the choice to the server. `isReady` true is sent as
    // 1.
    JoinTeam: (team, _zone, isReady) =>
      this.SendReqZoneTeamJoinClientToGameMessage(team?.teamId ?? noTeamId, Number(isReady)),
    LeaveTeam: () => this.SendReqZoneTeamLeaveClientToGameMessage(),
    KickMember: (member) => this.SendReqZoneTeamPickClientToGameMessage(member),
    // The request carries no wanted state and only toggles, so sending it twice undoes the first.
    SetReady: () => this.SendReqZoneTeamReadyClientToGameMessage(),
    StartRun: () => this.SendReqZoneTeamStarClientToGameMessage(),
    SetOptions: (isInvitedOnly, isAutoStart) =>
      this.SendReqZoneTeamChangeConfigToGameMessage(Number(isInvitedOnly), Number(isAutoStart)),
    InvitePlayer: (player) => this.SendReqZoneTeamInvitePlayerToGameMessage(player),
    AnnounceTeam: () => this.SendReqZoneTeamInviteNoticeClinetToGameMessage(),
  };
}
