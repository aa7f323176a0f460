import type { Long } from '#engine/net/long';
import { Mgr } from '#game/main/mgr';
import type { AttributeInfo } from '#game/module/backpack/backpackMessages';
import { ItemTexts } from '#game/utils/itemTexts';
import { ParseUtil } from '#game/utils/parseUtil';
import { TimeUtil } from '#game/utils/timeUtil';
import { Q_item } from './bean/items';

const dayMs = 86_400_000;

/** Properties of a single item that its model doesn't have. */
export interface ItemParameters {
  /** Last use in milliseconds; the item can be used again a day later. */
  SUPER_GOLD_CARD?: number | string;
  /** When it can be used again, in seconds. */
  ITEM_USE_CD?: number | string;
  EXTRA?: number | string;
  STRENGTH?: number | string;
  REINCARNAT?: number | string;
}

const Int = (value: number | string | undefined) => Number.parseInt(String(value), 10) || 0;

/** An item as bags, rewards and shops show it. The item table has the properties of its model. */
export class Item {
  /** Null for items that nobody owns yet, such as offers and rewards. */
  itemId: Long | null = null;
  itemModelId = 0;
  itemNum = 0;
  itemBind = 0;
  /** The cell in the bag, from 1. */
  gridId = 0;
  /** Level of strengthening. */
  itemLevel = 0;
  reinLv = 0;
  job = 0;
  itemislocked = false;
  /** Its number is drawn as pictures. */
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

  /** Takes over the parameters that are set. Called for configured rewards. */
  ParseParams(parameters: ItemParameters | null | undefined): void {
    if (!parameters) return;
    const { SUPER_GOLD_CARD, ITEM_USE_CD, EXTRA, STRENGTH, REINCARNAT } = parameters;
    const now = Mgr.login.GetServerTime();
    if (Int(SUPER_GOLD_CARD)) this._coolDownTime = Math.min(0, Int(SUPER_GOLD_CARD) - now) + dayMs;
    if (Int(ITEM_USE_CD)) this._coolDownTime = Math.max(0, Int(ITEM_USE_CD) * 1000 - now);
    this._itemAppendNum = Int(EXTRA) || this._itemAppendNum;
    this.itemLevel = Int(STRENGTH) || this.itemLevel;
    this.reinLv = Int(REINCARNAT) || this.reinLv;
  }

  SetOverdueTime(seconds: number): void {
    this._overdueTime = seconds;
  }

  /** Seconds since 1970 on the server's clock; 0 if it never expires. */
  GetOverdueTime(): number {
    return this._overdueTime;
  }

  IsOverdue(): boolean {
    return this._overdueTime !== 0 && TimeUtil.GetDeltaSecondsAtServerNow(this._overdueTime) < 0;
  }

  /** Takes JSON. Anything else counts as no parameters. */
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

  /** Number of attributes that it has in addition to its model's. */
  GetItemAppendNum(): number {
    return this._itemAppendNum;
  }

  SetItemAppendNum(count: number): void {
    this._itemAppendNum = count;
  }

  /** How many items of this model are in the bag. */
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

  /** Milliseconds until it could be used again when this object was made; 0 or less for none. */
  GetCoolDownTime(): number {
    return this._coolDownTime;
  }
}
