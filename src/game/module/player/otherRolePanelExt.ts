import { EscapeMarkup } from '#engine/common/markup';
import type { MUIButton } from '#engine/ui/base/button';
import type { MUICheckBox } from '#engine/ui/base/checkBox';
import type { MUILabel } from '#engine/ui/base/label';
import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { TabPages } from '#engine/ui/base/tabPages';
import { EnumResline } from '#game/data/enumResline';
import { Mgr } from '#game/main/mgr';
import type { ReslineDataInfo } from '#game/module/resline/reslineMessages';
import { OtherRolePanel } from '#game/ui/player';
import { TextUtil } from '#game/utils/textUtil';
import { GuildActionsFor, officeByAction } from './guildPowers';
import { OtherRoleItem2Ext } from './otherRoleItem2Ext';
import { OtherRoleItemExt } from './otherRoleItemExt';
import { EnumDetails } from './playerBriefs';
import { rolePage } from './playerMarks';
import type { PlayerBriefInfo } from './playerRecords';

const { HORSE, GUANGWU, DRAGON, SHUTONG, BAOQI } = EnumResline;
const { OPEN_MODE_NORMAL, OPEN_MODE_GUILD_MEMBER, POWER_ADD_FRIEND, POWER_COMBAT_POWER } = EnumDetails;
const { POWER_GUILD_BZCR, POWER_GUILD_TCBP } = EnumDetails;
/** Asked before an action that can't be undone. */
const confirmTextByAction: Readonly<Record<string, string>> = {
  [POWER_GUILD_BZCR]: '把帮主之位让给{1}？此后帮会由他做主，无法收回。',
  [POWER_GUILD_TCBP]: '将{1}踢出帮派？他在帮会的职位随之失去。',
};
const [chosenTabColor, otherTabColor] = [0xfff8e8, 0xcdbfa5];

/** Another player's window: the role, its growth lines, and what the player can do with it. */
export class OtherRolePanelExt extends OtherRolePanel {
  override modelPanelType: number = MUIPanelModelType.BLUR;
  _roleBriefInfo: PlayerBriefInfo | null = null;
  _openMode: string = OPEN_MODE_NORMAL;
  private _lines = new Map<number, ReslineDataInfo>();
  private _pages!: TabPages;
  private _tabs: (readonly [type: number, tab: MUICheckBox, words: MUILabel])[] = [];
  private _tabPositions: { x: number; y: number }[] = [];
  private _buttons: MUIButton[] = [];
  private _actions: readonly string[] = [];

  override Init(): void {
    super.Init();
    this._tabs = [
      [rolePage, this.sbtnRole, this.labJiaose],
      [HORSE, this.sbtnRide, this.labRide],
      [GUANGWU, this.sbtnGuangWu, this.labGuangWu],
      [DRAGON, this.sbtnWing, this.labWing],
      [SHUTONG, this.sbtnShuTong, this.labShuTong],
      [BAOQI, this.sbtnBaoqi, this.labBaoqi],
    ];
    this._tabPositions = this._tabs.map(([, { x, y }]) => ({ x, y }));
    this._pages = new TabPages(
      this.imgBg,
      this._tabs.map(([type, tab]) => [
        type,
        tab,
        () => (type === rolePage ? new OtherRoleItemExt() : new OtherRoleItem2Ext()),
      ]),
      { beforeShow: () => this._ShowPage(), keepsOpenPage: true },
    );
    this._buttons = [this.btnAddFriend, this.btnShanrang, this.btnRenming, this.btnChezhi, this.btnOut, this.btnDuibi];
    for (const [i, button] of this._buttons.entries()) button.OnClick(() => this._OnAction(this._actions[i]));
  }

  SetData(brief: PlayerBriefInfo, openMode: string): void {
    this._roleBriefInfo = brief;
    this._openMode = openMode;
    this._actions = [];
    this._lines = new Map(brief.reslineInfo.map((line) => [line.reslineType, line]));
    this._ShowActions();
    this._ShowTabs();
    this._pages.ShowAgain(rolePage);
  }

  /** Shows tabs for the role and its active growth lines, without gaps. */
  private _ShowTabs(): void {
    let positionIndex = 0;
    for (const [type, tab] of this._tabs) {
      tab.visible = type === rolePage || (this._lines.get(type)?.reslineModelId ?? 0) > 0;
      if (tab.visible) tab.setPosition(this._tabPositions[positionIndex].x, this._tabPositions[positionIndex++].y);
    }
  }

  /** Called when the role may have become a friend, or may have another office in the guild. */
  override Update(): void {
    const brief = this._roleBriefInfo;
    if (!brief) return;
    const isGuildmate = Mgr.guild.guildMembers.ContainsKey(brief.playerid.toString());
    if (this._openMode === OPEN_MODE_GUILD_MEMBER && !isGuildmate) Mgr.uiMgr.HidePanel(this);
    else this._ShowActions();
  }

  private _ShowPage(): void {
    const { current, page } = this._pages;
    for (const [type, , label] of this._tabs) label.SetColor(type === current ? chosenTabColor : otherTabColor);
    if (!this._roleBriefInfo) return;
    if (page instanceof OtherRoleItemExt) page.SetData(this._roleBriefInfo);
    else if (page instanceof OtherRoleItem2Ext) page.SetData(this._lines.get(current!)!, this._roleBriefInfo.job);
  }

  // Actions

  private _ActionsFor(brief: PlayerBriefInfo): readonly string[] {
    const isFriendOrSelf = Mgr.friend.IsFriend(brief.playerid) || brief.playerid.Equal(Mgr.player.mainPlayer.sid);
    const friendActions = isFriendOrSelf ? [] : [POWER_ADD_FRIEND];
    if (this._openMode === OPEN_MODE_NORMAL) return [...friendActions, POWER_COMBAT_POWER];
    return this._openMode === OPEN_MODE_GUILD_MEMBER ? [...friendActions, ...GuildActionsFor(brief)] : [];
  }

  /**
   * Returns the actions in the order of the buttons. An action keeps its button while the window is open, so that a tap
   * never hits another one.
   */
  private _AssignButtons(actions: readonly string[]): readonly string[] {
    const arrangedActions = this._actions.map((action) => (actions.includes(action) ? action : ''));
    for (const action of actions) {
      if (arrangedActions.includes(action)) continue;
      const freeIndex = arrangedActions.indexOf('');
      arrangedActions[freeIndex < 0 ? arrangedActions.length : freeIndex] = action;
    }
    return arrangedActions;
  }

  private _ShowActions(): void {
    this._actions = this._AssignButtons(this._ActionsFor(this._roleBriefInfo!));
    for (const [i, button] of this._buttons.entries()) {
      button.visible = !!this._actions[i];
      if (button.visible) button.SetTitleText(this._actions[i]);
    }
  }

  private _OnAction(action: string): void {
    const brief = this._roleBriefInfo!;
    if (action === POWER_ADD_FRIEND) Mgr.friend.SendReqApplyFriendMessage(brief.playerid);
    else if (action === POWER_COMBAT_POWER) Mgr.uiMgr.ShowPanelByType('PHBDuiBiExt').InitPlayerInfo(brief);
    else if (confirmTextByAction[action])
      Mgr.tips.AskPlayer(TextUtil.FormatStr(confirmTextByAction[action], [EscapeMarkup(brief.playerName)]), () =>
        this._ChangeOffice(action, brief),
      );
    else this._ChangeOffice(action, brief);
  }

  private _ChangeOffice(action: string, { playerid }: PlayerBriefInfo): void {
    if (action === POWER_GUILD_TCBP) Mgr.guild.SendReqGuildDeleteMemberMessage(playerid);
    else Mgr.guild.SendReqGuildChangePowerLevelMessage(playerid, officeByAction[action]!);
  }
}
