import type { MUIButton } from '#engine/ui/base/button';
import type { MUICheckBox } from '#engine/ui/base/checkBox';
import type { MUILabel } from '#engine/ui/base/label';
import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { TabPages } from '#engine/ui/base/tabPages';
import { EnumResline } from '#game/data/enumResline';
import { Mgr } from '#game/main/mgr';
import type { ReslineDataInfo } from '#game/module/resline/reslineMessages';
import { OtherRolePanel } from '#game/ui/player';
import { GuildPowersOver, officeAfter } from './guildPowers';
import { OtherRoleItem2Ext } from './otherRoleItem2Ext';
import { OtherRoleItemExt } from './otherRoleItemExt';
import { EnumDetails } from './playerBriefs';
import { rolePage } from './playerMarks';
import type { PlayerBriefInfo } from './playerRecords';

const { HORSE, GUANGWU, DRAGON, SHUTONG, BAOQI } = EnumResline;
const { OPEN_MODE_NORMAL, OPEN_MODE_GUILD_MEMBER, POWER_ADD_FRIEND, POWER_COMBAT_POWER, POWER_GUILD_TCBP } =
  EnumDetails;
const [chosenColor, otherColor] = [0xfff8e8, 0xcdbfa5];

/** Another player: himself and what grows with him, and what can be done to him. */
export class OtherRolePanelExt extends OtherRolePanel {
  override modelPanelType: number = MUIPanelModelType.BLUR;
  _roleBriefInfo: PlayerBriefInfo | null = null;
  _openMode: string = OPEN_MODE_NORMAL;
  private _lines = new Map<number, ReslineDataInfo>();
  private _pages!: TabPages;
  private _tabs: (readonly [type: number, tab: MUICheckBox, words: MUILabel])[] = [];
  private _slots: { x: number; y: number }[] = [];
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
    this._slots = this._tabs.map(([, { x, y }]) => ({ x, y }));
    this._pages = new TabPages(
      this.imgBg,
      this._tabs.map(([type, tab]) => [
        type,
        tab,
        () => (type === rolePage ? new OtherRoleItemExt() : new OtherRoleItem2Ext()),
      ]),
      { turned: () => this._Fill() },
    );
    this._buttons = [this.btnAddFriend, this.btnShanrang, this.btnRenming, this.btnChezhi, this.btnOut, this.btnDuibi];
    for (const [i, button] of this._buttons.entries()) button.OnClick(() => this._Act(this._actions[i]));
  }

  SetData(brief: PlayerBriefInfo, openMode: string): void {
    this._roleBriefInfo = brief;
    this._openMode = openMode;
    this._lines = new Map(brief.reslineInfo.map((line) => [line.reslineType, line]));
    this._ShowActions();
    this._ShowTabs();
    if (this._pages.current === rolePage) this._Fill();
    else this._pages.Show(rolePage);
  }

  /** Without gaps: himself, and each line that he has begun. */
  private _ShowTabs(): void {
    let place = 0;
    for (const [type, tab] of this._tabs) {
      tab.visible = type === rolePage || (this._lines.get(type)?.reslineModelId ?? 0) > 0;
      if (tab.visible) tab.setPosition(this._slots[place].x, this._slots[place++].y);
    }
  }

  /** A guildmate may have another office by now, or none. */
  override Update(): void {
    if (this._openMode !== OPEN_MODE_GUILD_MEMBER || !this._roleBriefInfo) return;
    if (Mgr.guild.guildMembers.ContainsKey(this._roleBriefInfo.playerid.toString())) this._ShowActions();
    else Mgr.uiMgr.HidePanel(this);
  }

  private _Fill(): void {
    const { current, page } = this._pages;
    for (const [type, , words] of this._tabs) words.SetColor(type === current ? chosenColor : otherColor);
    if (!this._roleBriefInfo) return;
    if (page instanceof OtherRoleItemExt) page.SetData(this._roleBriefInfo);
    else if (page instanceof OtherRoleItem2Ext) page.SetData(this._lines.get(current!)!, this._roleBriefInfo.job);
  }

  // What can be done to him

  private _ActionsFor(brief: PlayerBriefInfo): readonly string[] {
    if (this._openMode === OPEN_MODE_NORMAL)
      return [...(Mgr.friend.IsFriend(brief.playerid) ? [] : [POWER_ADD_FRIEND]), POWER_COMBAT_POWER];
    if (this._openMode !== OPEN_MODE_GUILD_MEMBER) return [];
    return [...(Mgr.friend.IsFriend(brief.playerid) ? [] : [POWER_ADD_FRIEND]), ...GuildPowersOver(brief)];
  }

  private _ShowActions(): void {
    this._actions = this._ActionsFor(this._roleBriefInfo!);
    for (const [i, button] of this._buttons.entries()) {
      button.visible = i < this._actions.length;
      if (button.visible) button.SetTitleText(this._actions[i]);
    }
  }

  private _Act(action: string): void {
    const brief = this._roleBriefInfo!;
    if (action === POWER_ADD_FRIEND) Mgr.friend.SendReqApplyFriendMessage(brief.playerid);
    else if (action === POWER_COMBAT_POWER) Mgr.uiMgr.ShowPanelByType('PHBDuiBiExt').InitPlayerInfo(brief);
    else if (action === POWER_GUILD_TCBP) Mgr.guild.SendReqGuildDeleteMemberMessage(brief.playerid);
    else Mgr.guild.SendReqGuildChangePowerLevelMessage(brief.playerid, officeAfter[action]!);
  }
}
