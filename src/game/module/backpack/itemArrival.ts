import type { Long } from '#engine/net/long';
import type { MUIPanel } from '#engine/ui/base/panel';
import { TimerUtil } from '#engine/utils/timerUtil';
import { Q_item } from '#game/data/bean/items';
import { EnumItemType } from '#game/data/enumItemType';
import { HuanhuaType } from '#game/data/huanhuaType';
import type { Item } from '#game/data/item';
import { LineOfGear } from '#game/data/lineNames';
import { CueKind } from '#game/main/cueLine';
import { Mgr } from '#game/main/mgr';
import { PiecePower } from '#game/utils/gearStrength';
import { ItemUtil } from '#game/utils/itemUtil';
import { PieceOf } from '#game/utils/wardrobe';
import { BtnGroupUtil } from '#game/ways/btnGroupUtil';
import { ItemInfo, type ResItemAddMessage, type ResItemChangeMessage } from './backpackMessages';
import { ItemUse } from './itemUse';
import { IsForLater } from './useDispatch';

const ownGear: ReadonlySet<number> = new Set([EnumItemType.Equip, EnumItemType.Equip_Shutong, EnumItemType.Equip_Holy]);

const usable: ReadonlySet<number> = new Set([
  EnumItemType.AUTOUSE,
  EnumItemType.SCRIPT,
  EnumItemType.ATTRIBUTE,
  EnumItemType.ADDBUFF,
  EnumItemType.SELECT_GIFT,
]);

/** What somebody would rather wear than melt, however bad it is. */
const leastKept = ItemUtil.ITEM_QT_ORANGE;

/** Bought, made or chosen: whoever wanted it so won't have it melted unasked, whatever it is worth. */
const wanted = 2;

const ToInfo = (item: Item): ItemInfo =>
  new ItemInfo({
    itemId: item.itemId!,
    itemModelId: item.itemModelId,
    num: item.itemNum,
    strenthenLv: item.itemLevel,
    extraNum: item.GetItemAppendNum(),
  });

/** What happens by itself when something comes into the bag. It only asks: the server decides. */
export class ItemArrival extends ItemUse {
  /** Better than what is worn, and not offered yet. */
  readonly newEquipList: ItemInfo[] = [];
  readonly newResEquipList: ItemInfo[] = [];
  /** What can be used, and hasn't been offered yet. */
  protected _usable: Long[] = [];
  protected _hasLooked = false;
  /** By id, what was there already when he came, beside something that he wears. */
  protected readonly _old = new Set<string>();
  /** By id, what has come and hasn't been looked at. */
  readonly news = new Set<string>();

  RecvResItemAddMessage({ type, item }: ResItemAddMessage): void {
    this.news.add(item.itemId.toString());
    this._Put(item);
    if (this.GetEmptyGrid() === 0) Mgr.tips.ShowNotice('背包满了');
    const model = Q_item.Get(item.itemModelId);
    if (model) this._Receive(item, model, type !== wanted);
    this._Offer();
  }

  /** What is left of each kind waits for its turn. */
  private _Offer(): void {
    const { cues } = Mgr.tips;
    if (this.newEquipList.length) cues.Offer(CueKind.GEAR, () => this._ShowGear());
    if (this.newResEquipList.length) cues.Offer(CueKind.LINE_GEAR, () => this._ShowLineGear());
    if (this._usable.length) cues.Offer(CueKind.ITEM, () => this._ShowUsable());
  }

  private _ShowGear(): MUIPanel | null {
    const next = this.NextEquip();
    this._Offer();
    if (!next) return null;
    const cue = Mgr.uiMgr.ShowPanelByType('GuildBossMarkExt');
    cue.GetNewEquipTips(next, this._old.has(next.itemId.toString()));
    return cue;
  }

  private _ShowLineGear(): MUIPanel | null {
    const next = this.NextResEquip();
    this._Offer();
    if (!next) return null;
    const cue = Mgr.uiMgr.ShowPanelByType('NewEquipWarnExt');
    cue.ShowNewEquip(next, LineOfGear(Q_item.Get(next.itemModelId)!.q_type)!);
    return cue;
  }

  private _ShowUsable(): MUIPanel | null {
    const item = this._usable.map((id) => this.GetItemById(id)).find(Boolean);
    this._usable = this._usable.filter((id) => item && !id.Equal(item.itemId!) && this.GetItemById(id));
    this._Offer();
    if (!item) return null;
    const cue = Mgr.uiMgr.ShowPanelByType('NewItemCueExt');
    cue.SetInfo(item);
    return cue;
  }

  private _Receive(info: ItemInfo, model: Q_item, isFind: boolean): void {
    const { q_type: type, q_id: id } = model;
    if (model.q_auto_use === 1) this._UseAtOnce(info, type);
    else if (ownGear.has(type)) {
      if (ItemUtil.IsForJob(model)) this.WearEquip(info, isFind);
      else if (isFind) this.AutoMelting(info);
    } else if (type === EnumItemType.EquipBook) this.SendReqUseItemMessage(info.itemId);
    else if (type === EnumItemType.Handbook) Mgr.tujian.CheckJihuoItem(id);
    else if (type === EnumItemType.PetActivi) this._AskForPets();
    else if (usable.has(type) || (type === EnumItemType.GIFT && model.q_whether_batch === 1)) this._OfferUse(info);
    else if (ItemUtil.IsEquip(type)) this._ReceiveForLine(info, model, isFind);
  }

  /** Out of a heap of boxes many come at once. */
  private _AskForPets(): void {
    if (!TimerUtil.BlockTime('pets', 1000)) Mgr.illusion.SendReqIllusionDataInfoToGameMessage(HuanhuaType.TYPE_PET);
  }

  private _UseAtOnce(info: ItemInfo, type: number): void {
    if (type !== EnumItemType.Fashion) this.SendReqUseItemMessage(info.itemId, info.num);
    else if (BtnGroupUtil.IsFunctionOpen(BtnGroupUtil.OPEN_TYPE_SHOW, BtnGroupUtil.SHORT_DISGUISE))
      Mgr.disguise.UseItem({ itemModelId: info.itemModelId, itemNum: info.num });
  }

  /** Nobody is urged to use what leads nowhere yet. */
  private _OfferUse({ itemId, itemModelId }: ItemInfo): void {
    if (IsForLater(Q_item.Get(itemModelId)!)) return;
    if (!this._usable.some((id) => id.Equal(itemId))) this._usable.push(itemId);
    this._Offer();
  }

  RecvResItemChangeMessage({ item }: ResItemChangeMessage): void {
    const old = this._Put(item);
    const model = Q_item.Get(item.itemModelId);
    if (model?.q_type === EnumItemType.Handbook) Mgr.tujian.CheckJihuoItem(model.q_id);
    // What was put on or away and comes back is no find.
    if (!old || old.itemNum >= item.num || model?.q_whether_batch !== 1) return;
    if (usable.has(model.q_type) || model.q_type === EnumItemType.GIFT) this._OfferUse(item);
  }

  // Gear

  /** What he found just before he left hasn't been offered: he is asked before it takes the place of what he wears. */
  OnMapChanged(): void {
    if (this._hasLooked) return;
    this._hasLooked = true;
    // What his absence has brought waits already.
    const waiting = new Set(this.newEquipList.map(({ itemId }) => itemId.toString()));
    const better = this.GetItems().filter(
      (item) =>
        ownGear.has(item.GetModel()?.q_type ?? 0) && this.IsBetter(item) && !waiting.has(item.itemId!.toString()),
    );
    for (const item of better) {
      const { q_type: type, q_kind: kind } = item.GetModel()!;
      if (Mgr.equip.GetEquipByType(type, kind)) this._old.add(item.itemId!.toString());
      this.newEquipList.push(ToInfo(item));
    }
    this._Offer();
  }

  /** What has lain in the bag because he wasn't ready for it is offered as if it came now. */
  private _OfferReady(isNews: (model: Q_item) => boolean): void {
    for (const item of this.GetItems()) {
      const model = item.GetModel();
      if (!model || !ItemUtil.IsEquip(model.q_type) || !isNews(model)) continue;
      const info = ToInfo(item);
      if (!ownGear.has(model.q_type)) this._ReceiveForLine(info, model, false);
      else if (this.IsBetter(item)) this.newEquipList.push(info);
    }
    this._Offer();
  }

  OnLevelUp(before: number): void {
    this._OfferReady(({ q_type, q_level }) => ownGear.has(q_type) && q_level > before);
  }

  OnLineUp(line: number, before: number): void {
    this._OfferReady(({ q_type, q_rank }) => LineOfGear(q_type) === line && q_rank > before);
  }

  /** Better pieces are offered one after another, worse ones may be melted. */
  WearEquip(info: ItemInfo, isFind = true): void {
    if (this.IsBetter(info)) this.newEquipList.push(info);
    else if (isFind && ItemUtil.GetItemQuality(info) < leastKept) this.AutoMelting(info);
  }

  /** Gear that is made for the hero, and that he is ready for. */
  IsWearable(info: Item | ItemInfo): boolean {
    const model = Q_item.Get(info.itemModelId);
    return !!model && ItemUtil.IsEquip(model.q_type) && ItemUtil.IsForJob(model) && this.IsReadyFor(model);
  }

  IsReadyFor(model: Q_item): boolean {
    return ownGear.has(model.q_type)
      ? Mgr.player.mainPlayer.attributeData.level >= model.q_level
      : this._IsLineReady(model);
  }

  /** Gear that the hero would do well to put on now. */
  IsBetter(info: Item | ItemInfo): boolean {
    return this.IsWearable(info) && ItemUtil.GetFightPowerFromCurrent(info) > 0;
  }

  /** Meanwhile it may have been sold, or something better put on. */
  IsLeftToWear(info: ItemInfo): boolean {
    return !!this.GetItemById(info.itemId) && this.IsBetter(info);
  }

  /** The best first: others for its place are none any more. */
  NextEquip(): ItemInfo | null {
    const { newEquipList: list } = this;
    const Gain = (info: ItemInfo) => ItemUtil.GetFightPowerFromCurrent(info);
    const left = list.filter((info) => this.IsLeftToWear(info));
    const [next, ...others] = left.sort((a, b) => Gain(b) - Gain(a));
    list.splice(0, list.length, ...others);
    return next ?? null;
  }

  AutoMelting(info: ItemInfo): void {
    if (!Mgr.melting.isAutoMelting || info.strenthenLv) return;
    if (ItemUtil.GetFightPowerFromCurrent(info) <= 0 && ItemUtil.GetItemQuality(info) <= leastKept)
      Mgr.melting.SendReqMeltingToGameMessage([info.itemId]);
  }

  // What mounts and companions wear

  private _ReceiveForLine(info: ItemInfo, model: Q_item, isFind: boolean): void {
    if (isFind) this.AutoMelting(info);
    if (this._IsLineReady(model) && this._IsBetterForLine(info)) this.newResEquipList.push(info);
  }

  private _IsLineReady({ q_type, q_rank }: Q_item): boolean {
    const line = LineOfGear(q_type);
    if (!line) return false;
    const manager = Mgr.resline.GetMgrByType(line);
    return manager.IsOpenFunc() && manager.GetLayer() >= q_rank;
  }

  private _IsBetterForLine(info: ItemInfo): boolean {
    const { q_type = 0, q_kind = 0 } = Q_item.Get(info.itemModelId) ?? {};
    const worn = Mgr.equip.GetEquipByType(q_type, q_kind);
    return !worn || PiecePower(PieceOf(info)) > PiecePower(PieceOf(worn));
  }

  /** He hasn't answered yet: it is offered again, if it is still of use. */
  OfferForLineAgain(info: ItemInfo): void {
    this.newResEquipList.unshift(info);
    this._Offer();
  }

  NextResEquip(): ItemInfo | null {
    for (let next = this.newResEquipList.shift(); next; next = this.newResEquipList.shift())
      if (this.GetItemById(next.itemId) && this._IsBetterForLine(next)) return next;
    return null;
  }
}
