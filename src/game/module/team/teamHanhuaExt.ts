import { MUIListView } from '#engine/ui/base/listView';
import type { Widget } from '#engine/ui/base/widget';
import { UIUtil } from '#engine/utils/uiUtil';
import { Mgr } from '#game/main/mgr';
import { EnumChatChannelType } from '#game/module/chat/chatChannel';
import { EnumLinkType, joinTeamText } from '#game/module/chat/chatLinks';
import { ExtraReqInfo, HyperInfo } from '#game/module/chat/chatMessages';
import { MakePopup } from '#game/module/friend/popUp';
import { TeamHanhua } from '#game/ui/team';

const announcement = '自由组队，不限等级';
const channels = [
  ['世界频道', EnumChatChannelType.WORLD],
  ['帮会频道', EnumChatChannelType.FACTION],
] as const;

/** Announces the team in the chat: readers can ask to join. */
export class TeamHanhuaExt extends TeamHanhua {
  override Init(): void {
    super.Init();
    MakePopup(this);
    const list = new MUIListView(this.imgBg.width, this.imgBg.height);
    list.SetScrollBarEnabled(false);
    list.gap = 2;
    this.imgBg.addChild(list);
    this.btnCue.visible = false;
    for (const [words, channel] of channels) {
      const button = UIUtil.CloneUI(this.btnCue)!;
      button.SetTitleText(words);
      button.OnClick(() => this._Shout(channel));
      list.addChild(button);
    }
  }

  StandOver(button: Widget): void {
    const { x, y } = button.toWorld((button.width - this.width) / 2, button.height + 5);
    this.MoveTo(this.ClampToLayer({ x, y }));
  }

  private _Shout(channel: number): void {
    const { teamInfo } = Mgr.team;
    Mgr.uiMgr.HidePanel(this);
    if (!teamInfo) return;
    const link = new HyperInfo({
      hyperType: EnumLinkType.TEAM_APPLY,
      index: announcement.length,
      clientUseText: joinTeamText,
      params_: teamInfo.teamId.toString(),
    });
    Mgr.chat.SendChantMsg(channel, announcement + joinTeamText, new ExtraReqInfo({ hyperInfos: [link] }));
  }
}
