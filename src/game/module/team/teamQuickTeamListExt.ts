import { EscapeMarkup } from '#engine/common/markup';
import { UIUtil } from '#engine/utils/uiUtil';
import { Mgr } from '#game/main/mgr';
import type { CrossTeamInfo } from '#game/module/crossteam/crossteamMessages';
import { TeamQuickTeamList } from '#game/ui/team';
import { MapTeamInfo } from './teamMessages';

/** A team with a free place, on this map or in the lobby. */
export class TeamQuickTeamListExt extends TeamQuickTeamList {
  private _info!: MapTeamInfo | CrossTeamInfo;
  /** Runs that are left today. */
  private _restCount = 0;

  override Init(): void {
    super.Init();
    this.btnGo.OnClick(() => this._Join());
  }

  SetData(info: MapTeamInfo | CrossTeamInfo, restCount: number): void {
    this._info = info;
    this._restCount = restCount;
    const isHere = info instanceof MapTeamInfo;
    this.SetSubject(isHere ? info.teamid : info.teamId);
    this.labName.SetText(EscapeMarkup(isHere ? info.captainname : info.memberinfo[0]?.name));
    UIUtil.ConnectLabelHtmlText(this.labNumber, [isHere ? info.teamnum : info.memberinfo.length]);
    this.btnGo.SetTitleText(isHere ? '申请入队' : '加入队伍');
  }

  private _Join(): void {
    const info = this._info;
    if (info instanceof MapTeamInfo) Mgr.team.SendReqJoinTeamMessage(info.teamid);
    else if (this._restCount <= 0) Mgr.tips.ShowNotice('没有挑战次数了');
    else {
      Mgr.crossteam.RequestZoneListData();
      Mgr.crossteam.SendReqJoinCrossTeamClientToGameMessage(info.teamId, info.zoneModelId);
      Mgr.uiMgr.HidePanelByType('TeamPanelExt');
    }
  }
}
