import { EscapeMarkup } from '#engine/common/markup';
import type { MUICheckBox } from '#engine/ui/base/checkBox';
import { Mgr } from '#game/main/mgr';
import { FigureStand } from '#game/module/player/heroStand';
import type { PlugSetInfo } from '#game/module/plugset/plugsetMessages';
import { TeamCreatePanel } from '#game/ui/team';
import { MainButtonLight } from '#game/utils/mainButtonLight';
import { TeamEnum } from './teamEnum';

/** Team page of a player without a team. */
export class TeamCreatePanelExt extends TeamCreatePanel {
  private _own!: FigureStand;

  override Init(): void {
    super.Init();
    this._own = new FigureStand(this.imgModel);
    this.btnChuangjian11.visible = false;
    this.btnChuangjian.OnClick(() => Mgr.team.SendReqCreateTeamMessage());
    this.btnKuaisu.OnClick(() => Mgr.uiMgr.GetPanelByType('TeamPanelExt')!.ChangePanel(TeamEnum.PANEL_TEAM_QUICK_TEAM));
    this._Ticks(this.sbtnGouxuan, 'autoInvite');
    this._Ticks(this.sbtnGouxuan1, 'autoAgree');
  }

  private _Ticks(box: MUICheckBox, option: 'autoInvite' | 'autoAgree'): void {
    box.OnClick(() => {
      const settings: PlugSetInfo = Mgr.plugset.GetPlugSetInfo();
      settings[option] = Number(box.GetState() === 'check');
      Mgr.plugset.SendReqPlugSetInfoMessage(settings);
    });
  }

  override OnShow(): void {
    super.OnShow();
    MainButtonLight.ShowLight(this.btnChuangjian);
    this.Update();
  }

  override Update(): void {
    const { mainPlayer } = Mgr.player;
    const { autoInvite, autoAgree } = Mgr.plugset.GetPlugSetInfo();
    this._own.Show(mainPlayer);
    this.labName.SetText(EscapeMarkup(mainPlayer.name));
    this.labLv1.SetText(mainPlayer.attributeData.level);
    this.sbtnGouxuan.SetButtonState(autoInvite ? 'check' : 'uncheck');
    this.sbtnGouxuan1.SetButtonState(autoAgree ? 'check' : 'uncheck');
  }
}
