import type { Long } from '#engine/net/long';
import { Mgr } from '#game/main/mgr';
import {
  type RedPacketBriefInfo,
  ReqGetRedPacketMessage,
  ReqOpenRedPacketPanelMessage,
  ReqOpenRedPacketRecordPanelMessage,
  type ResRedPacketBriefMessage,
  type ResRedPacketMyLogMessage,
  type ResRedPacketPanelMessage,
} from './redpacketMessages';

/** Red packets (红包) that the player can open. */
export class RedpacketModMgr {
  RecvResRedPacketBriefMessage({ redPacketBriefInfo }: ResRedPacketBriefMessage): void {
    this.Offer(redPacketBriefInfo);
  }

  /** Shows the packet as soon as it covers nothing else. One that has come outside isn't shown in a dungeon. */
  Offer(packet: RedPacketBriefInfo, isFromOutside = !Mgr.sceneMap.ZoneType): void {
    Mgr.tips.cues.Add('middle', `red packet ${packet.uniqueId}`, () => {
      if (isFromOutside && Mgr.sceneMap.ZoneType) {
        this.Offer(packet, true);
        return null;
      }
      const cue = Mgr.uiMgr.ShowPanelByType('RedPacketPanelExt');
      cue.SetData(packet);
      return cue;
    });
  }

  /**
   * Shows the shares of the opened packet. If the player has opened something else meanwhile, they are only listed in
   * `RedPacketMainExt`.
   */
  RecvResRedPacketPanelMessage({ redPacketInfo }: ResRedPacketPanelMessage): void {
    if (Mgr.msgMgr.requests.mayOpenWindow) Mgr.uiMgr.ShowPanelByType('RedPacketInfoExt').SetData(redPacketInfo);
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
