import { EscapeMarkup } from '#engine/common/markup';
import type { MUIEdit } from '#engine/ui/base/edit';
import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { Mgr } from '#game/main/mgr';
import { GuildNoticePanel } from '#game/ui/guild';
import { maxNoticeLength } from './guildRights';

/** The dialog in which the guild leader writes the guild's notice. */
export class GuildNoticePanelExt extends GuildNoticePanel {
  override modelPanelType: number = MUIPanelModelType.ALPHABLACK;

  override Init(): void {
    super.Init();
    this.editCue.setMaxLength(maxNoticeLength);
    this.editCue.setDelegate(this);
    this.editCue.SetDrawnByOwner();
    this.editCue.setPlaceHolder('');
    this.btn1.OnClick(() => Mgr.guild.SendReqGuildChangeAnnouncementMessage(this.editCue.GetText()));
    this.btn2.OnClick(() => Mgr.uiMgr.HidePanel(this));
    this.editBoxTextChanged(this.editCue, '');
  }

  editBoxTextChanged(_: MUIEdit, text: string): void {
    this.labCue.SetText(EscapeMarkup(text) || '请输入公告内容');
    this.labNum.SetText(`${text.length}/${maxNoticeLength}`);
  }
}
