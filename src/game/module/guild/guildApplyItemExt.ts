import { EscapeMarkup } from '#engine/common/markup';
import type { Long } from '#engine/net/long';
import { Mgr } from '#game/main/mgr';
import { GuildApplyItem } from '#game/ui/guild';
import type { ApplyPlayerInfo } from './guildRecords';

export class GuildApplyItemExt extends GuildApplyItem {
  private _id: Long | null = null;

  override Init(): void {
    super.Init();
    this.imgBgguang.visible = false;
    this.btnYes.OnClick(() => Mgr.guild.DecideApplications([this._id!], 1));
    this.btnNo.OnClick(() => Mgr.guild.DecideApplications([this._id!], 0));
  }

  SetData(application: ApplyPlayerInfo, index: number): void {
    this._id = application.applyerId;
    this.SetSubject(application.applyerId);
    this.imgBghuang.visible = index % 2 === 0;
    this.imgBghong.visible = index % 2 === 1;
    this.labName.SetText(EscapeMarkup(application.applyerName));
    this.labLevel.SetText(application.applyerLevel);
    this.labPower.SetText(application.fightPower);
    this.btnNo.visible = this.btnYes.visible = Mgr.guild.MayAcceptApplications();
  }
}
