import type { Long } from '#engine/net/long';
import { Mgr } from '#game/main/mgr';
import { GuildApplyItem } from '#game/ui/guild';
import type { ApplyPlayerInfo } from './guildRecords';

export class GuildApplyItemExt extends GuildApplyItem {
  private _id: Long | null = null;

  override Init(): void {
    super.Init();
    this.imgBgguang.visible = false;
    this.btnYes.OnClick(() => Mgr.guild.Decide([this._id!], 1));
    this.btnNo.OnClick(() => Mgr.guild.Decide([this._id!], 0));
  }

  SetData(one: ApplyPlayerInfo, index: number): void {
    this._id = one.applyerId;
    this.SetSubject(one.applyerId);
    this.imgBghuang.visible = index % 2 === 0;
    this.imgBghong.visible = index % 2 === 1;
    this.labName.SetText(one.applyerName ?? '');
    this.labLevel.SetText(one.applyerLevel);
    this.labPower.SetText(one.fightPower);
    this.btnNo.visible = this.btnYes.visible = Mgr.guild.MayAccept();
  }
}
