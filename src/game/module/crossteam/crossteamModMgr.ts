import { Signal } from '#engine/common/signal';
import { Long } from '#engine/net/long';
import { PanelLayer } from '#engine/ui/base/panelEnums';
import { Q_raid, Q_zone } from '#game/data/bean/zones';
import { Mgr } from '#game/main/mgr';
import { EnumZoneType } from '#game/module/zone/enumZoneType';
import type { ZoneBasicInfo } from '#game/module/zone/zoneMessages';
import { Mark } from '#game/utils/mark';
import {
  ReqChangeCrossTeamConfigToGameMessage,
  ReqChangeStateClientToGameMessage,
  ReqCreateCrossTeamClientToGameMessage,
  ReqCrossTeamInvitePlayerToGameMessage,
  ReqCrossTeamsForZoneModelClientToGameMessage,
  ReqInviteZoneNoticeClinetToGameMessage,
  ReqJoinCrossTeamClientToGameMessage,
  ReqKickMemberClientToGameMessage,
  ReqLeaveCrossTeamClientToGameMessage,
  ReqStartCrossTeamZoneClientToGameMessage,
  type ResCrossTeamInfoGameToClinetMessage,
  type ResCrossTeamInvitePlayerGameToClinetMessage,
  type ResCrossTeamsForZoneModelGameToClinetMessage,
  type ResLeaveCrossTeamGameToClinetMessage,
} from './crossteamMessages';
import { EnumCrossteamType, IsTeamFull, type LobbyRequests, type LobbyTeam } from './lobbyTeams';

const { TYPE_KFDR, TYPE_LFDR } = EnumZoneType;
const { STATE_READY, TEAM_ALLOW } = EnumCrossteamType;
const anyTeamId = new Long(0);
const maxTeams = 30;

export interface Invitation {
  name: string | null;
  zoneModel: number;
  teamId: Long;
}

export interface LobbyDungeon {
  base: ZoneBasicInfo;
  detail: Q_zone;
  item: Q_raid | undefined;
}

/** The lobby of team dungeons, where teams of three gather. It also serves the dungeon of linked servers. */
export class CrossteamModMgr {
  myTeam: LobbyTeam | null = null;
  teamList: readonly LobbyTeam[] = [];
  /** The current or next dungeon of the player's team. */
  curzoneModelId = 0;
  isAutoRepeat = true;
  /** The player has pressed the ready button, so the lobby no longer sends "ready" automatically before this run. */
  isCancelReady = false;
  /**
   * The full team waits for the captain to start: it has finished a run already, or was full before the player opened the
   * lobby, such as at a login.
   */
  waitsForCaptain = false;
  /** The connection was lost or the lobby opened since the server last sent the team, which may have ended. */
  private _mayHaveLostTeam = false;
  readonly teamChanged = new Signal();
  readonly _zoneListData = new Map<number, LobbyDungeon>();
  /** The red dot: the player can still get rewards from a team dungeon today. */
  readonly mark = new Mark(() => !!Mgr.crosszone.remainCount);

  Reset(): void {
    this.teamList = [];
    this._zoneListData.clear();
  }

  OnLineLost(): void {
    this._mayHaveLostTeam = true;
  }

  get isInteam(): boolean {
    return this.myTeam !== null;
  }

  RequestZoneListData(): void {
    Mgr.zone.SendReqZoneBasicObtainToGameMessage(TYPE_KFDR);
  }

  HandleZoneListData(list: readonly ZoneBasicInfo[]): void {
    this._mayHaveLostTeam = true;
    for (const base of list) {
      const { zoneModelid: id } = base;
      const detail = Q_zone.Get(id);
      // The server may have newer dungeons than the client's tables.
      if (detail) this._zoneListData.set(id, { base, detail, item: Q_raid.Get(id) });
    }
    this.UpdateLobby();
  }

  UpdateLobby(): void {
    Mgr.uiMgr.GetPanelByType('DuorenPanelExt')?.UpdateSoon();
  }

  JugementTeamMaster(): boolean {
    const captain = this.myTeam?.memberinfo[0];
    return !!captain?.memberId.Equal(Mgr.player.mainPlayer.sid);
  }

  private _IsOwnTeam = ({ memberinfo }: LobbyTeam): boolean =>
    memberinfo.some(({ memberId }) => memberId.Equal(Mgr.player.mainPlayer.sid));

  /** Finds the player's team among the teams. If it isn't there, the player keeps the old one; null removes it. */
  _SetMyteam(teams: readonly LobbyTeam[] | null): void {
    const ownTeam = teams?.find(this._IsOwnTeam) ?? null;
    const isNew = !this.myTeam;
    if (!teams || ownTeam) {
      this.myTeam = ownTeam;
      this._mayHaveLostTeam = false;
    }
    if (ownTeam) Mgr.uiMgr.GetPanelByType('YaoqingMainExt')?.UpdateSoon();
    const wasFullElsewhere = isNew && !Mgr.uiMgr.IsPanelShowByName('DuorenPanelExt');
    this.waitsForCaptain = !!this.myTeam && IsTeamFull(this.myTeam) && (wasFullElsewhere || this.waitsForCaptain);
    this._OnTeamChanged();
  }

  private _OnTeamChanged(): void {
    this.teamChanged.Dispatch();
    this.UpdateLobby();
  }

  /** Shows the teams in the lobby. In a full list, a player whose team is missing has none any more. */
  SetTeams(teams: LobbyTeam[], isFullList: boolean): void {
    this.teamList = teams.sort((a, b) => a.memberinfo.length - b.memberinfo.length);
    this._SetMyteam(isFullList && !teams.some(this._IsOwnTeam) ? null : teams);
  }

  UpdateTeam(team: LobbyTeam): void {
    this.teamList = this.teamList.map((known) => (known.teamId.Equal(team.teamId) ? team : known));
    const hasLeft = this.myTeam?.teamId.Equal(team.teamId) && !this._IsOwnTeam(team);
    this._SetMyteam(hasLeft ? null : [team]);
  }

  /** Called when a battle server is ready for the team's run. `dungeonId` is 0 if the server doesn't name it. */
  OnRunReady(dungeonId: number): void {
    this.curzoneModelId = dungeonId || (this.myTeam?.zoneModelId ?? this.curzoneModelId);
    this.isCancelReady = false;
    Mgr.uiMgr.GetPanelByType('DuorenPanelExt')?.ClosePanel();
    Mgr.tips.cues.Withdraw('invitation');
  }

  ClearPlayerPanelInZone(): void {
    this._SetMyteam(null);
  }

  // Messages

  RecvResCrossTeamInfoGameToClinetMessage({ teamInfo }: ResCrossTeamInfoGameToClinetMessage): void {
    if (teamInfo.memberinfo.length) this.UpdateTeam(teamInfo);
  }

  RecvResCrossTeamsForZoneModelGameToClinetMessage({ teamInfo }: ResCrossTeamsForZoneModelGameToClinetMessage): void {
    const request = Mgr.msgMgr.requests.GetAnswered(ReqCrossTeamsForZoneModelClientToGameMessage);
    const isFullList =
      request?.type === 0 && request.zoneModelId === this.myTeam?.zoneModelId && teamInfo.length < request.num;
    this.SetTeams(teamInfo, this._mayHaveLostTeam && isFullList);
    Mgr.uiMgr.GetPanelByType('TeamPanelExt')?.quickPage?.SetCrossTeamData(teamInfo);
  }

  RecvResLeaveCrossTeamGameToClinetMessage({ playerid }: ResLeaveCrossTeamGameToClinetMessage): void {
    if (playerid.Equal(Mgr.player.mainPlayer.sid)) {
      // The next team starts with the lobby's automatic "ready" again.
      this.isCancelReady = false;
      this._SetMyteam(null);
    } else if (this.myTeam) {
      const memberinfo = this.myTeam.memberinfo.filter(({ memberId }) => !memberId.Equal(playerid));
      this.myTeam = { ...this.myTeam, memberinfo };
      this._OnTeamChanged();
    }
  }

  RecvResCrossTeamInvitePlayerGameToClinetMessage(message: ResCrossTeamInvitePlayerGameToClinetMessage): void {
    this.ShowInvitation(message);
  }

  ShowInvitation(invitation: Invitation): void {
    if (!Mgr.mainPlayer || Mgr.plugset.GetSysSetInfo().banInviteTeam || !Q_zone.Get(invitation.zoneModel)) return;
    const OpenCue = () => {
      const cue = Mgr.uiMgr.ShowPanelByType('YaoqingCueExt', PanelLayer.TOP);
      cue.SetInformation(invitation);
      return cue;
    };
    Mgr.tips.cues.Add('middle', `invitation ${invitation.teamId}`, OpenCue, true);
  }

  /** Joins a team after an invitation or a tap on a link in the chat. */
  AgreementInterface(
    { teamId, zoneModel }: { teamId: Long; zoneModel: number },
    isInvited: boolean,
    kind: number,
  ): void {
    if (kind === TYPE_LFDR) Mgr.zoneteam.SendReqZoneTeamJoinClientToGameMessage(teamId, STATE_READY);
    else if (kind === TYPE_KFDR) this.SendReqJoinCrossTeamClientToGameMessage(teamId, zoneModel, null, isInvited);
  }

  // Requests

  SendReqCrossTeamsForZoneModelClientToGameMessage(zoneModelId: number, startNum = 0, num = maxTeams, type = 0): void {
    Mgr.msgMgr.Send(new ReqCrossTeamsForZoneModelClientToGameMessage({ zoneModelId, startNum, num, type }));
  }

  SendReqCreateCrossTeamClientToGameMessage(zoneModelId: number, autoStart = TEAM_ALLOW): void {
    const autoLoop = Number(this.isAutoRepeat);
    Mgr.msgMgr.Send(new ReqCreateCrossTeamClientToGameMessage({ zoneModelId, autoLoop, autoStart, passWord: null }));
  }

  SendReqJoinCrossTeamClientToGameMessage(
    teamid: Long,
    zoneModelId: number,
    passWord: string | null = null,
    isInvited = false,
  ): void {
    const team = this.teamList.find(({ teamId }) => teamId.Equal(teamid));
    if (!isInvited && team?.needCheck) Mgr.tips.ShowNotice('只允许邀请玩家加入');
    else Mgr.msgMgr.Send(new ReqJoinCrossTeamClientToGameMessage({ teamid, zoneModelId, passWord }));
  }

  /** The player also leaves the run that is about to start. */
  SendReqLeaveCrossTeamClientToGameMessage(): void {
    Mgr.uiMgr.GetPanelByType('FubenTimeCueExt')?.Cancel(true);
    Mgr.msgMgr.Send(new ReqLeaveCrossTeamClientToGameMessage());
  }

  SendReqKickMemberClientToGameMessage(playerid: Long): void {
    Mgr.msgMgr.Send(new ReqKickMemberClientToGameMessage({ playerid }));
  }

  SendReqChangeStateClientToGameMessage(isReady: number, zoneModelId: number): void {
    if (isReady) this._SetDungeon(zoneModelId);
    Mgr.msgMgr.Send(new ReqChangeStateClientToGameMessage({ isReady, zoneModelId }));
  }

  private _SetDungeon(zoneId: number): void {
    this.curzoneModelId = this.myTeam?.zoneModelId ?? zoneId;
  }

  SendReqStartCrossTeamZoneClientToGameMessage(zoneModelId: number): void {
    this._SetDungeon(zoneModelId);
    Mgr.msgMgr.Send(new ReqStartCrossTeamZoneClientToGameMessage({ zoneModelId }));
  }

  SendReqInviteZoneNoticeClinetToGameMessage(): void {
    Mgr.msgMgr.Send(new ReqInviteZoneNoticeClinetToGameMessage());
  }

  SendReqChangeCrossTeamConfigToGameMessage(onlyInvite: number, autoStart: number): void {
    const autoLoop = Number(this.isAutoRepeat);
    Mgr.msgMgr.Send(new ReqChangeCrossTeamConfigToGameMessage({ onlyInvite, autoStart, autoLoop }));
  }

  SendReqCrossTeamInvitePlayerToGameMessage(invitePlayerId: Long): void {
    Mgr.msgMgr.Send(new ReqCrossTeamInvitePlayerToGameMessage({ invitePlayerId }));
  }

  readonly lobbyRequests: LobbyRequests = {
    RequestTeams: (zoneId, isOpenOnly) =>
      this.SendReqCrossTeamsForZoneModelClientToGameMessage(zoneId, 0, maxTeams, Number(isOpenOnly)),
    CreateTeam: (zoneId) => this.SendReqCreateCrossTeamClientToGameMessage(zoneId),
    JoinTeam: (team, zoneId) => this.SendReqJoinCrossTeamClientToGameMessage(team?.teamId ?? anyTeamId, zoneId),
    LeaveTeam: () => this.SendReqLeaveCrossTeamClientToGameMessage(),
    KickMember: (member) => this.SendReqKickMemberClientToGameMessage(member),
    SetReady: (isReady, zoneId) => this.SendReqChangeStateClientToGameMessage(Number(isReady), zoneId),
    StartRun: (zoneId) => this.SendReqStartCrossTeamZoneClientToGameMessage(zoneId),
    SetOptions: (isInvitedOnly, isAutoStart) =>
      this.SendReqChangeCrossTeamConfigToGameMessage(Number(isInvitedOnly), Number(isAutoStart)),
    InvitePlayer: (player) => this.SendReqCrossTeamInvitePlayerToGameMessage(player),
    AnnounceTeam: () => this.SendReqInviteZoneNoticeClinetToGameMessage(),
  };
}
