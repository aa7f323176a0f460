import { EscapeMarkup } from '#engine/common/markup';
import type { Long } from '#engine/net/long';
import { UIUtil } from '#engine/utils/uiUtil';
import { Mgr } from '#game/main/mgr';
import { RedPacketListInfo1 } from '#game/ui/redpacket';
import { TimeUtil } from '#game/utils/timeUtil';
import type { RedPacketReceiveRecords } from './redpacketMessages';

/** One share in the list of the player's own (`RedPacketMainExt`). */
export class RedPacketListInfo1Ext extends RedPacketListInfo1 {
  private _packetId!: Long;

  override Init(): void {
    super.Init();
    this.btnCaozuo.OnClick(() => Mgr.redpacket.SendReqOpenRedPacketPanelMessage(this._packetId));
  }

  SetData({ uniqueId, senderName, receiverNum, time, optimum }: RedPacketReceiveRecords): void {
    this._packetId = uniqueId!;
    this.imgGood.visible = optimum !== 0;
    this.labName1.SetText(EscapeMarkup(senderName));
    this.labTime.SetText(TimeUtil.GetDateStr(time));
    UIUtil.ConnectLabelHtmlText(this.labBDGold, [receiverNum]);
  }
}
