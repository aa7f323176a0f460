import { EscapeMarkup } from '#engine/common/markup';
import type { Long } from '#engine/net/long';
import { RedPacketListInfo } from '#game/ui/redpacket';
import { TimeUtil } from '#game/utils/timeUtil';
import type { RedPacketMoneyInfo } from './redpacketMessages';

/** One player's share of a red packet. */
export class RedPacketListInfoExt extends RedPacketListInfo {
  SetData({ playerName, playerId, num, time }: RedPacketMoneyInfo, bestPlayerid: Long | null): void {
    this.imgGood.visible = !!bestPlayerid && !!playerId?.Equal(bestPlayerid);
    this.labName1.SetText(EscapeMarkup(playerName));
    this.labBDGold.SetText(`${num} 元宝`);
    this.labTime.SetText(TimeUtil.GetDateStr(time));
  }
}
