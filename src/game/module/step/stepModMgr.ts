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

/** Ids in `Q_global`. */
const floorRewardsGlobalId = 20_004;
const diceItemGlobalId = 20_005;

export interface ThrowResult {
  /** True if the throw has led to the next floor. */
  upgraded: boolean;
  oldBoxId: number;
  boxId: number;
  layer: number;
  num: number;
  awardInfo: TempItemInfo;
}

/** The dice road (步步高升): the player throws a die to move along the boxes. */
export class StepModMgr {
  stepDataInfo: StepDataInfo | null = null;
  /** The last throw. Null after the server has sent the position again. */
  throwResultParam: ThrowResult | null = null;
  private _lastSeenResult: ThrowResult | null = null;
  private _layer = 0;
  private _boxId = 0;
  private _diceCount = 0;

  constructor() {
    events.on(EnumEventType.GAME_GOODS_CHANGED, () => {
      if (this._diceCount !== this.GetRequestItemAmount()) this.OnBackpackRefreshed(this._DiceModel());
    });
  }

  /** After a reconnect the result of a throw may be missing, so the position is requested again. */
  OnGameEntered(): void {
    this.throwResultParam = null;
    if (this.stepDataInfo) this.SendReqStepDataInfoToGameMessage();
  }

  private _DiceModel(): number {
    return ParseUtil.ReadJson<number[]>(Q_global.Get(diceItemGlobalId)?.q_string_value)?.[0] ?? 0;
  }

  GetRequestItemAmount(): number {
    return Mgr.backpack.GetItemNumber(this._DiceModel());
  }

  /** True if the player has dice, or can claim some. */
  get canThrowOrClaim(): boolean {
    const activities = ActivityUtil.GroupOf(EnumActivityKey.M_BBGS);
    return this.GetRequestItemAmount() > 0 || ActivityUtil.IsRewardStatus(activities);
  }

  /** Returns the rewards of each floor that has some. */
  GetLayerAward(): [layer: number, items: Item[]][] {
    const rows = ParseUtil.ReadList<[number, ItemEntry[]]>(Q_global.Get(floorRewardsGlobalId)?.q_string_value);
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
    if (this._lastSeenResult === this.throwResultParam) this.throwResultParam = null;
    this._lastSeenResult = this.throwResultParam;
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

  /** Updates the red dot of the dice road when the number of dice has changed. */
  OnBackpackRefreshed(model: number): void {
    if (model !== this._DiceModel()) return;
    this._diceCount = this.GetRequestItemAmount();
    const activities = ActivityUtil.GetActivityBySubPanelType(EnumActivityKey.M_KAI_FU, EnumActivityType.S_BBGS);
    if (!activities.length) return;
    for (const activity of activities) {
      activity.status = this.canThrowOrClaim ? ActivityStatus.READY : ActivityStatus.LATER;
      Mgr.dailyactivity.UpdateWindow(activity);
    }
    Mgr.dailyactivity.UpdatePromotionButtons();
  }

  SendReqStepDataInfoToGameMessage(): void {
    Mgr.msgMgr.Send(new ReqStepDataInfoToGameMessage());
  }

  SendReqThrowToGameMessage(): void {
    Mgr.msgMgr.Send(new ReqThrowToGameMessage());
  }
}
