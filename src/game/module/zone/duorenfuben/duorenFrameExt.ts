import { PanelLayer } from '#engine/ui/base/panelEnums';
import { Mgr } from '#game/main/mgr';
import { EnumCrossteamType, type LobbyMember, type LobbyTeam, ProfessionOf } from '#game/module/crossteam/lobbyTeams';
import { FaceNumberOf, FaceUrl } from '#game/module/friend/faceOf';
import { DuorenFrame } from '#game/ui/zone/duorenfuben';

const { STATE_READY, TEAM_MEM_NUMBER } = EnumCrossteamType;
const deniedText = '无权限';
/** Room for the name in pixels: the row of a member also has a badge. */
const nameWidthPx = { seat: 144, team: 186 };

/** A row of the lobby: a team that looks for members, or a member of the player's team. */
export class DuorenFrameExt extends DuorenFrame {
  private _team: LobbyTeam | null = null;
  private _member: LobbyMember | null = null;

  override Init(): void {
    super.Init();
    const Ways = () => Mgr.uiMgr.GetPanelByType('DuorenPanelExt')!;
    this.btnJiaru.OnClick(() => Ways().mainPanel.Join(this._team!));
    this.btnYaoqing.OnClick(() => {
      if (Mgr.crossteam.JugementTeamMaster()) Mgr.uiMgr.ShowPanelByType('YaoqingMainExt', PanelLayer.TOP);
      else Mgr.tips.ShowNotice(deniedText);
    });
    this.btnOut.OnClick(() => {
      if (Mgr.crossteam.JugementTeamMaster()) Ways().lobbyRequests.KickMember(this._member!.memberId);
      else Mgr.tips.ShowNotice(deniedText);
    });
  }

  private _Show(person: LobbyMember | null | undefined, isSeat: boolean): void {
    this.SetSubject(person?.memberId);
    for (const part of [this.imgHead, this.labName]) part.visible = !!person;
    for (const part of [this.btnYaoqing, this.labKongwei]) part.visible = !person;
    this.imgA.visible = isSeat && !!person;
    this.imgA1.visible = !isSeat;
    if (!person) return;
    this.labName.SetUISize(isSeat ? nameWidthPx.seat : nameWidthPx.team);
    this.labName.SetText(person.name ?? '');
    this.imgHead.SetImage(FaceUrl(FaceNumberOf(person.memberId, ProfessionOf(person))));
  }

  SetTeam(team: LobbyTeam): void {
    this._team = team;
    this._Show(team.memberinfo[0], false);
    this.labZhanli1.SetText(team.needCheck ? '只收受邀者' : '战斗力需求：0');
    this.labNumber.SetText(`${team.memberinfo.length}/${TEAM_MEM_NUMBER}`);
  }

  SetSeat(member: LobbyMember | null, isCaptain: boolean): void {
    this._member = member;
    this._Show(member, true);
    if (!member) return;
    this.labZhanli.SetText(`战斗力：${member.fightPower}`);
    this.labDuizhang.visible = isCaptain;
    this.labZhunbei.visible = !isCaptain && member.isReady === STATE_READY;
    this.btnOut.visible = !isCaptain && Mgr.crossteam.JugementTeamMaster();
  }
}
