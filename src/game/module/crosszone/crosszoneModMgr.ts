import { Q_raid } from '#game/data/bean/zones';
import { Extra } from '#game/data/extras';
import { Mgr } from '#game/main/mgr';
import type { CellItem } from '#game/utils/gridUtil';
import { ItemUtil } from '#game/utils/itemUtil';
import { type CrossZonePanelInfo, ReqCrossZonePanelMessage, type ResCrossZonePanelMessage } from './crosszoneMessages';

/** How many runs of team dungeons the player has left today. */
export class CrosszoneModMgr {
  crosszonePanelList: ReadonlyMap<number, CrossZonePanelInfo> = new Map();
  /** Null until the server has answered. */
  remainCount: number | null = null;

  Reset(): void {
    this.crosszonePanelList = new Map();
  }

  IsClearedToday = (zoneId: number): boolean => this.crosszonePanelList.get(zoneId)?.isOver === 1;

  /** True if the player can only go along on further runs today, without a reward. */
  get isUnpaid(): boolean {
    return this.remainCount === 0 && Extra('unpaidTeamRuns');
  }

  /** Returns the rewards that a victory would bring now. */
  RewardsOf(zoneId: number): CellItem[] {
    if (this.isUnpaid) return [];
    const raidRow = Q_raid.Get(zoneId);
    const isFirstClear = this.remainCount !== null && !this.IsClearedToday(zoneId);
    return [
      ...ItemUtil.ParseReward(raidRow?.q_daily_reward),
      ...(isFirstClear ? ItemUtil.ParseReward(raidRow?.q_first_reward) : []),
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
