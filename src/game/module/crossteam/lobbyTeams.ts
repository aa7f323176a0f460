import type { Long } from '#engine/net/long';
import type { ScenePlayer } from '#game/base/scene/obj/scenePlayer';
import { Mgr } from '#game/main/mgr';
import type { CrossTeamInfo } from './crossteamMessages';

/** The one dungeon of linked servers, and the constant that tells what it brings. */
export const [linkedDungeon, linkedReward] = [9001, 1045];

/** The captain's post is 0; a full team has three. */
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

/** A team before its dungeon, of whichever kind; the captain comes first. */
export type LobbyTeam = Pick<CrossTeamInfo, 'teamId' | 'zoneModelId' | 'needCheck' | 'autoStart'> & {
  /** 0: its captain won't set out again. */
  autoLoop?: number;
  memberinfo: readonly LobbyMember[];
};

/** What the lobby asks of the servers; each kind of dungeon has words of its own for it. */
export interface LobbyWays {
  Ask(zone: number, isOpenOnly: boolean): void;
  Create(zone: number): void;
  /** Without a team: whichever has room. */
  Join(team: LobbyTeam | null, zone: number, isReady: boolean): void;
  Leave(): void;
  Kick(member: Long): void;
  SetReady(isReady: boolean, zone: number): void;
  Start(zone: number): void;
  SetOptions(isInvitedOnly: boolean, isAutoStart: boolean): void;
  Invite(player: Long): void;
  Call(): void;
}

/** A captain's post hides what he is; whoever knows him tells. */
export function ClassOf({ memberId, job }: LobbyMember): number {
  const { sid, job: own } = Mgr.player.mainPlayer;
  if (job) return job;
  if (memberId.Equal(sid)) return own;
  const seen = Mgr.sceneObj.FindObject<ScenePlayer>(memberId.toGID())?.nJobId;
  return seen || Mgr.guild.guildMembers.Get(memberId.toString())?.job || 1;
}

export const IsFull = ({ memberinfo }: LobbyTeam): boolean => memberinfo.length >= EnumCrossteamType.TEAM_MEM_NUMBER;
