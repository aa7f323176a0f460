import type { Long } from '#engine/net/long';
import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { MUITableView, type TableCell, type TableSource } from '#engine/ui/base/tableView';
import type { ScenePlayer } from '#game/base/scene/obj/scenePlayer';
import { Mgr } from '#game/main/mgr';
import { TeamYaoqingPanel } from '#game/ui/team';
import { TeamEnum } from './teamEnum';
import type { ResMapSearchPlayerInfoClientMessage } from './teamMessages';
import { TeamYaoQingListExt } from './teamYaoQingListExt';

const { PANEL_FRIEND, PANEL_GROUP, PANEL_SEARCH, PANEL_TEAM_TEAM } = TeamEnum;
const [chosen, other] = [0xe5ffff, 0x3a2707];
const rowHeight = 86;
const emptyListTexts: Readonly<Record<number, string>> = {
  [PANEL_FRIEND]: '似乎没有可以帮助您的好友在线哦',
  [PANEL_GROUP]: '似乎没有可以帮助您的帮会成员在线哦',
  [PANEL_SEARCH]: '似乎没有可以帮助您的玩家在附近哦',
};

export interface Guest {
  id: Long;
  name: string | null;
  /** Undefined for a player on this map who isn't in sight. */
  job: number | undefined;
}

/** Players who can be invited. */
export class TeamYaoqingPanelExt extends TeamYaoqingPanel implements TableSource {
  override modelPanelType: number = MUIPanelModelType.ALPHABLACK;
  curSubType: number = PANEL_FRIEND;
  private _table!: MUITableView;
  private _guests: readonly Guest[] = [];
  /** Players on this map, as the server has answered. */
  private _around: readonly Guest[] = [];

  override Init(): void {
    super.Init();
    this._table = new MUITableView(this.imgBg.width, this.imgBg.height, this);
    this.imgBg.addChild(this._table);
    for (const [tab, button] of this._tabs)
      button.OnClick(() => {
        this.ChangePanel(tab);
        this._table.ScrollToTop();
      });
    this.btnClose.OnClick(() => {
      Mgr.uiMgr.HidePanel(this);
      Mgr.uiMgr.ShowPanelByType('TeamPanelExt').ChangePanel(PANEL_TEAM_TEAM);
    });
  }

  private get _tabs() {
    return [
      [PANEL_FRIEND, this.sbtnFriend, this.labFriend],
      [PANEL_GROUP, this.sbtnGroup, this.labGroup],
      [PANEL_SEARCH, this.sbtnSearch, this.labSearch],
    ] as const;
  }

  override OnShow(): void {
    super.OnShow();
    this.ChangePanel(this.curSubType);
    Mgr.uiMgr.HidePanelByType('TeamPanelExt');
    Mgr.uiMgr.HidePanelByType('TeamMemberInfoPanelExt');
  }

  ChangePanel(tab: number): void {
    for (const [key, button, words] of this._tabs) {
      button.SetButtonState(key === tab ? 'check' : 'uncheck');
      words.SetColor(key === tab ? chosen : other);
    }
    this.curSubType = tab;
    // The old list stays until the server answers for this map.
    if (tab !== PANEL_SEARCH) this.Update();
    // The list of friends online may have changed.
    if (tab === PANEL_FRIEND) Mgr.friend.SendReqFriendListInfoMessage();
    else if (tab === PANEL_SEARCH) Mgr.team.SendReqMapSearchPlayerInfoGameMessage();
    else if (Mgr.guild.isInGuild) Mgr.guild.SendReqGuildGetMemberListMessage();
  }

  private get _friends(): Guest[] {
    const friends = Mgr.friend.GetFriendList().Values();
    return friends.filter(({ state }) => state === 1).map(({ playerId: id, name, sex: job }) => ({ id, name, job }));
  }

  private get _members(): Guest[] {
    const members = Mgr.guild.guildMembers.Values();
    return members
      .filter(({ isOnline }) => isOnline === 1)
      .map(({ playerId: id, playerName: name, job }) => ({ id, name, job }));
  }

  /** Answer to a request of this tab. */
  ShowMapPlayerList({ mapplayerinfo }: ResMapSearchPlayerInfoClientMessage): void {
    if (this.curSubType !== PANEL_SEARCH) return;
    this._around = mapplayerinfo
      .filter(({ teamstate }) => teamstate === 0)
      .map(({ playerid: id, playername: name }) => {
        const job = Mgr.sceneObj.FindObject<ScenePlayer>(id.toGID())?.nJobId;
        return { id, name, job };
      });
    this.Update();
  }

  /** Removes players who have joined. */
  override Update(): void {
    const { curSubType: tab } = this;
    const guests = tab === PANEL_FRIEND ? this._friends : tab === PANEL_GROUP ? this._members : this._around;
    this._guests = guests.filter(({ id }) => !Mgr.team.IsTeamMember(id));
    this.imgModel.visible = !this._guests.length;
    this.labCue.SetText(tab === PANEL_GROUP && !Mgr.guild.isInGuild ? '您还没加入帮派' : emptyListTexts[tab]);
    this._table.ReloadData();
  }

  numberOfCellsInTableView = (): number => this._guests.length;
  tableCellSizeForIndex = () => ({ width: this.imgBg.width, height: rowHeight });

  tableCellAtIndex(table: MUITableView, index: number): TableCell {
    const cell = table.DequeueRow(TeamYaoQingListExt);
    cell.row.SetData(this._guests[index]);
    return cell;
  }
}
