import { Mgr } from '#game/main/mgr';
import { FaceOf, FaceUrl } from '#game/module/friend/faceOf';
import type { PlayerBriefInfo } from '#game/module/player/playerRecords';
import { YaoqingList } from '#game/ui/zone/duorenfuben';

export class YaoqingListExt extends YaoqingList {
  private _brief!: PlayerBriefInfo;
  /** Another team asks him anew. */
  private _team = 0;

  override Init(): void {
    super.Init();
    this.btnYaoqing.OnClick(() => {
      Mgr.uiMgr.GetPanelByType('DuorenPanelExt')?.ways.Invite(this._brief.playerid);
      this.btnYaoqing.gray = true;
      this.btnYaoqing.SetTitleText('已邀请');
    });
  }

  SetData(brief: PlayerBriefInfo): void {
    const { playerid, playerName, job, level, fightpower } = brief;
    const team = Mgr.crossteam.myTeam?.teamId.ToNumber() ?? 0;
    if (team !== this._team || !this._brief?.playerid.Equal(playerid)) {
      this.btnYaoqing.gray = false;
      this.btnYaoqing.SetTitleText('邀请');
    }
    this._brief = brief;
    this._team = team;
    this.imgHead.SetImage(FaceUrl(FaceOf(playerid, job)));
    this.labName1.SetText(playerName ?? '');
    this.labLv1.SetText(level);
    this.labZhandouli1.SetText(Number(fightpower));
  }
}
