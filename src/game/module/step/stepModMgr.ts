import { Q_global } from '#game/data/bean/global';
import type { Item } from '#game/data/item';
import { EnumEventType, GameEventMgr } from '#game/main/gameEvent';
import { Mgr } from '#game/main/mgr';
import type { TempItemInfo } from '#game/module/backpack/backpackMessages';
import { ItemUtil } from '#game/utils/itemUtil';
import { type ItemEntry, ParseUtil } from '#game/utils/parseUtil';
import { ActivityStatus, EnumActivityKey, EnumActivityType } from '#game/ways/activityKinds';
import { ActivityUtil } from '#game/ways/activityUtil';
import { events } from '#platform/events';
import {
  ReqStepDataInfoToGameMessage,
  ReqThrowToGameMessage,
  type ResStepDataInfoToClientMessage,
  type ResThrowResultToClientMessage,
  type StepDataInfo,
} from './stepMessages';

const [storeyAwards, diceItem] = [20_004, 20_005];

export interface ThrowResult {
  /** It has led to the next storey. */
  upgraded: boolean;
  oldBoxId: number;
  boxId: number;
  layer: number;
  num: number;
  awardInfo: TempItemInfo;
}

/** The road through the clouds, which one climbs by throwing a die. */
export class StepModMgr {
  stepDataInfo: StepDataInfo | null = null;
  /** Of the last throw, until the road has been told anew after it. */
  throwResultParam: ThrowResult | null = null;
  private _seenResult: ThrowResult | null = null;
  private _layer = 0;
  private _boxId = 0;
  private _diceCount = 0;

  constructor() {
    events.on(EnumEventType.GAME_GOODS_CHANGED, () => {
      if (this._diceCount !== this.GetRequestItemAmount()) this.OnBackpackRefreshed(this._Dice());
    });
  }

  /** A line may have been lost in the midst of a throw: whoever looks at the road is shown where he stands. */
  Entered(): void {
    this.throwResultParam = null;
    if (this.stepDataInfo) this.SendReqStepDataInfoToGameMessage();
  }

  Reset(): void {
    this.stepDataInfo = this.throwResultParam = this._seenResult = null;
    this._layer = this._boxId = this._diceCount = 0;
  }

  private _Dice(): number {
    return ParseUtil.ReadJson<number[]>(Q_global.Get(diceItem)?.q_string_value)?.[0] ?? 0;
  }

  GetRequestItemAmount(): number {
    return Mgr.backpack.GetItemNumber(this._Dice());
  }

  /** There are dice to throw, or some to be had for what he has done. */
  get isInviting(): boolean {
    const ways = ActivityUtil.GroupOf(EnumActivityKey.M_BBGS);
    return this.GetRequestItemAmount() > 0 || ActivityUtil.IsRewardStatus(ways);
  }

  /** What waits on each storey that has something. */
  GetLayerAward(): [layer: number, items: Item[]][] {
    const rows = ParseUtil.ReadJson<[number, ItemEntry[]][]>(Q_global.Get(storeyAwards)?.q_string_value) ?? [];
    return rows.map(([layer, entries]) => [layer, ItemUtil.GetItemRewards(entries)]);
  }

  GetCurrentLayerAwardByBoxId(): TempItemInfo[] {
    return this.throwResultParam ? [this.throwResultParam.awardInfo] : [];
  }

  RecvResStepDataInfoToClientMessage(message: ResStepDataInfoToClientMessage): void {
    const { stepDataInfo } = message;
    this.stepDataInfo = stepDataInfo;
    this._layer = stepDataInfo.layer;
    this._boxId = stepDataInfo.boxId;
    if (this._seenResult === this.throwResultParam) this.throwResultParam = null;
    this._seenResult = this.throwResultParam;
    GameEventMgr.DispatchEvent(message.getId());
  }

  RecvResThrowResultToClientMessage(message: ResThrowResultToClientMessage): void {
    const { num, boxId, layer, awardInfo } = message;
    const upgraded = layer !== this._layer;
    this.throwResultParam = { upgraded, oldBoxId: this._boxId, boxId, layer, num, awardInfo };
    this._layer = layer;
    this._boxId = boxId;
    GameEventMgr.DispatchEvent(message.getId());
  }

  /** The road's entry has its dot while it invites. */
  OnBackpackRefreshed(model: number): void {
    if (model !== this._Dice()) return;
    this._diceCount = this.GetRequestItemAmount();
    const roads = ActivityUtil.GetActivityBySubPanelType(EnumActivityKey.M_KAI_FU, EnumActivityType.S_BBGS);
    if (!roads.length) return;
    for (const road of roads) {
      road.status = this.isInviting ? ActivityStatus.READY : ActivityStatus.LATER;
      Mgr.dailyactivity.UpdateWindow(road);
    }
    Mgr.dailyactivity.UpdateBar();
  }

  SendReqStepDataInfoToGameMessage(): void {
    Mgr.msgMgr.Send(new ReqStepDataInfoToGameMessage());
  }

  SendReqThrowToGameMessage(): void {
    Mgr.msgMgr.Send(new ReqThrowToGameMessage());
  }
}
