import type { Long } from '#engine/net/long';
import { STATE_CHECK, STATE_UNCHECK } from '#engine/ui/base/checkBox';
import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { ScrollView } from '#engine/ui/base/scrollView';
import { Q_zone } from '#game/data/bean/zones';
import { Mgr } from '#game/main/mgr';
import type { ResGuildGetMemberListMessage } from '#game/module/guild/guildMessages';
import { EnumBriefType } from '#game/module/player/playerBriefs';
import type { ResPlayerBriefMessage } from '#game/module/player/playerMessages';
import type { PlayerBriefInfo } from '#game/module/player/playerRecords';
import type { ResMapSearchPlayerInfoClientMessage } from '#game/module/team/teamMessages';
import { YaoqingMain } from '#game/ui/zone/duorenfuben';
import { ParseUtil } from '#game/utils/parseUtil';
import { ShowRows } from '#game/utils/parts';
import { YaoqingListExt } from './yaoqingListExt';

const [nearbyList, guildList, friendList] = [0, 1, 2];
const rowGapPx = 4;

/** The maps of all dungeons. Players in dungeons can't be invited. */
let dungeonMaps: ReadonlySet<number> | null = null;
const IsDungeonMap = (mapId: number): boolean => {
  dungeonMaps ??= new Set(Q_zone.GetList().flatMap(({ q_mapid }) => ParseUtil.ReadList<number>(q_mapid)));
  return dungeonMaps.has(mapId);
};

/** The window where the captain invites players: from this map, from the guild, or friends. */
export class YaoqingMainExt extends YaoqingMain {
  override modelPanelType: number = MUIPanelModelType.BLUR;
  private _list!: ScrollView;
  private _currentIndex = nearbyList;
  private readonly _playersByList: (readonly PlayerBriefInfo[])[] = [[], [], []];

  override Init(): void {
    super.Init();
    this._list = new ScrollView(this.imgDikuang.width, this.imgDikuang.height);
    this.imgDikuang.addChild(this._list);
    this.btnShuaxin.OnClick(() => this.RequiestPlayerData());
    for (const [i, tab] of this._tabs.entries())
      tab.OnClick(() => {
        this._ChangeList(i);
        this._list.ScrollToTop();
      });
  }

  private get _tabs() {
    return [this.sbtnFujin, this.sbtnGuild, this.sbtnFriend];
  }

  override OnShow(): void {
    super.OnShow();
    this.RequiestPlayerData();
    this._ChangeList(this._currentIndex);
  }

  RequiestPlayerData(): void {
    Mgr.friend.SendReqFriendListInfoMessage();
    if (Mgr.guild.isInGuild) Mgr.guild.SendReqGuildGetMemberListMessage();
    Mgr.team.SendReqMapSearchPlayerInfoGameMessage();
  }

  /** Requests the records of the friends, whose list is already known. */
  RequestFriendBriefs(): void {
    const people = Mgr.friend.GetFriendList().Values();
    const invitableFriends = people.filter(({ state, mapId }) => state !== 0 && !IsDungeonMap(mapId));
    this._RequestBriefs(
      friendList,
      EnumBriefType.TEAM_INVISITE,
      invitableFriends.map(({ playerId }) => playerId),
    );
  }

  /** Returns false for the local player, and for players who already have a team in the lobby. */
  private _CanInvite = (id: Long): boolean => {
    const { myTeam, teamList } = Mgr.crossteam;
    const taken = [...(myTeam ? [myTeam] : []), ...teamList].flatMap(({ memberinfo }) => memberinfo);
    return !id.Equal(Mgr.player.mainPlayer.sid) && !taken.some(({ memberId }) => memberId.Equal(id));
  };

  private _RequestBriefs(list: number, kind: number, ids: readonly Long[]): void {
    const invitableIds = ids.filter(this._CanInvite);
    if (invitableIds.length) Mgr.player.SendReqPlayerBriefMessage(invitableIds, kind);
    else this._ShowPeople(list, []);
  }

  GetInvisiteGuildList({ memberList }: ResGuildGetMemberListMessage): void {
    const invitableMembers = memberList.filter(
      ({ isOnline, mapModelId }) => isOnline !== 0 && !IsDungeonMap(mapModelId),
    );
    this._RequestBriefs(
      guildList,
      EnumBriefType.TEAM_GUILD_INVISITE,
      invitableMembers.map(({ playerId }) => playerId),
    );
  }

  SetMapSearchedPlayerInfo({ mapplayerinfo }: ResMapSearchPlayerInfoClientMessage): void {
    // Members of the player's normal team can be invited, too.
    const invitablePlayers = mapplayerinfo.filter(
      ({ teamstate, playerid }) => teamstate === 0 || Mgr.team.IsTeamMember(playerid),
    );
    this._RequestBriefs(
      nearbyList,
      EnumBriefType.TEAM_MAP_INVISITE,
      invitablePlayers.map(({ playerid }) => playerid),
    );
  }

  SetInvisiteFriendList({ playerBriefs }: ResPlayerBriefMessage): void {
    this._ShowPeople(friendList, playerBriefs);
  }

  SetInvisiteGuildList({ playerBriefs }: ResPlayerBriefMessage): void {
    this._ShowPeople(guildList, playerBriefs);
  }

  SetInvisiteSearchedList({ playerBriefs }: ResPlayerBriefMessage): void {
    this._ShowPeople(nearbyList, playerBriefs);
  }

  private _ShowPeople(list: number, people: readonly PlayerBriefInfo[]): void {
    const neededLevel = Q_zone.Get(Mgr.crossteam.myTeam?.zoneModelId ?? 0)?.q_level ?? Number.POSITIVE_INFINITY;
    this._playersByList[list] = people.filter(
      ({ level, playerid }) => level >= neededLevel && this._CanInvite(playerid),
    );
    this._ChangeList(this._currentIndex);
  }

  private _ChangeList(index: number): void {
    this._currentIndex = index;
    for (const [i, tab] of this._tabs.entries()) tab.SetButtonState(i === index ? STATE_CHECK : STATE_UNCHECK);
    const people = this._playersByList[index];
    this.labCue.visible = !people.length;
    ShowRows(this._list, YaoqingListExt, people, (row, brief) => row.SetData(brief), 1, rowGapPx);
  }

  override Update(): void {
    this.RequiestPlayerData();
  }
}
