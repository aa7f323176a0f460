import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { TabPages } from '#engine/ui/base/tabPages';
import { Mgr } from '#game/main/mgr';
import type { ResPlayerBriefMessage } from '#game/module/player/playerMessages';
import { TeamPanel } from '#game/ui/team';
import { TeamEnum } from './teamEnum';
import type { TeamQuickTeamPanelExt } from './teamQuickTeamPanelExt';
import type { TeamTeamPanelExt } from './teamTeamPanelExt';

const { PANEL_TEAM_CREATE, PANEL_TEAM_TEAM, PANEL_TEAM_QUICK_TEAM, PANEL_TEAM_APPLY } = TeamEnum;
const titles: Readonly<Record<number, string>> = { [PANEL_TEAM_APPLY]: '申请', [PANEL_TEAM_QUICK_TEAM]: '调整' };
const [chosen, other] = [0xffffff, 0xcbb386];

/** The team window: the own team, or a list of teams to join. */
export class TeamPanelExt extends TeamPanel {
  override modelPanelType: number = MUIPanelModelType.BLUR;
  private _pages!: TabPages;

  override Init(): void {
    super.Init();
    this._pages = new TabPages(
      this.imgBg,
      [
        [PANEL_TEAM_CREATE, null, 'TeamCreatePanelExt'],
        [PANEL_TEAM_TEAM, this.sbtnTeam, 'TeamTeamPanelExt'],
        [PANEL_TEAM_QUICK_TEAM, null, 'TeamQuickTeamPanelExt'],
        [PANEL_TEAM_APPLY, this.sbtnApply, 'TeamShenqingPanelExt'],
      ],
      { beforeShow: () => this._ShowTabs() },
    );
    Mgr.team.applyMark.ShowOnDot(this.imgWarn);
    this.btnClose.OnClick(() => {
      Mgr.uiMgr.HidePanel(this);
      Mgr.uiMgr.HidePanelByType('TeamMemberInfoPanelExt');
    });
  }

  get curSubType(): number | null {
    return this._pages.current;
  }

  get curSubPanel() {
    return this._pages.page;
  }

  /** The quick-team page, if it is open. */
  get quickPage(): TeamQuickTeamPanelExt | null {
    return this.curSubType === PANEL_TEAM_QUICK_TEAM ? (this.curSubPanel as TeamQuickTeamPanelExt) : null;
  }

  SetBriefs(answer: ResPlayerBriefMessage): void {
    if (this.curSubType === PANEL_TEAM_TEAM) (this.curSubPanel as TeamTeamPanelExt).SetBriefs(answer);
  }

  override OnShow(): void {
    super.OnShow();
    const { teamInfo, applyList } = Mgr.team;
    if (!teamInfo) this.ChangePanel(PANEL_TEAM_CREATE);
    else this.ChangePanel(applyList.IsEmpty() || !Mgr.team.isLeader ? PANEL_TEAM_TEAM : PANEL_TEAM_APPLY);
  }

  /** Called when members or applicants have changed. */
  override Update(): void {
    if (this.curSubType === PANEL_TEAM_APPLY && !Mgr.team.isLeader) this.ChangePanel(PANEL_TEAM_TEAM);
    this._ShowTabs();
    this.curSubPanel?.UpdateSoon();
  }

  ChangePanel(kind: number): void {
    this._pages.Show(kind);
  }

  /** Only the captain sees the applications. */
  private _ShowTabs(): void {
    const { curSubType } = this;
    const isOwn = curSubType === PANEL_TEAM_TEAM || curSubType === PANEL_TEAM_APPLY;
    this.sbtnTeam.visible = this.sbtnApply.visible = isOwn && Mgr.team.isLeader;
    this.labTeam.SetColor(curSubType === PANEL_TEAM_TEAM ? chosen : other);
    this.labTeam1.SetColor(curSubType === PANEL_TEAM_APPLY ? chosen : other);
    this.labTitle1.SetText(titles[curSubType ?? 0] ?? '队伍');
  }
}
