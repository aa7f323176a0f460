import { Long } from '#engine/net/long';
import { Mgr } from '#game/main/mgr';
import { CrossTeamInfo, CrossTeamMemberInfo } from '#game/module/crossteam/crossteamMessages';
import { FriendRelationInfo } from '#game/module/friend/friendMessages';
import { ResPlayerBriefMessage } from '#game/module/player/playerMessages';
import { PlayerAppearanceInfo, PlayerBriefInfo } from '#game/module/player/playerRecords';
import { TeamEnum } from '#game/module/team/teamEnum';
import {
  MapPlayerInfo,
  MapTeamInfo,
  ResApplyClientMessage,
  ResInviteTeamMessage,
  ResMapSearchPlayerInfoClientMessage,
  ResTeamInfoMessage,
  ResTeamSynMemberinfoClientMessage,
  TeamInfo,
  TeamMemberBriefInfo,
  TeamMemberInfo,
} from '#game/module/team/teamMessages';
import type { TeamQuickTeamPanelExt } from '#game/module/team/teamQuickTeamPanelExt';
import type { TeamTeamPanelExt } from '#game/module/team/teamTeamPanelExt';
import { patch } from '../../../test/patch.ts';
import type { Entries } from '../page';
import { createMany, loadAtlases, setMeasuredAction } from '../sampling';
import hud from './hud';
import map from './map';

const { PANEL_TEAM_TEAM, PANEL_TEAM_QUICK_TEAM, PANEL_TEAM_APPLY, PANEL_SEARCH } = TeamEnum;
const teamId = new Long(1);

const people = [
  ['一剑霜寒', 1, 118, 2, 3],
  ['月下仙', 2, 114, 4, 3],
  ['夜行人', 1, 109, 1, 2],
  ['红袖添香', 2, 96, 0, 1],
  ['斗笠客', 1, 92, 0, 0],
  ['梅花三弄', 2, 88, 0, 0],
  ['醉卧长亭', 1, 71, 0, 0],
] as const;

function memberInfo(i: number): TeamMemberInfo {
  const [memberName, job, memberLevel, armorId, weaponRideid] = people[i];
  const appearanceInfo = new PlayerAppearanceInfo({ job, armorId, weaponRideid });
  return new TeamMemberInfo({ memberId: new Long(i + 1), memberName, memberLevel, maxhp: 100, appearanceInfo });
}

/** Sets the player's team. The first of `people` is the player. */
function setTeam(...personIndexes: number[]): void {
  Mgr.team.Reset();
  patch(Mgr.player.mainPlayer, { sid: new Long(1), name: people[0][0], job: people[0][1] });
  if (personIndexes.length)
    Mgr.team.RecvResTeamInfoMessage(
      new ResTeamInfoMessage({ teamInfo: new TeamInfo({ teamId, memberinfo: personIndexes.map(memberInfo) }) }),
    );
}

async function openTeamWindow(kind?: number) {
  await loadAtlases('ground-camp', 'ground-campfire', 'duiwu', 'haoyou', 'zhujiemian');
  const panel = Mgr.uiMgr.ShowPanelByType('TeamPanelExt');
  if (kind) panel.ChangePanel(kind);
  const playerBriefs = people.map(
    ([playerName, job, level, armorShowId], i) =>
      new PlayerBriefInfo({ playerid: new Long(i + 1), playerName, job, level, armorShowId }),
  );
  panel.SetBriefs(new ResPlayerBriefMessage({ playerBriefs }));
  return panel;
}

async function openInvitationWindow() {
  await loadAtlases('duiwu', 'haoyou', 'zhujiemian');
  const background = await map.village();
  return { background, panel: Mgr.uiMgr.ShowPanelByType('TeamYaoqingPanelExt') };
}

export default {
  async withoutTeam() {
    setTeam();
    await openTeamWindow();
    return undefined;
  },
  async twoMembers() {
    setTeam(0, 1);
    await openTeamWindow(PANEL_TEAM_TEAM);
    return undefined;
  },
  async threeMembers() {
    setTeam(1, 0, 2);
    await openTeamWindow(PANEL_TEAM_TEAM);
    return undefined;
  },
  async announcement() {
    setTeam(0, 1);
    const page = (await openTeamWindow(PANEL_TEAM_TEAM)).curSubPanel as TeamTeamPanelExt;
    Mgr.uiMgr.ShowPanelByType('TeamHanhuaExt').StandOver(page.btnKuaisu);
    return undefined;
  },
  async applicants() {
    setTeam(0);
    for (const i of [3, 4, 5, 6])
      Mgr.team.RecvResApplyClientMessage(new ResApplyClientMessage({ teamid: teamId, newmemberinfo: memberInfo(i) }));
    await openTeamWindow(PANEL_TEAM_APPLY);
    return undefined;
  },
  async withoutApplicants() {
    setTeam(0);
    await openTeamWindow(PANEL_TEAM_APPLY);
    return undefined;
  },
  async invitation() {
    setTeam(0);
    const friends = Mgr.friend.GetFriendList();
    friends.Clear();
    for (const [i, [name, sex]] of people.entries())
      if (i) friends.Put(`${i}`, new FriendRelationInfo({ playerId: new Long(i + 1), name, sex, state: 1 }));
    return (await openInvitationWindow()).background;
  },
  async nobodyNear() {
    setTeam(0);
    const { background, panel } = await openInvitationWindow();
    panel.ChangePanel(PANEL_SEARCH);
    panel.ShowMapPlayerList(new ResMapSearchPlayerInfoClientMessage());
    const mapplayerinfo = createMany(100, (i) => new MapPlayerInfo({ playerid: new Long(i + 2), playername: `${i}` }));
    setMeasuredAction(() => panel.ShowMapPlayerList(new ResMapSearchPlayerInfoClientMessage({ mapplayerinfo })));
    return background;
  },
  /** The dialog that an invited player sees. */
  async invitedPlayer() {
    const background = await map.village();
    Mgr.team.RecvResInviteTeamMessage(new ResInviteTeamMessage({ playerName: people[1][0], teamId }));
    return background;
  },
  async quickTeam() {
    setTeam();
    const page = (await openTeamWindow(PANEL_TEAM_QUICK_TEAM)).curSubPanel as TeamQuickTeamPanelExt;
    page.SetCurMap(
      people.slice(1, 5).map(([captainname], i) => new MapTeamInfo({ captainname, teamnum: (i % 2) + 1 })),
    );
    const teams = createMany(60, (i) => new CrossTeamInfo({ memberinfo: [new CrossTeamMemberInfo({ name: `${i}` })] }));
    setMeasuredAction(() => page.SetCrossTeamData(teams));
    return undefined;
  },
  async member() {
    setTeam(0, 1, 2);
    await openTeamWindow(PANEL_TEAM_TEAM);
    const panel = Mgr.uiMgr.ShowPanelByType('TeamMemberInfoPanelExt');
    const playerid = new Long(2);
    panel.SetData(playerid);
    const [playerName, job, level] = people[1];
    panel.SetPlayerBriefMsg(new PlayerBriefInfo({ playerid, playerName, job, level, fightpower: 941_807 }));
    return undefined;
  },
  /** The members' cards on the main screen, with the menu of one member. */
  async cards() {
    await loadAtlases('duiwu');
    const background = await hud.main();
    setTeam(0, 1, 2);
    Mgr.uiMgr.HidePanelByType('TeamPanelExt');
    const teamMemberBriefInfolist = [100, 64, 18].map(
      (hp, i) => new TeamMemberBriefInfo({ memberId: new Long(i + 1), hp }),
    );
    Mgr.team.RecvResTeamSynMemberinfoClientMessage(new ResTeamSynMemberinfoClientMessage({ teamMemberBriefInfolist }));
    Mgr.task._taskTrackPanel!._headers[1].HandleSelfTouchEvent();
    return background;
  },
} satisfies Entries;
