import type { Long } from '#engine/net/long';
import { CueKind } from '#game/main/cueLine';
import { Mgr } from '#game/main/mgr';
import {
  ReqGetRedPacketMessage,
  ReqOpenRedPacketPanelMessage,
  ReqOpenRedPacketRecordPanelMessage,
  type ResRedPacketBriefMessage,
  type ResRedPacketMyLogMessage,
  type ResRedPacketPanelMessage,
} from './redpacketMessages';

export class RedpacketModMgr {
  RecvResRedPacketBriefMessage({ redPacketBriefInfo }: ResRedPacketBriefMessage): void {
    Mgr.tips.cues.Offer(CueKind.PACKET, () => {
      const packet = Mgr.uiMgr.ShowPanelByType('RedPacketPanelExt');
      packet.SetData(redPacketBriefInfo);
      return packet;
    });
  }

  RecvResRedPacketPanelMessage({ redPacketInfo }: ResRedPacketPanelMessage): void {
    Mgr.uiMgr.ShowPanelByType('RedPacketInfoExt').SetData(redPacketInfo);
  }

  RecvResRedPacketMyLogMessage({ records }: ResRedPacketMyLogMessage): void {
    Mgr.uiMgr.GetPanelByType('RedPacketMainExt')?.SetData(records);
  }

  SendReqOpenRedPacketPanelMessage(uniqueId: Long): void {
    Mgr.msgMgr.Send(new ReqOpenRedPacketPanelMessage({ uniqueId }));
  }

  SendReqGetRedPacketMessage(uniqueId: Long): void {
    Mgr.msgMgr.Send(new ReqGetRedPacketMessage({ uniqueId }));
  }

  SendReqOpenRedPacketRecordPanelMessage(): void {
    Mgr.msgMgr.Send(new ReqOpenRedPacketRecordPanelMessage());
  }
}
