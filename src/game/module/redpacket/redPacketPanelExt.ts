import { EscapeMarkup } from '#engine/common/markup';
import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { UIUtil } from '#engine/utils/uiUtil';
import { Mgr } from '#game/main/mgr';
import { RedPacketPanel } from '#game/ui/redpacket';
import type { RedPacketOffer } from './redpacketModMgr';

/** The notice of a red packet that the player can open or close. */
export class RedPacketPanelExt extends RedPacketPanel {
  override modelPanelType: number = MUIPanelModelType.BLUR;
  offer!: RedPacketOffer;

  override Init(): void {
    super.Init();
    this.btnChai.OnClick(() => Mgr.redpacket.Open(this.offer));
    this.btnClose.OnClick(() => Mgr.redpacket.Dismiss(this.offer));
  }

  SetData(offer: RedPacketOffer): void {
    this.offer = offer;
    const { senderName, itemNum, title } = offer.packet;
    this.labCue.SetText(EscapeMarkup(senderName));
    // A packet without a title has the layout's text, not the title of the last one.
    UIUtil.ConnectLabelHtmlText(this.labCue1, []);
    if (title) this.labCue1.SetText(EscapeMarkup(title));
    UIUtil.ConnectLabelHtmlText(this.labGold, [itemNum]);
    this.Update();
  }

  override Update(): void {
    UIUtil.ConnectLabelHtmlText(this.labTime, [this.offer.secondsLeft]);
  }
}
