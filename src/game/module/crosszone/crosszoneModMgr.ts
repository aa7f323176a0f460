import { Mgr } from '#game/main/mgr';
import { type CrossZonePanelInfo, ReqCrossZonePanelMessage, type ResCrossZonePanelMessage } from './crosszoneMessages';

const quickTeams = 3;

/** What is left of a day's team dungeons. */
export class CrosszoneModMgr {
  crosszonePanelList: ReadonlyMap<number, CrossZonePanelInfo> = new Map();
  remainCount = 0;

  Reset(): void {
    this.crosszonePanelList = new Map();
    this.remainCount = 0;
  }

  IsOver = (zone: number): boolean => this.crosszonePanelList.get(zone)?.isOver === 1;

  RecvResCrossZonePanelMessage(message: ResCrossZonePanelMessage): void {
    this.crosszonePanelList = new Map(message.panelInfos.map((info) => [info.zoneModelId, info]));
    this.remainCount = message.remainCount;
    Mgr.crossteam.mark.Changed();
    Mgr.crossteam.Changed();
    const teams = Mgr.uiMgr.GetPanelByType('TeamPanelExt');
    const page = teams?.curSubPanel as { SetCrossFbRestTimes?(message: ResCrossZonePanelMessage): void } | undefined;
    if (teams?.curSubType === quickTeams) page?.SetCrossFbRestTimes?.(message);
  }

  SendReqCrossZonePanelMessage(): void {
    Mgr.msgMgr.Send(new ReqCrossZonePanelMessage());
  }
}
