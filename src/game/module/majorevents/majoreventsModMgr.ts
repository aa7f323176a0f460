import { TimerUtil } from '#engine/utils/timerUtil';
import { Q_timing } from '#game/data/bean/timedActivities';
import { KindOfMap } from '#game/data/mapKinds';
import { Mgr } from '#game/main/mgr';
import { EnumChatChannelType } from '#game/module/chat/chatChannel';
import { MasterBucketUtil } from '#game/module/timeactivities/masterBucketUtil';
import { EnumZoneType } from '#game/module/zone/enumZoneType';
import { TextUtil } from '#game/utils/textUtil';
import { TimeUtil } from '#game/utils/timeUtil';
import { EnumZoneActiveType as kinds } from './enumZoneActiveType';
import type {
  MajorEventInfo,
  ResSendChangeMajorEventInfoMessage,
  ResSendMajorEventsInfoMessage,
} from './majoreventsMessages';
import { SlotsFrom } from './nextSlot';

const Status = { ON: 1, OVER: 2 } as const;
const announced = '6df38e';
const RowOf = (type: number) => Q_timing.GetList().find(({ q_type }) => q_type === type);

const Always = () => true;
const IsInTrial = () => Mgr.sceneMap.ZoneType === EnumZoneType.TYPE_SWORD;
const IsOutside = () => !Mgr.zone.IsInZoneMap();
const IsWithGuild = () => !IsInTrial() && !Mgr.player.mainPlayer.guildId.IsZero();

/** What calls its players, and when: never out of a place that one has had to fight for. */
const calls: Readonly<Record<number, () => boolean>> = {
  [kinds.TYPE_GUARDCPITAL]: Always,
  [kinds.TYPE_HUSONG]: Always,
  [kinds.TYPE_SWORD]: () => !IsInTrial(),
  [kinds.TYPE_GUILD]: IsWithGuild,
  [kinds.TYPE_GUILDBOSS]: IsWithGuild,
  [kinds.TYPE_ZONE]: IsOutside,
  [kinds.TYPE_KINGGUID]: IsOutside,
  [kinds.TYPE_KINGNEUTRAL]: IsOutside,
  [kinds.TYPE_WORLDBOSS]: IsOutside,
  [kinds.TYPE_ZHUJIANTIANXIA]: IsOutside,
  [kinds.TYPE_ERENGU]: IsOutside,
  [kinds.TYPE_MASTERBUCKET]: () => !MasterBucketUtil.CheckPlayerInActivityMap(),
};

/** Who has words of its own at the end; all others say when they return. */
const farewells: Readonly<Record<number, string>> = {
  [kinds.TYPE_GUARDCPITAL]: '守卫京城活动结束',
  [kinds.TYPE_SWORD]: '华山论剑活动结束',
  [kinds.TYPE_GUILD]: '',
  [kinds.TYPE_ZONE]: '英雄崛起活动结束',
  [kinds.TYPE_HUSONG]: '护送双倍奖励活动结束',
};

/** Its next beginning after now, in seconds since 1970. */
function NextOf(row: Q_timing): number {
  const now = Mgr.login.GetServerTime();
  for (const { slot } of SlotsFrom(row, now)) if (slot.start * 1000 >= now) return slot.start;
  return Number.POSITIVE_INFINITY;
}

/** What takes place at its hours, for everybody. */
export class MajoreventsModMgr {
  /** The last word on each kind. */
  readonly activityHash = new Map<number, MajorEventInfo>();

  GetActivityInfoByType = (type: number): MajorEventInfo | undefined => this.activityHash.get(type);

  IsOn = (type: number): boolean => this.activityHash.get(type)?.status === Status.ON;

  /** The record of a kind during its hours, from the first moment to the last. */
  GetOpen(type: number): MajorEventInfo | false {
    const event = this.activityHash.get(type);
    const now = Mgr.login.GetServerTime() / 1000;
    return !!event && now >= event.startTime && now <= event.startTime + event.endTime && event;
  }

  RecvResSendMajorEventsInfoMessage({ majoreventsinfo }: ResSendMajorEventsInfoMessage): void {
    for (const info of majoreventsinfo) {
      // Whoever was cut off for a moment has heard of it.
      const known = this.activityHash.get(info.type);
      if (info.status !== Status.ON || (known?.status === Status.ON && known.startTime === info.startTime)) continue;
      this.activityHash.set(info.type, info);
      this.OnActivityStart(info);
    }
    this.OnActivityStateChanged();
    this._UpdateTracker();
  }

  RecvResSendChangeMajorEventInfoMessage({ majoreventinfo: info }: ResSendChangeMajorEventInfoMessage): void {
    const { type, status } = info;
    this.activityHash.set(type, info);
    if (status === Status.ON) this.OnActivityStart(info);
    else {
      // Also for who has missed its end.
      Mgr.activeMark.Hide(type);
      this._CheckActiveEndAction(type);
    }
    if (status === Status.OVER) {
      this.OnActivityEnd(info);
      this.ShowActiveEnded(info);
      if (Mgr.zone.IsInZoneMap() || !Mgr.zone.isCalled) Mgr.task.EndEvent();
      if (type === kinds.TYPE_GUILD && Mgr.sceneMap.ZoneType === EnumZoneType.TYPE_GUILDBOSS)
        Mgr.zone.SendReqZoneOutToGameMessage();
    }
    this.OnActivityStateChanged();
    if (type === kinds.TYPE_GUILD || status !== Status.ON) this._UpdateTracker();
  }

  private _UpdateTracker(): void {
    Mgr.task._taskTrackPanel?.UpdateView();
  }

  OnActivityStart(info: MajorEventInfo): void {
    const { type } = info;
    this.ShowActiveMarkPanel(info);
    const row = RowOf(type);
    if (row) this._SendNotice(`【${row.q_name}】活动正在火热进行中`);
    if (type !== kinds.TYPE_MASTERBUCKET && type !== kinds.TYPE_GUARDCPITAL) return;
    this._UpdateTracker();
    // By a clock that is behind it hasn't begun yet.
    const early = info.startTime * 1000 - Mgr.login.GetServerTime();
    if (early > 0) TimerUtil.SetTimeout(this, () => this._UpdateTracker(), early + 100);
  }

  ShowActiveMarkPanel(info: MajorEventInfo): void {
    const { type } = info;
    if (type === kinds.TYPE_HUSONG) Mgr.convoy.isDouble = true;
    if (calls[type]?.()) Mgr.activeMark.Show(type, info);
  }

  /** What has begun without him calls him as soon as he may join it. */
  OnLevelUp(before: number): void {
    for (const info of this.activityHash.values())
      if (info.status === Status.ON && (RowOf(info.type)?.q_level ?? 0) > before) this.ShowActiveMarkPanel(info);
    this.OnActivityStateChanged();
  }

  OnActivityEnd({ type }: MajorEventInfo): void {
    const row = RowOf(type);
    if (row) this._SendNotice(`【${row.q_name}】活动已结束`);
    if (type !== kinds.TYPE_MASTERBUCKET) return;
    this._UpdateTracker();
    MasterBucketUtil.UpdateGatherCount(0);
  }

  ShowActiveEnded({ type }: MajorEventInfo): void {
    if (type === kinds.TYPE_HUSONG) Mgr.convoy.isDouble = false;
    const farewell = farewells[type];
    if (farewell) this._SendNotice(farewell);
    if (farewell === undefined) this._TellNext(type);
  }

  private _TellNext(type: number): void {
    const [next] = Q_timing.GetList()
      .filter(({ q_type }) => q_type === type)
      .map((row) => ({ name: row.q_name, time: NextOf(row) }))
      .filter(({ time }) => Number.isFinite(time))
      .sort((a, b) => a.time - b.time);
    if (!next) return;
    const date = TimeUtil.GetDateStr(next.time, 'yyyy年MM月dd日hh时mm分');
    this._SendNotice(`本次【${next.name}】已经结束，下一场将在${date}开启`);
  }

  _CheckActiveEndAction(type: number): void {
    // No way leads up any more: what he reads now is how it has ended.
    if (type === kinds.TYPE_SWORD) Mgr.uiMgr.HidePanelByType('WendingCueExt');
    if (type === kinds.TYPE_ZHUJIANTIANXIA && KindOfMap(Mgr.sceneMap.nMapId) === 'casting')
      Mgr.map.SendReqReturnToPreviousMapMessage();
  }

  _SendNotice(text: string): void {
    Mgr.chat.OnRecvClientMesage(EnumChatChannelType.NEWSYSTEM, TextUtil.AddColor(text, announced));
  }

  /** The one that the bar shows: the first of the kinds that he can join. */
  GetBestInProgressActivity(): MajorEventInfo | undefined {
    const running = [...this.activityHash.values()].filter(
      ({ type, status }) => status === Status.ON && Mgr.activeMark.HasWay(type),
    );
    return running.sort((a, b) => a.type - b.type)[0];
  }

  OnActivityStateChanged(): void {
    const event = this.GetBestInProgressActivity();
    if (event) Mgr.map.miniMapPanel?.OnActivityStarted(event);
    else Mgr.map.miniMapPanel?.OnActivityEnded();
    Mgr.gossip.razezPanel?.activityPanel?.UpdateSoon();
    // What the way into the valley costs.
    Mgr.monster.bossPanel?.UpdateSoon();
    // Whether the guild's ground is open.
    Mgr.uiMgr.GetPanelByType('GuildPanelExt')?.UpdateSoon();
  }

  /** Who comes in again is told what is on now. */
  Reset(): void {
    this.activityHash.clear();
  }
}
