import type { Long } from '#engine/net/long';
import { Mgr } from '#game/main/mgr';
import type { AttributeInfo } from '#game/module/backpack/backpackMessages';
import { ItemTexts } from '#game/utils/itemTexts';
import { ParseUtil } from '#game/utils/parseUtil';
import { TimeUtil } from '#game/utils/timeUtil';
import { Q_item } from './bean/items';

const day = 86_400_000;

/** What is said of an item beyond its model. */
export interface ItemParameters {
  /** When it was last used, in milliseconds: it cools down for a day. */
  SUPER_GOLD_CARD?: number | string;
  /** When it may be used again, in seconds. */
  ITEM_USE_CD?: number | string;
  EXTRA?: number | string;
  STRENGTH?: number | string;
  REINCARNAT?: number | string;
}

const Int = (value: number | string | undefined) => Number.parseInt(String(value), 10) || 0;

/** One item as bags, rewards and shops show it. All that its model says is in the item table. */
export class Item {
  /** None for what isn't anybody's yet. */
  itemId: Long | null = null;
  itemModelId = 0;
  itemNum = 0;
  itemBind = 0;
  /** From 1. */
  gridId = 0;
  /** Strengthening. */
  itemLevel = 0;
  reinLv = 0;
  job = 0;
  itemislocked = false;
  /** Numbers on its cell are drawn as pictures. */
  isNumPic = false;
  private _overdueTime = 0;
  private _coolDownTime = -1;
  private _itemAppendNum = 0;
  private _itemAttributes: AttributeInfo[] | null = null;
  private _parameters: ItemParameters | null = null;
  private _isShowHighQt = false;
  private _showQuality = -1;

  GetItemislocked(): boolean {
    return this.itemislocked;
  }

  SetItemislocked(isLocked: boolean): void {
    this.itemislocked = isLocked;
  }

  /** Of a configured reward: what of it is set takes effect. */
  ParseParams(parameters: ItemParameters | null | undefined): void {
    if (!parameters) return;
    const { SUPER_GOLD_CARD, ITEM_USE_CD, EXTRA, STRENGTH, REINCARNAT } = parameters;
    const now = Mgr.login.GetServerTime();
    if (Int(SUPER_GOLD_CARD)) this._coolDownTime = Math.min(0, Int(SUPER_GOLD_CARD) - now) + day;
    if (Int(ITEM_USE_CD)) this._coolDownTime = Math.max(0, Int(ITEM_USE_CD) * 1000 - now);
    this._itemAppendNum = Int(EXTRA) || this._itemAppendNum;
    this.itemLevel = Int(STRENGTH) || this.itemLevel;
    this.reinLv = Int(REINCARNAT) || this.reinLv;
  }

  SetOverdueTime(seconds: number): void {
    this._overdueTime = seconds;
  }

  /** In seconds since 1970, on the server's clock; 0 for never. */
  GetOverdueTime(): number {
    return this._overdueTime;
  }

  IsOverdue(): boolean {
    return this._overdueTime !== 0 && TimeUtil.GetDeltaSecondsAtServerNow(this._overdueTime) < 0;
  }

  /** JSON; what isn't counts as saying nothing. */
  SetParameters(text: string | null): void {
    this._parameters = text ? (ParseUtil.ReadJson<ItemParameters>(text) ?? {}) : null;
  }

  GetParamObj(): ItemParameters | null {
    return this._parameters;
  }

  GetModel(): Q_item | undefined {
    return Q_item.Get(this.itemModelId);
  }

  GetName(): string {
    return ItemTexts.GetItemName(this.itemModelId);
  }

  GetItemAttributes(): AttributeInfo[] {
    return this._itemAttributes ?? [];
  }

  SetItemAttributes(attributes: AttributeInfo[] | null): void {
    this._itemAttributes = attributes;
    if (attributes) this._itemAppendNum = attributes.length;
  }

  /** How many attributes it has beyond those of its model. */
  GetItemAppendNum(): number {
    return this._itemAppendNum;
  }

  SetItemAppendNum(count: number): void {
    this._itemAppendNum = count;
  }

  /** Of its model, in the bag. */
  GetBackNum(): number {
    return Mgr.backpack.GetItemNumber(this.itemModelId);
  }

  GetIsShowHighQt(): boolean {
    return this._isShowHighQt;
  }

  SetIsShowHighQt(isShown: boolean): void {
    this._isShowHighQt = isShown;
  }

  GetShowQuality(): number {
    return this._showQuality;
  }

  SetShowQuality(quality: number): void {
    this._showQuality = quality;
  }

  /** In milliseconds, as it was when the item was made; 0 or less for none. */
  GetCoolDownTime(): number {
    return this._coolDownTime;
  }
}
