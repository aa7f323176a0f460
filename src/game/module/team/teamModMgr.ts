import { HashMap } from '#engine/common/hashMap';
import type { Long } from '#engine/net/long';
import { Mgr } from '#game/main/mgr';
import { Mark } from '#game/utils/mark';
import {
  ReqApplyGameSelectMessage,
  ReqAppointGameMessage,
  ReqCreateTeamMessage,
  ReqDismissTeamToGameMessage,
  ReqInviteTeamMessage,
  ReqInviteTeamSelectMessage,
  ReqJoinTeamMessage,
  ReqKickTeamMessage,
  ReqLeaveTeamMessage,
  ReqMapSearchPlayerInfoGameMessage,
  ReqMapSearchTeamInfoGameMessage,
  type TeamInfo,
  type TeamMemberInfo,
} from './teamMessages';

/** With whom the player goes; the first member leads. */
export class TeamModMgr {
  leaderId: Long | null = null;
  /** Nothing while he has none. */
  teamInfo: TeamInfo | null = null;
  /** Who would like to come along, by his id. */
  applyList = new HashMap<TeamMemberInfo>();
  /** He has one; whoever changes it says so. */
  readonly bond = new Mark(() => !!this.teamInfo);
  readonly teamTopPlayerNum = 3;
  /** The player goes where the team's leader goes. */
  followState = false;
  lastActiveTime = 0;

  IsTeamMember(playerId: Long | null | undefined): boolean {
    return !!playerId && !!this.teamInfo?.memberinfo.some(({ memberId }) => memberId.Equal(playerId));
  }

  SendReqCreateTeamMessage(): void {
    Mgr.msgMgr.Send(new ReqCreateTeamMessage());
  }

  SendReqJoinTeamMessage(teamid: Long): void {
    Mgr.msgMgr.Send(new ReqJoinTeamMessage({ teamid }));
  }

  /** 1: he wants to. */
  SendReqLeaveTeamMessage(type = 1): void {
    Mgr.msgMgr.Send(new ReqLeaveTeamMessage({ type }));
  }

  SendReqDismissTeamToGameMessage(): void {
    Mgr.msgMgr.Send(new ReqDismissTeamToGameMessage());
  }

  /** 1 agrees, here and below. */
  SendReqApplyGameSelectMessage(teamid: Long, playerid: Long, select: number): void {
    Mgr.msgMgr.Send(new ReqApplyGameSelectMessage({ teamid, playerid, select }));
  }

  SendReqInviteTeamSelectMessage(teamid: Long, select: number): void {
    Mgr.msgMgr.Send(new ReqInviteTeamSelectMessage({ teamid, select }));
  }

  SendReqKickTeamMessage(playerid: Long): void {
    Mgr.msgMgr.Send(new ReqKickTeamMessage({ playerid }));
  }

  SendReqInviteTeamMessage(playerid: Long): void {
    Mgr.msgMgr.Send(new ReqInviteTeamMessage({ playerid }));
  }

  SendReqAppointGameMessage(teamid: Long, playerid: Long): void {
    Mgr.msgMgr.Send(new ReqAppointGameMessage({ teamid, playerid }));
  }

  SendReqMapSearchTeamInfoGameMessage(searchcontent: string | null = null): void {
    Mgr.msgMgr.Send(new ReqMapSearchTeamInfoGameMessage({ searchcontent }));
  }

  SendReqMapSearchPlayerInfoGameMessage(searchcontent: string | null = null): void {
    Mgr.msgMgr.Send(new ReqMapSearchPlayerInfoGameMessage({ searchcontent }));
  }
}
