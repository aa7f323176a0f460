import { EscapeMarkup } from '#engine/common/markup';
import { Mgr } from '#game/main/mgr';
import { FaceNumberOf, FaceUrl } from '#game/module/friend/faceOf';
import type { PlayerBriefInfo } from '#game/module/player/playerRecords';
import { YaoqingList } from '#game/ui/zone/duorenfuben';

export class YaoqingListExt extends YaoqingList {
  private _brief!: PlayerBriefInfo;

  override Init(): void {
    super.Init();
    this.btnYaoqing.OnClick(() =>
      Mgr.uiMgr.GetPanelByType('DuorenPanelExt')?.lobbyRequests.InvitePlayer(this._brief.playerid),
    );
  }

  SetData(brief: PlayerBriefInfo): void {
    const { playerid, playerName, job, level, fightpower } = brief;
    this._brief = brief;
    this.SetSubject(playerid);
    this.imgHead.SetImage(FaceUrl(FaceNumberOf(playerid, job)));
    this.labName1.SetText(EscapeMarkup(playerName));
    this.labLv1.SetText(level);
    this.labZhandouli1.SetText(Number(fightpower));
  }
}
