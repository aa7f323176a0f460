import { Q_raid } from '#game/data/bean/zones';
import { Mgr } from '#game/main/mgr';
import type { CellItem } from '#game/utils/gridUtil';
import { ItemUtil } from '#game/utils/itemUtil';
import { type CrossZonePanelInfo, ReqCrossZonePanelMessage, type ResCrossZonePanelMessage } from './crosszoneMessages';

const quickTeams = 3;
/** The hour at which a day's reward is doubled, and what says that it goes on. */
const [hunt, isOn] = [1, 1];

/** What is left of a day's team dungeons. */
export class CrosszoneModMgr {
  crosszonePanelList: ReadonlyMap<number, CrossZonePanelInfo> = new Map();
  remainCount = 0;

  Reset(): void {
    this.crosszonePanelList = new Map();
    this.remainCount = 0;
  }

  IsOver = (zone: number): boolean => this.crosszonePanelList.get(zone)?.isOver === 1;

  /** What a victory brings him now: the first one more than others, and after the day's last nothing. */
  SpoilsOf(zone: number): CellItem[] {
    if (this.remainCount <= 0) return [];
    const raid = Q_raid.Get(zone);
    const times = Mgr.majorevents.GetActivityInfoByType(hunt)?.status === isOn ? 2 : 1;
    const daily = ItemUtil.ParseReward(raid?.q_daily_reward);
    return [
      ...daily.map((one) => ({ ...one, itemNum: one.itemNum * times })),
      ...(this.IsOver(zone) ? [] : ItemUtil.ParseReward(raid?.q_first_reward)),
    ];
  }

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
