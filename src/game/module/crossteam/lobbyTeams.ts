import type { Long } from '#engine/net/long';
import type { ScenePlayer } from '#game/base/scene/obj/scenePlayer';
import { Mgr } from '#game/main/mgr';
import type { CrossTeamInfo } from './crossteamMessages';

/** The only dungeon of linked servers, and the row of `Q_global` with its reward. */
export const linkedDungeonId = 9001;
export const linkedRewardRowId = 1045;

/** Constants of the messages: values of a member's `job` and `isReady`, of a team's options, and the size of a team. */
export const EnumCrossteamType = {
  TEAM_CAPTAIN: 0,
  STATE_READY: 1,
  STATE_READY_NOT: 0,
  TEAM_MEM_NUMBER: 3,
  TEAM_ALLOW: 1,
  TEAM_NOY_ALLOW: 0,
} as const;

export interface LobbyMember {
  memberId: Long;
  name: string | null;
  job: number;
  level: number;
  fightPower: number | Long;
  isReady: number;
}

/** A team in the lobby, for either kind of team dungeon. The captain is the first member. */
export type LobbyTeam = Pick<CrossTeamInfo, 'teamId' | 'zoneModelId' | 'needCheck' | 'autoStart'> & {
  /** With `unpaidTeamRuns`, 0 means that the captain won't start another run. */
  autoLoop?: number;
  /** The team is for the dungeon of the linked servers. */
  isLinked?: boolean;
  memberinfo: readonly LobbyMember[];
};

/** The lobby's requests. Each kind of team dungeon has its own messages for them. */
export interface LobbyRequests {
  RequestTeams(zoneId: number, isOpenOnly: boolean): void;
  CreateTeam(zoneId: number): void;
  /** Without a team, the server chooses one with a free place. */
  JoinTeam(team: LobbyTeam | null, zoneId: number, isReady: boolean): void;
  LeaveTeam(): void;
  KickMember(member: Long): void;
  SetReady(isReady: boolean, zoneId: number): void;
  StartRun(zoneId: number): void;
  SetOptions(isInvitedOnly: boolean, isAutoStart: boolean): void;
  InvitePlayer(player: Long): void;
  AnnounceTeam(): void;
}

/** Returns the member's profession if the player is in sight or in the same guild, else 1. `job` has the position. */
export function ProfessionOf({ memberId }: LobbyMember): number {
  const { sid, job: ownJob } = Mgr.player.mainPlayer;
  if (memberId.Equal(sid)) return ownJob;
  const jobOnMap = Mgr.sceneObj.FindObject<ScenePlayer>(memberId.toGID())?.nJobId;
  return jobOnMap || Mgr.guild.guildMembers.Get(memberId.toString())?.job || 1;
}

export const IsTeamFull = ({ memberinfo }: LobbyTeam): boolean =>
  memberinfo.length >= EnumCrossteamType.TEAM_MEM_NUMBER;

/** Returns true if the team is full and all its members are ready. */
export const IsTeamReady = (team: LobbyTeam | null): boolean =>
  !!team && IsTeamFull(team) && team.memberinfo.every(({ isReady }) => isReady === EnumCrossteamType.STATE_READY);
