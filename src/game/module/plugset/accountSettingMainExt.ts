import { EscapeMarkup } from '#engine/common/markup';
import { UIUtil } from '#engine/utils/uiUtil';
import { Mgr } from '#game/main/mgr';
import { ResUrl } from '#game/resources/resUrl';
import { AccountSettingMain } from '#game/ui/setting';
import { ChannelUtil } from '#game/ways/channelUtil';
import { GameConfig } from '../../../gameConfig';

/** Settings page (账号): the player's name and server, and the button that switches the account. */
export class AccountSettingMainExt extends AccountSettingMain {
  override Init(): void {
    super.Init();
    this.btnWeihu.visible = false;
    this.btnQiehuan2.OnClick(() => Mgr.tips.AskPlayer('你确定要切换账号吗？', () => this.ChangeZh()));
  }

  override OnShow(): void {
    super.OnShow();
    this.Update();
  }

  override Update(): void {
    const { NAME = '', USER_NAME = '' } = GameConfig.current ?? {};
    const { job, attributeData } = Mgr.player.mainPlayer;
    this.imgHead.SetImage(ResUrl.GetPlayerHeadUrl(job));
    this.labName.SetString(`${EscapeMarkup(USER_NAME)}     Lv.${attributeData.level}`);
    UIUtil.ConnectLabelHtmlText(this.labFuwuqi, [NAME]);
  }

  ChangeZh(): void {
    ChannelUtil.OnGame_Logout();
  }
}
