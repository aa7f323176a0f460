import { EscapeMarkup } from '#engine/common/markup';
import { PanelLayer } from '#engine/ui/base/panelEnums';
import { Mgr } from '#game/main/mgr';
import { EnumCrossteamType, type LobbyMember, type LobbyTeam, ProfessionOf } from '#game/module/crossteam/lobbyTeams';
import { FaceNumberOf, FaceUrl } from '#game/module/friend/faceOf';
import type { Looks } from '#game/module/player/heroModel';
import { DuorenFrame } from '#game/ui/zone/duorenfuben';

const { STATE_READY, TEAM_MEM_NUMBER } = EnumCrossteamType;
const noPermissionText = '无权限';
/** Room for the name in pixels: the row of a member also has a badge. */
const nameWidthPx = { member: 144, team: 186 };

/** A row of the lobby: a team that looks for members, or a member of the player's team. */
export class DuorenFrameExt extends DuorenFrame {
  private _team: LobbyTeam | null = null;
  private _member: LobbyMember | null = null;

  override Init(): void {
    super.Init();
    const LobbyWindow = () => Mgr.uiMgr.GetPanelByType('DuorenPanelExt')!;
    this.btnJiaru.OnClick(() => LobbyWindow().mainPanel.JoinTeam(this._team!));
    this.btnYaoqing.OnClick(() => {
      if (Mgr.crossteam.JugementTeamMaster()) Mgr.uiMgr.ShowPanelByType('YaoqingMainExt', PanelLayer.TOP);
      else Mgr.tips.ShowNotice(noPermissionText);
    });
    this.btnOut.OnClick(() => {
      if (Mgr.crossteam.JugementTeamMaster()) LobbyWindow().lobbyRequests.KickMember(this._member!.memberId);
      else Mgr.tips.ShowNotice(noPermissionText);
    });
  }

  private _ShowMember(
    player: LobbyMember | null | undefined,
    looks: Looks | null | undefined,
    isMemberRow: boolean,
  ): void {
    this.SetSubject(player?.memberId);
    for (const part of [this.imgHead, this.labName]) part.visible = !!player;
    for (const part of [this.btnYaoqing, this.labKongwei]) part.visible = !player;
    this.imgA.visible = isMemberRow && !!player;
    this.imgA1.visible = !isMemberRow;
    if (!player) return;
    this.labName.SetUISize(isMemberRow ? nameWidthPx.member : nameWidthPx.team);
    this.labName.SetText(EscapeMarkup(player.name));
    this.imgHead.SetImage(FaceUrl(FaceNumberOf(player.memberId, looks?.job ?? ProfessionOf(player))));
  }

  SetTeam(team: LobbyTeam): void {
    this._team = team;
    this._ShowMember(team.memberinfo[0], null, false);
    this.labZhanli1.SetText('战斗力需求：0');
    this.labNumber.SetText(`${team.memberinfo.length}/${TEAM_MEM_NUMBER}`);
  }

  SetMember(member: LobbyMember | null, isCaptain: boolean, looks: Looks | null | undefined): void {
    this._member = member;
    this._ShowMember(member, looks, true);
    if (!member) return;
    this.labZhanli.SetText(`战斗力：${member.fightPower}`);
    this.labDuizhang.visible = isCaptain;
    this.labZhunbei.visible = !isCaptain && member.isReady === STATE_READY;
    this.btnOut.visible = !isCaptain && Mgr.crossteam.JugementTeamMaster();
  }
}
