import type { MUIEdit } from '#engine/ui/base/edit';
import { Q_guild } from '#game/data/bean/guilds';
import { Mgr } from '#game/main/mgr';
import { CreateGuildPanel } from '#game/ui/guild';
import { MainButtonLight } from '#game/utils/mainButtonLight';
import { OpenFuncUtil } from '#game/ways/openFuncUtil';
import { IsGuildName, maxGuildNameLength } from './guildRights';

const placeholderColor = 0xffd9a8;

/** The dialog that creates a guild. The typed name appears on a banner. */
export class CreateGuildPanelExt extends CreateGuildPanel {
  private _costGold = 0;

  override Init(): void {
    super.Init();
    this._costGold = Q_guild.Get(1)?.q_gold ?? 0;
    this.labCondition.SetText(`(花费${this._costGold}元宝)`);
    this.editCue.SetDrawnByOwner();
    this.editCue.setPlaceHolder('请输入帮会名称(只可输入汉字)');
    this.editCue.setPlaceholderFontColor(placeholderColor);
    this.editCue.setDelegate(this);
    this.btnCreate.OnClick(() => this._CreateGuild());
    this.btnRecharge.OnClick(() => OpenFuncUtil.OpenRecharge());
  }

  override OnShow(): void {
    super.OnShow();
    MainButtonLight.ShowLight(this.btnCreate);
  }

  override OnHide(): void {
    super.OnHide();
    MainButtonLight.HideLight(this.btnCreate);
  }

  editBoxTextChanged(_: MUIEdit, text: string): void {
    this.labWritten.SetText(text.slice(0, 2 * maxGuildNameLength).replace(/[<>]/g, ''));
  }

  private _CreateGuild(): void {
    const name = this.editCue.GetText().trim();
    const missingGold = this._costGold - Mgr.player.mainPlayer.attributeData.TotalGold();
    if (!name) Mgr.tips.ShowNotice('请输入帮会名');
    else if (name.length > maxGuildNameLength) Mgr.tips.ShowNotice('帮会名长度超出');
    else if (!IsGuildName(name)) Mgr.tips.ShowNotice('帮会名字只可输入汉字');
    else if (missingGold > 0) Mgr.tips.alert.NoEnoughGold(missingGold);
    else Mgr.guild.SendReqGuildCreateMessage(name);
  }
}
