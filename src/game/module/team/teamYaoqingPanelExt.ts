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

export interface Guest {
  id: Long;
  name: string | null;
  job: number;
}

const JobOf = (id: Long): number => Mgr.sceneObj.FindObject<ScenePlayer>(id.toGID())?.nJobId ?? 1;

/** Whom one can ask to come along. */
export class TeamYaoqingPanelExt extends TeamYaoqingPanel implements TableSource {
  override modelPanelType: number = MUIPanelModelType.ALPHABLACK;
  curSubType: number = PANEL_FRIEND;
  private _table!: MUITableView;
  private _guests: readonly Guest[] = [];

  override Init(): void {
    super.Init();
    this._table = new MUITableView(this.imgBg.width, this.imgBg.height, this);
    this.imgBg.addChild(this._table);
    for (const [tab, button] of this._tabs) button.OnClick(() => this.ChangePanel(tab));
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
    if (tab === PANEL_FRIEND) this.ShowFriendList();
    else if (tab === PANEL_GROUP) this.ShowGuildMemberList();
    else Mgr.team.SendReqMapSearchPlayerInfoGameMessage();
  }

  ShowFriendList(): void {
    const friends = Mgr.friend.GetFriendList().Values();
    this._Show(
      friends.filter(({ state }) => state === 1).map(({ playerId: id, name, sex: job }) => ({ id, name, job })),
      '似乎没有可以帮助您的好友在线哦',
    );
  }

  ShowGuildMemberList(): void {
    const members = Mgr.guild.guildMembers.Values();
    this._Show(
      members
        .filter(({ isOnline }) => isOnline === 1)
        .map(({ playerId: id, playerName: name, job }) => ({ id, name, job })),
      Mgr.guild.isInGuild ? '似乎没有可以帮助您的帮会成员在线哦' : '您还没加入帮派',
    );
  }

  /** The answer for who has asked on this tab. */
  ShowMapPlayerList({ mapplayerinfo }: ResMapSearchPlayerInfoClientMessage): void {
    if (this.curSubType !== PANEL_SEARCH) return;
    this._Show(
      mapplayerinfo
        .filter(({ teamstate }) => teamstate === 0)
        .map(({ playerid: id, playername: name }) => ({ id, name, job: JobOf(id) })),
      '似乎没有可以帮助您的玩家在附近哦',
    );
  }

  private _Show(guests: readonly Guest[], otherwise: string): void {
    this._guests = guests;
    this.labCue.SetText(otherwise);
    this.Update();
  }

  /** Who has come along meanwhile needn't be asked. */
  override Update(): void {
    this._guests = this._guests.filter(({ id }) => !Mgr.team.IsTeamMember(id));
    this.imgModel.visible = !this._guests.length;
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
