import { Q_guild } from '#game/data/bean/guilds';
import { Q_monster } from '#game/data/bean/monsters';
import { Mgr } from '#game/main/mgr';
import { GuildBossMain } from '#game/ui/guild';
import { ItemUtil } from '#game/utils/itemUtil';
import { MainButtonLight } from '#game/utils/mainButtonLight';
import { ShowItems } from '#game/utils/parts';

const rewardGapPx = 3;

/** Guild page (帮派首领): the guild's boss, its rewards, and the way to it. */
export class GuildBossMainExt extends GuildBossMain {
  private _shownLevel = 0;

  override Init(): void {
    super.Init();
    const { btnLeft, btnRight, btnCallBoss, imgKill, labReward } = this;
    for (const part of [btnLeft, btnRight, btnCallBoss, imgKill, labReward]) part.visible = false;
    this.btnChallenge.OnClick(() => {
      if (!Mgr.guild.IsGuildEventOn()) Mgr.tips.ShowNotice('帮派首领活动尚未开启,无法进入');
      else Mgr.guild.SendReqGuildEnterForbiddenMessage();
    });
  }

  override OnShow(): void {
    super.OnShow();
    this._shownLevel = 0;
    // A link may have led past the page of the guild, which requests its record.
    if (!Mgr.guild.ownGuild) Mgr.guild.SendReqUpdateGuildInfoMessage();
    this.RequestData();
    this.Update();
  }

  RequestData(): void {
    Mgr.guild.SendReqGuildForbiddenBossInfoMessage();
  }

  override OnHide(): void {
    super.OnHide();
    MainButtonLight.HideLight(this.btnChallenge);
  }

  override Update(): void {
    const { ownGuild, isBossKilled } = Mgr.guild;
    this.imgKill.visible = isBossKilled;
    if (isBossKilled) MainButtonLight.HideLight(this.btnChallenge);
    else MainButtonLight.ShowLight(this.btnChallenge);
    if (ownGuild) this.SetPageByLevel(ownGuild.level);
  }

  SetPageByLevel(level: number): void {
    const row = Q_guild.Get(level);
    if (!row || level === this._shownLevel) return;
    this._shownLevel = level;
    this.labCue.FormatHtmlText(Q_monster.Get(row.q_monster_boss)?.q_name ?? '');
    this.imgFlag.SetImage(`other/banghui/image/flag/${level}.png`);
    this.imgModel.SetImage(`other/banghui/boss/image/icon/body/${row.q_monster_boss}.png`);
    const rewards = ItemUtil.ParseReward(row.q_item_show);
    this.labReward.visible = rewards.length > 0;
    ShowItems(this.gridReward, rewards, rewardGapPx);
  }
}
