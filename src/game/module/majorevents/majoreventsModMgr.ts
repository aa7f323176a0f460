import { Q_timing } from '#game/data/bean/timedActivities';
import { Mgr } from '#game/main/mgr';
import { EnumChatChannelType } from '#game/module/chat/chatChannel';
import { TextUtil } from '#game/utils/textUtil';
import { TimeUtil } from '#game/utils/timeUtil';
import { EnumZoneActiveType as kinds } from './enumZoneActiveType';
import type {
  MajorEventInfo,
  ResSendChangeMajorEventInfoMessage,
  ResSendMajorEventsInfoMessage,
} from './majoreventsMessages';

const Status = { ON: 1, OVER: 2 } as const;
const announced = '6df38e';
const everyDay = -1;
const weekLength = 7;
const RowOf = (type: number) => Q_timing.GetList().find(({ q_type }) => q_type === type);

/** Nobody is called to what he can't join yet. */
const IsOldEnough = ({ q_level }: Q_timing) => Mgr.player.mainPlayer.attributeData.level >= q_level;

/** What each of them calls its players to, and when: never out of a place that one has had to fight for. */
const always = [kinds.TYPE_GUARDCPITAL, kinds.TYPE_HUSONG] as readonly number[];
const outsideDungeons = [
  kinds.TYPE_ZONE,
  kinds.TYPE_KINGGUID,
  kinds.TYPE_KINGNEUTRAL,
  kinds.TYPE_WORLDBOSS,
  kinds.TYPE_ZHUJIANTIANXIA,
  kinds.TYPE_ERENGU,
] as readonly number[];
/** On whose maps one is taken back when they end. */
const castingMaps = [1002, 1003];

/** Its next beginning after now, in seconds since 1970. */
function NextOf({ q_day, q_time }: Q_timing): number {
  const now = new Date(Mgr.login.GetServerTime());
  const [hour, minute] = (q_time ?? '').split(/[:-]/).map(Number);
  const days = (JSON.parse(q_day || '[]') as (number | string)[]).map(Number);
  const IsItsDay = (day: Date) => days.includes(everyDay) || days.includes(day.getDay() || weekLength);
  for (let ahead = 0; ahead <= weekLength; ahead++) {
    const day = new Date(now.getFullYear(), now.getMonth(), now.getDate() + ahead, hour, minute);
    if (day >= now && IsItsDay(day)) return day.getTime() / 1000;
  }
  return Number.POSITIVE_INFINITY;
}

/** What takes place at its hours, for everybody. */
export class MajoreventsModMgr {
  /** The last word on each kind. */
  readonly activityHash = new Map<number, MajorEventInfo>();

  GetActivityInfoByType = (type: number): MajorEventInfo | undefined => this.activityHash.get(type);

  RecvResSendMajorEventsInfoMessage({ majoreventsinfo }: ResSendMajorEventsInfoMessage): void {
    for (const info of majoreventsinfo) if (info.status === Status.ON) this._Begin(info);
    this.OnActivityStateChanged();
    Mgr.task._taskTrackPanel?.UpdateView();
  }

  RecvResSendChangeMajorEventInfoMessage({ majoreventinfo: info }: ResSendChangeMajorEventInfoMessage): void {
    if (info.status === Status.ON) this._Begin(info);
    else {
      this.activityHash.set(info.type, info);
      if (info.status === Status.OVER) this._End(info);
    }
    this.OnActivityStateChanged();
  }

  private _Begin(info: MajorEventInfo): void {
    const { type } = info;
    this.activityHash.set(type, info);
    if (always.includes(type) || (outsideDungeons.includes(type) && !Mgr.zone.IsInZoneMap()))
      Mgr.activeMark.Show(type, info);
    const row = RowOf(type);
    if (row && IsOldEnough(row)) this._SendNotice(`【${row.q_name}】活动正在火热进行中`);
  }

  private _End({ type }: MajorEventInfo): void {
    Mgr.activeMark.Hide(type);
    const [next] = Q_timing.GetList()
      .filter((row) => row.q_type === type && IsOldEnough(row))
      .map((row) => ({ name: row.q_name, time: NextOf(row) }))
      .sort((a, b) => a.time - b.time);
    if (next) {
      const date = TimeUtil.GetDateStr(next.time, 'yyyy年MM月dd日hh时mm分');
      this._SendNotice(`本次【${next.name}】已经结束，下一场将在${date}开启`);
    }
    if (type === kinds.TYPE_ZHUJIANTIANXIA && castingMaps.includes(Mgr.sceneMap.nMapId))
      Mgr.map.SendReqReturnToPreviousMapMessage();
  }

  private _SendNotice(text: string): void {
    Mgr.chat.OnRecvClientMesage(EnumChatChannelType.NEWSYSTEM, TextUtil.AddColor(text, announced));
  }

  /** The one that the bar shows: the first of the kinds. */
  GetBestInProgressActivity(): MajorEventInfo | undefined {
    const IsForHim = (row?: Q_timing) => !!row && IsOldEnough(row);
    const running = [...this.activityHash.values()].filter(
      ({ type, status }) => status === Status.ON && IsForHim(RowOf(type)),
    );
    return running.sort((a, b) => a.type - b.type)[0];
  }

  OnActivityStateChanged(): void {
    const event = this.GetBestInProgressActivity();
    if (event) Mgr.map.miniMapPanel?.OnActivityStarted(event);
    else Mgr.map.miniMapPanel?.OnActivityEnded();
  }

  /** Who comes in again is told what is on now. */
  Reset(): void {
    this.activityHash.clear();
  }
}
