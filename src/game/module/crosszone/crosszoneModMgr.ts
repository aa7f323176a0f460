import { Q_raid } from '#game/data/bean/zones';
import { Mgr } from '#game/main/mgr';
import { EnumZoneActiveType } from '#game/module/majorevents/enumZoneActiveType';
import type { CellItem } from '#game/utils/gridUtil';
import { ItemUtil } from '#game/utils/itemUtil';
import { type CrossZonePanelInfo, ReqCrossZonePanelMessage, type ResCrossZonePanelMessage } from './crosszoneMessages';

/** How many rewarded runs of team dungeons the player has left today. */
export class CrosszoneModMgr {
  crosszonePanelList: ReadonlyMap<number, CrossZonePanelInfo> = new Map();
  remainCount = 0;

  Reset(): void {
    this.crosszonePanelList = new Map();
    this.remainCount = 0;
  }

  IsClearedToday = (zoneId: number): boolean => this.crosszonePanelList.get(zoneId)?.isOver === 1;

  /**
   * Returns the rewards that a victory would bring now: those of the first clear today, and the daily ones, which are
   * doubled during the timed event. None if no rewarded run is left today.
   */
  RewardsOf(zoneId: number): CellItem[] {
    if (this.remainCount <= 0) return [];
    const raidRow = Q_raid.Get(zoneId);
    const times = Mgr.majorevents.IsOn(EnumZoneActiveType.TYPE_ZONE) ? 2 : 1;
    const dailyRewards = ItemUtil.ParseReward(raidRow?.q_daily_reward);
    return [
      ...dailyRewards.map((one) => ({ ...one, itemNum: one.itemNum * times })),
      ...(this.IsClearedToday(zoneId) ? [] : ItemUtil.ParseReward(raidRow?.q_first_reward)),
    ];
  }

  RecvResCrossZonePanelMessage(message: ResCrossZonePanelMessage): void {
    this.crosszonePanelList = new Map(message.panelInfos.map((info) => [info.zoneModelId, info]));
    this.remainCount = message.remainCount;
    Mgr.crossteam.mark.Changed();
    Mgr.crossteam.UpdateLobby();
    Mgr.uiMgr.GetPanelByType('TeamPanelExt')?.quickPage?.SetCrossFbRestTimes(message);
  }

  SendReqCrossZonePanelMessage(): void {
    Mgr.msgMgr.Send(new ReqCrossZonePanelMessage());
  }
}
