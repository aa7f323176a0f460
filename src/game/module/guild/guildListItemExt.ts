import { EscapeMarkup } from '#engine/common/markup';
import { Mgr } from '#game/main/mgr';
import { GuildListItem } from '#game/ui/guild';
import type { GuildInfo } from './guildRecords';

export class GuildListItemExt extends GuildListItem {
  SetData(guild: GuildInfo, rank: number, isChosen: boolean): void {
    this.SetSubject(guild.guildId);
    this.imgbgguang.visible = false;
    this.imgbghong.visible = rank % 2 === 1;
    this.imgbgHuang.visible = rank % 2 === 0;
    this.imgXuanzhong.visible = isChosen;
    for (const [i, badge] of [this.imgSort1, this.imgSort2, this.imgSort3].entries()) badge.visible = rank === i + 1;
    this.labSort.SetText(rank > 3 ? rank : '');
    this.labName.SetText(EscapeMarkup(guild.guildName));
    this.labName1.SetText(EscapeMarkup(guild.bangZhuName));
    this.labLevel.SetText(guild.level);
    this.labNum.SetText(guild.memberNum);
    this.labFight.SetText(`${guild.memberFightPower}万`);
    this.imgApplied.visible = Mgr.guild.HasApplied(guild.guildId);
  }
}
