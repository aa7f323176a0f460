import { Q_guild_skill } from '#game/data/bean/guilds';
import { GuildSkillItem } from '#game/ui/guild';
import type { GuildSkill } from './guildModMgr';

export class GuildSkillItemExt extends GuildSkillItem {
  override Init(): void {
    super.Init();
    // A tap anywhere on the row chooses it.
    this.sbtn1.SetTouchEnabled(false);
    this.grid1.SetTouchEnabled(false);
  }

  SetData({ mid, level }: GuildSkill, isChosen: boolean, canLevelUp: boolean): void {
    this.sbtn1.SetButtonState(isChosen ? 'check' : 'uncheck');
    this.imgSkill.SetImage(`other/banghui/skill/image/icon/${mid}.png`);
    this.labName.SetText(Q_guild_skill.Get(`${mid}_${level}`)?.q_name ?? '');
    this.labLevel.SetText(`Lv.${level}`);
    this.labLevel.visible = level > 0;
    this.labLevel1.visible = !level;
    this.imgWarn.visible = canLevelUp;
  }
}
