import { TimerUtil } from '#engine/utils/timerUtil';
import { Q_timing } from '#game/data/bean/timedActivities';
import { KindOfMap } from '#game/data/mapKinds';
import { Mgr } from '#game/main/mgr';
import { EnumChatChannelType } from '#game/module/chat/chatChannel';
import { MasterBucketUtil } from '#game/module/timeactivities/masterBucketUtil';
import { TextUtil } from '#game/utils/textUtil';
import { TimeUtil } from '#game/utils/timeUtil';
import { EnumZoneActiveType as kinds } from './enumZoneActiveType';
import { eventAccessByType } from './eventAccess';
import {
  MajorEventInfo,
  ResSendChangeMajorEventInfoMessage,
  type ResSendMajorEventsInfoMessage,
} from './majoreventsMessages';
import { UpcomingSlots } from './nextSlot';

const EventStatus = { WAITING: 0, ON: 1, OVER: 2 } as const;
/** The client's clock is never ahead of the server's, but often behind. */
const maxClockLagSeconds = 5;
const noticeColor = '6df38e';
const TimingRowOf = (type: number) => Q_timing.GetList().find(({ q_type }) => q_type === type);

/** Their end changes the tracker where they take place, and the top buttons on the siege's map. */
const kindsOnMainScreen: readonly number[] = [
  kinds.TYPE_GUILD,
  kinds.TYPE_WORLDBOSS,
  kinds.TYPE_GUARDCPITAL,
  kinds.TYPE_MASTERBUCKET,
];

/** Notices at the end of events. Events without an entry announce their next time instead. */
const endNoticeByType: Readonly<Record<number, string>> = {
  [kinds.TYPE_GUARDCPITAL]: '守卫京城活动结束',
  [kinds.TYPE_SWORD]: '华山论剑活动结束',
  [kinds.TYPE_GUILD]: '',
  [kinds.TYPE_ZONE]: '英雄崛起活动结束',
  [kinds.TYPE_HUSONG]: '护送双倍奖励活动结束',
};

/** The event's next start, in seconds since 1970. */
function NextStartOf(row: Q_timing): number {
  const now = Mgr.login.GetServerTime();
  for (const { slot } of UpcomingSlots(row, now)) if (slot.startSeconds * 1000 >= now) return slot.startSeconds;
  return Number.POSITIVE_INFINITY;
}

/** Timed events (活动) of the server. */
export class MajoreventsModMgr {
  /** The last state of each kind of event that the server has sent. */
  readonly activityHash = new Map<number, MajorEventInfo>();
  /** What the server had sent when the connection was lost. */
  private _eventsBeforeLoss: readonly MajorEventInfo[] = [];

  OnLineLost(): void {
    this._eventsBeforeLoss = [...this.activityHash.values()];
  }

  /** Ends events whose time has run out during a lost connection, and of which the server has told nothing since. */
  OnGameEntered(): void {
    const now = Mgr.login.GetServerTime() / 1000;
    for (const event of this._eventsBeforeLoss)
      if (this.activityHash.get(event.type) === event && now > this.EndOf(event))
        this.RecvResSendChangeMajorEventInfoMessage(
          new ResSendChangeMajorEventInfoMessage({
            majoreventinfo: new MajorEventInfo({ ...event, status: EventStatus.WAITING }),
          }),
        );
  }

  GetActivityInfoByType = (type: number): MajorEventInfo | undefined => this.activityHash.get(type);

  /** Returns when the event ends, in seconds of the server's clock; 0 without an event. */
  EndOf = (event: MajorEventInfo | false | undefined): number => (event ? event.startTime + event.endTime : 0);

  /** True if the server calls the event on. For what takes place at a certain time see `GetRunningEvent`. */
  IsOn = (type: number): boolean => this.activityHash.get(type)?.status === EventStatus.ON;

  /** Returns the event of that kind if it is on by the clock, otherwise false. */
  GetRunningEvent(type: number): MajorEventInfo | false {
    const event = this.activityHash.get(type);
    const now = Mgr.login.GetServerTime() / 1000;
    return !!event && now >= event.startTime - maxClockLagSeconds && now <= this.EndOf(event) && event;
  }

  RecvResSendMajorEventsInfoMessage({ majoreventsinfo }: ResSendMajorEventsInfoMessage): void {
    for (const info of majoreventsinfo) {
      if (info.status !== EventStatus.ON) continue;
      const knownEvent = this.activityHash.get(info.type);
      this.activityHash.set(info.type, info);
      // After a short disconnection the player has already been called to the event.
      if (knownEvent?.status !== EventStatus.ON || knownEvent.startTime !== info.startTime) this.OnActivityStart(info);
    }
    this.OnActivityStateChanged();
    this._UpdateMainScreen();
  }

  RecvResSendChangeMajorEventInfoMessage({ majoreventinfo: info }: ResSendChangeMajorEventInfoMessage): void {
    const { type, status } = info;
    const wasOn = this.IsOn(type);
    this.activityHash.set(type, info);
    if (status === EventStatus.ON) this.OnActivityStart(info);
    else {
      // Status 0 ends the event as well, but quietly: the message of its end may have been missed.
      Mgr.activeMark.HideCue(type);
      if (type === kinds.TYPE_HUSONG) Mgr.convoy.isDouble = false;
      if (type === kinds.TYPE_MASTERBUCKET) MasterBucketUtil.OnEventEnded();
      if (type === kinds.TYPE_GUARDCPITAL) Mgr.guardcpital.OnEventEnded();
      // At each login the server sends status 0 for all events that aren't on.
      if (status === EventStatus.WAITING && !wasOn) return;
    }
    if (status === EventStatus.OVER) {
      this.OnActivityEnd(info);
      this.ShowActiveEnded(info);
      this._CheckActiveEndAction(type);
      if (type === kinds.TYPE_GUILD && Mgr.zone.IsInGuildMap()) Mgr.zone.SendReqZoneOutToGameMessage();
    }
    this.OnActivityStateChanged();
    if (kindsOnMainScreen.includes(type)) this._UpdateMainScreen(this.EndOf(info));
  }

  /** If the client's clock hasn't reached `changeTime` yet, the event's tracker changes only then. */
  private _UpdateMainScreen(changeTime = 0): void {
    Mgr.task._taskTrackPanel?.UpdateView();
    Mgr.map.UpdateTopButtons();
    const msUntilChange = changeTime * 1000 - Mgr.login.GetServerTime();
    if (msUntilChange > 0) TimerUtil.SetTimeout(this, () => this._UpdateMainScreen(), msUntilChange + 100);
  }

  OnActivityStart(info: MajorEventInfo): void {
    const { type } = info;
    this.ShowActiveMarkPanel(info);
    const row = TimingRowOf(type);
    if (row) this._SendNotice(`【${row.q_name ?? ''}】活动正在火热进行中`);
    if (type === kinds.TYPE_MASTERBUCKET || type === kinds.TYPE_GUARDCPITAL) this._UpdateMainScreen(info.startTime);
  }

  ShowActiveMarkPanel(info: MajorEventInfo): void {
    const { type } = info;
    if (type === kinds.TYPE_HUSONG) Mgr.convoy.isDouble = true;
    if (eventAccessByType[type]?.IsCueAllowed()) Mgr.activeMark.Show(type, info);
  }

  OnActivityEnd({ type }: MajorEventInfo): void {
    const row = TimingRowOf(type);
    if (row) this._SendNotice(`【${row.q_name ?? ''}】活动已结束`);
  }

  ShowActiveEnded({ type }: MajorEventInfo): void {
    const notice = endNoticeByType[type];
    if (notice) this._SendNotice(notice);
    if (notice === undefined) this._AnnounceNextTime(type);
  }

  private _AnnounceNextTime(type: number): void {
    const [next] = Q_timing.GetList()
      .filter(({ q_type }) => q_type === type)
      .map((row) => ({ name: row.q_name, time: NextStartOf(row) }))
      .filter(({ time }) => Number.isFinite(time))
      .sort((a, b) => a.time - b.time);
    if (!next) return;
    const dateText = TimeUtil.GetDateStr(next.time, 'yyyy年MM月dd日hh时mm分');
    this._SendNotice(`本次【${next.name ?? ''}】已经结束，下一场将在${dateText}开启`);
  }

  _CheckActiveEndAction(type: number): void {
    if (type === kinds.TYPE_SWORD) Mgr.sword.OnEventEnded();
    if (type === kinds.TYPE_ZHUJIANTIANXIA && KindOfMap(Mgr.sceneMap.nMapId) === 'casting')
      Mgr.map.SendReqReturnToPreviousMapMessage();
  }

  _SendNotice(text: string): void {
    Mgr.chat.OnRecvClientMesage(EnumChatChannelType.NEWSYSTEM, TextUtil.AddColor(text, noticeColor));
  }

  /** The event that is shown at the mini map: of those that the player's level allows, the lowest kind. */
  GetBestInProgressActivity(): MajorEventInfo | undefined {
    const runningEvents = [...this.activityHash.values()].filter(
      ({ type }) => this.IsOn(type) && Mgr.activeMark.IsLevelReached(type),
    );
    return runningEvents.sort((a, b) => a.type - b.type)[0];
  }

  OnActivityStateChanged(): void {
    const event = this.GetBestInProgressActivity();
    if (event) Mgr.map.miniMapPanel?.OnActivityStarted(event);
    else Mgr.map.miniMapPanel?.OnActivityEnded();
    Mgr.gossip.razezPanel?.activityPanel?.UpdateSoon();
    // The guild's map is only open during its events.
    Mgr.uiMgr.GetPanelByType('GuildPanelExt')?.UpdateSoon();
  }

  /** After a login the server sends the running events again. */
  Reset(): void {
    this.activityHash.clear();
    MasterBucketUtil.OnEventEnded();
  }
}
