import { TimerUtil } from '#engine/utils/timerUtil';
import { Q_item } from '#game/data/bean/items';
import { EnumItemType } from '#game/data/enumItemType';
import { HuanhuaType } from '#game/data/huanhuaType';
import type { Item } from '#game/data/item';
import { LineOfGear } from '#game/data/lineNames';
import { Mgr } from '#game/main/mgr';
import { DuanzaoUtil } from '#game/utils/duanzaoUtil';
import { ItemUtil } from '#game/utils/itemUtil';
import { BtnGroupUtil } from '#game/ways/btnGroupUtil';
import { lineAdvanceIds } from '#game/ways/lineFunctions';
import { ItemInfo, type ResItemAddMessage, type ResItemChangeMessage } from './backpackMessages';
import { ItemUse } from './itemUse';
import { IsNotUsableYet } from './useDispatch';

const playerGearTypes: ReadonlySet<number> = new Set([
  EnumItemType.Equip,
  EnumItemType.Equip_Shutong,
  EnumItemType.Equip_Holy,
]);

const usableTypes: ReadonlySet<number> = new Set([
  EnumItemType.AUTOUSE,
  EnumItemType.SCRIPT,
  EnumItemType.ATTRIBUTE,
  EnumItemType.ADDBUFF,
  EnumItemType.SELECT_GIFT,
]);

/**
 * Gear of this quality or better isn't melted automatically when it arrives; of line gear only better pieces are kept.
 */
const minKeptQuality = ItemUtil.ITEM_QT_ORANGE;

/** A worn piece comes back before or after the message that another is worn in its place, but no later than this. */
const replacementMs = 1000;

const ToItemInfo = (item: Item): ItemInfo =>
  new ItemInfo({
    itemId: item.itemId!,
    itemModelId: item.itemModelId,
    num: item.itemNum,
    lostTime: item.GetOverdueTime(),
    strenthenLv: item.itemLevel,
    extraNum: item.GetItemAppendNum(),
  });

/**
 * What the client does by itself when an item arrives: it offers gear and usable items, uses some at once and melts bad
 * gear.
 */
export class ItemArrival extends ItemUse {
  protected _hasOfferedOldGear = false;
  /** Ids of items that have arrived and haven't been seen in the bag. */
  readonly newItemIds = new Set<string>();

  RecvResItemAddMessage({ item }: ResItemAddMessage): void {
    const request = this._RequestFor(item);
    this._requestedItems.delete(item.itemId.toString());
    if (!request?.wasOwned) this.newItemIds.add(item.itemId.toString());
    this._PutItem(item);
    if (this.GetEmptyGrid() === 0) Mgr.tips.ShowNotice('背包满了');
    const model = Q_item.Get(item.itemModelId);
    if (model?.q_type === EnumItemType.Handbook) Mgr.tujian.CheckJihuoItem(model.q_id);
    if (model && !request?.wasOwned) this._HandleNewItem(item, model, !request);
    if (model && request?.isReplaced)
      TimerUtil.SetTimeout(this, () => this._HandleReplacedPiece(item, model), replacementMs);
  }

  /** A worse piece may be melted, like a find. A better one was replaced on purpose, and isn't offered again. */
  private _HandleReplacedPiece(info: ItemInfo, model: Q_item): void {
    const isStillWorn = Mgr.equip.GetEquipByType(model.q_type, model.q_kind)?.itemId.Equal(info.itemId);
    if (this.GetItemById(info.itemId) && !isStillWorn && !this.IsBetter(info)) this._HandleNewItem(info, model, true);
  }

  private _HandleNewItem(info: ItemInfo, model: Q_item, mayMelt: boolean): void {
    const { q_type: type } = model;
    if (model.q_auto_use === 1) this._UseAtOnce(info, type);
    else if (playerGearTypes.has(type)) {
      if (ItemUtil.IsForJob(model)) this.WearEquip(info, mayMelt);
      else if (mayMelt) this.AutoMelting(info);
    } else if (type === EnumItemType.EquipBook) this.SendReqUseItemMessage(info.itemId);
    else if (type === EnumItemType.PetActivi) this._RequestPets();
    else if (usableTypes.has(type) || (type === EnumItemType.GIFT && model.q_whether_batch === 1)) this._OfferUse(info);
    else if (ItemUtil.IsEquip(type)) this._HandleLineGear(info, model, mayMelt);
  }

  /** Asks at most once a second: opening many gift packs brings many pets at once. */
  private _RequestPets(): void {
    if (!TimerUtil.BlockTime('pets', 1000)) Mgr.illusion.SendReqIllusionDataInfoToGameMessage(HuanhuaType.TYPE_PET);
  }

  private _UseAtOnce(info: ItemInfo, type: number): void {
    if (type !== EnumItemType.Fashion) this.SendReqUseItemMessage(info.itemId, info.num);
    else if (BtnGroupUtil.IsFunctionOpen(BtnGroupUtil.OPEN_TYPE_SHOW, BtnGroupUtil.SHORT_DISGUISE))
      Mgr.disguise.UseItem({ itemModelId: info.itemModelId, itemNum: info.num });
  }

  /** Offers to use an item, unless its feature isn't open yet. */
  private _OfferUse({ itemId, itemModelId }: ItemInfo): void {
    if (IsNotUsableYet(Q_item.Get(itemModelId)!)) return;
    Mgr.tips.cues.Add('edge', `item ${itemId}`, () => {
      const item = this.GetItemById(itemId);
      if (!item) return null;
      const cue = Mgr.uiMgr.ShowPanelByType('NewItemCueExt');
      cue.SetInfo(item);
      return cue;
    });
  }

  RecvResItemChangeMessage({ item }: ResItemChangeMessage): void {
    const oldItem = this._PutItem(item);
    const model = Q_item.Get(item.itemModelId);
    if (model?.q_type === EnumItemType.Handbook) Mgr.tujian.CheckJihuoItem(model.q_id);
    // An item whose number hasn't grown isn't new.
    if ((oldItem?.itemNum ?? 0) >= item.num || model?.q_whether_batch !== 1) return;
    if (this._RequestFor(item)?.wasOwned) return;
    if (usableTypes.has(model.q_type) || model.q_type === EnumItemType.GIFT) this._OfferUse(item);
  }

  // Gear

  /** Offers better gear that was in the bag at the login: the player may have found it while offline. */
  OnMapChanged(): void {
    if (!this._hasOfferedOldGear) this._OfferOldGear(({ q_type }) => playerGearTypes.has(q_type));
    this._hasOfferedOldGear = true;
  }

  OnLevelUp(previousLevel: number): void {
    this._OfferOldGear(({ q_type, q_level }) => playerGearTypes.has(q_type) && q_level > previousLevel);
  }

  OnLineUp(line: number, previousRank: number): void {
    this._OfferOldGear(({ q_type, q_rank }) => LineOfGear(q_type) === line && q_rank > previousRank);
  }

  private _OfferOldGear(IsOffered: (model: Q_item) => boolean): void {
    for (const item of this.GetItems()) {
      const model = item.GetModel();
      if (!model || !IsOffered(model)) continue;
      if (!playerGearTypes.has(model.q_type)) this._HandleLineGear(ToItemInfo(item), model, false);
      else if (this.IsBetter(item)) this._OfferGear(ToItemInfo(item), true);
    }
  }

  /** Offers a better piece. One that was in the bag already isn't put on by itself. */
  private _OfferGear(info: ItemInfo, wasInBag = false): void {
    const OpenCue = () => {
      if (!this.IsStillBetter(info)) return null;
      const cue = Mgr.uiMgr.ShowPanelByType('GuildBossMarkExt');
      cue.GetNewEquipTips(info, wasInBag);
      return cue;
    };
    Mgr.tips.cues.Add('edge', `item ${info.itemId}`, OpenCue, false, !wasInBag);
  }

  /** Offers a better piece. A worse one may be melted. */
  WearEquip(info: ItemInfo, mayMelt = true): void {
    if (this.IsBetter(info)) this._OfferGear(info);
    else if (mayMelt && ItemUtil.GetItemQuality(info) < minKeptQuality) this.AutoMelting(info);
  }

  /** Returns true for unexpired gear of the player's profession whose level or rank is reached. */
  IsWearable(info: Item | ItemInfo): boolean {
    const item = info instanceof ItemInfo ? ItemUtil.ItemInfoToItem(info) : info;
    const model = item.GetModel();
    if (!model || item.IsOverdue()) return false;
    return ItemUtil.IsEquip(model.q_type) && ItemUtil.IsForJob(model) && this.MeetsRequirement(model);
  }

  MeetsRequirement(model: Q_item): boolean {
    return playerGearTypes.has(model.q_type)
      ? Mgr.player.mainPlayer.attributeData.level >= model.q_level
      : this._IsLineRankReached(model);
  }

  /** Returns true if the player would gain combat power by wearing it now. */
  IsBetter(info: Item | ItemInfo): boolean {
    return this.IsWearable(info) && ItemUtil.GetFightPowerFromCurrent(info) > 0;
  }

  /** Returns false if the piece has been sold meanwhile, or something better put on. */
  IsStillBetter(info: ItemInfo): boolean {
    return !!this.GetItemById(info.itemId) && this.IsBetter(info);
  }

  /** Melts a piece if it is worse than the worn one in every respect. */
  AutoMelting(info: ItemInfo): void {
    if (!Mgr.melting.isAutoMelting || info.strenthenLv || ItemUtil.GetItemQuality(info) > minKeptQuality) return;
    if (ItemUtil.GetFightPowerFromCurrent(info) <= 0 && !this._HasBetterFirstAttribute(info))
      Mgr.melting.SendReqMeltingToGameMessage([info.itemId], true);
  }

  private _HasBetterFirstAttribute({ itemModelId }: ItemInfo): boolean {
    const { q_type = 0, q_kind = 0 } = Q_item.Get(itemModelId) ?? {};
    const wornPiece = Mgr.equip.GetEquipByType(q_type, q_kind);
    const PowerOf = (model: number) => DuanzaoUtil.GetEquipFighting(model, 0);
    return !!wornPiece && PowerOf(itemModelId) > PowerOf(wornPiece.itemModelId);
  }

  // Line gear

  private _HandleLineGear(info: ItemInfo, model: Q_item, mayMelt: boolean): void {
    if (mayMelt) this.AutoMelting(info);
    const line = LineOfGear(model.q_type)!;
    const advanceId = lineAdvanceIds[line] ?? 0;
    if (!BtnGroupUtil.IsFunctionOpen(Math.floor(advanceId / 100), advanceId % 100) || !this.IsBetter(info)) return;
    Mgr.tips.cues.Add('edge', `item ${info.itemId}`, () => {
      if (!this.IsStillBetter(info)) return null;
      const cue = Mgr.uiMgr.ShowPanelByType('NewEquipWarnExt');
      cue.ShowNewEquip(info, line);
      return cue;
    });
  }

  private _IsLineRankReached({ q_type, q_rank }: Q_item): boolean {
    const line = LineOfGear(q_type);
    return !!line && Mgr.resline.GetMgrByType(line).GetLayer() >= q_rank;
  }
}
