import type { Long } from '#engine/net/long';
import { Q_item, Q_item_simpact } from '#game/data/bean/items';
import { EnumItemType } from '#game/data/enumItemType';
import type { Item } from '#game/data/item';
import { EnumEventType, GameEventMgr } from '#game/main/gameEvent';
import { Mgr } from '#game/main/mgr';
import type { ItemInfo } from '#game/module/backpack/backpackMessages';
import type { MyPlayerInfo } from '#game/module/player/playerRecords';
import { ParseUtil } from '#game/utils/parseUtil';
import {
  type UnwearEquipItemMessage,
  UnwearEquipMessage,
  type WearEquipItemMessage,
  WearEquipMessage,
} from './equipMessages';

const SlotOf = ({ itemModelId }: ItemInfo) => Q_item.Get(itemModelId)?.q_kind;

export interface WornPiece {
  item: ItemInfo;
  typeObj: Q_item;
  propObj: Q_item_simpact | undefined;
}

/** The gear worn by the player and the book boy. Line gear belongs to its growth line. */
export class EquipModMgr {
  private _equips = new Map<number, ItemInfo[]>();

  InitEquip(list: MyPlayerInfo['playerEquipInfos']): void {
    this._equips = new Map(list.map(({ equipType, equips }) => [equipType, equips]));
  }

  GetEquipsByType(equipType: number): ItemInfo[] {
    return this._equips.get(equipType) ?? [];
  }

  /** Returns the piece worn in a slot (`kind`) of this item type, line gear included. */
  GetEquipByType(type: number, kind: number): ItemInfo | null {
    const line = Mgr.resline.GetResTypeByEquipType(type);
    const wornPieces = line ? Mgr.resline.GetMgrByType(line).GetEquip() : this.GetEquipsByType(type);
    return wornPieces?.find((equip) => equip?.itemModelId && SlotOf(equip) === kind) ?? null;
  }

  /** Returns the player's own gear with its table rows. */
  GetEquips(): WornPiece[] {
    return this.GetEquipsByType(EnumItemType.Equip).flatMap((item) => {
      const typeObj = Q_item.Get(item.itemModelId);
      return typeObj ? { item, typeObj, propObj: Q_item_simpact.Get(item.itemModelId) } : [];
    });
  }

  /** Returns how much of an attribute a model of gear has by itself. */
  GetAttribute(atype: number, itemModelId: number): number {
    const modelAttributes = ParseUtil.ReadAttributes(Q_item_simpact.Get(itemModelId)?.q_attribute);
    return modelAttributes.find(({ type }) => type === atype)?.value ?? 0;
  }

  /** Returns how much of an attribute this single piece has beyond its model. */
  GetAddAttribute(atype: number, equ: Item): number {
    return equ.GetItemAttributes().reduce((sum, { type, value }) => sum + (type === atype ? value : 0), 0);
  }

  // Changes of worn gear

  ChangEquip(equipType: number, equip: ItemInfo): void {
    const kind = SlotOf(equip);
    const otherPieces = this.GetEquipsByType(equipType).filter((worn) => kind === undefined || SlotOf(worn) !== kind);
    this._SetEquips(equipType, [...otherPieces, equip]);
  }

  UnWearEquip(equipType: number, equipId: Long): void {
    const wornPieces = this.GetEquipsByType(equipType);
    const otherPieces = wornPieces.filter(({ itemId }) => !itemId.Equal(equipId));
    if (otherPieces.length < wornPieces.length) this._SetEquips(equipType, otherPieces);
  }

  private _SetEquips(equipType: number, equips: ItemInfo[]): void {
    this._equips.set(equipType, equips);
    GameEventMgr.DispatchEvent(EnumEventType.GAME_EQUIP_CHANGED);
  }

  RecvWearEquipItemMessage({ itemType, equip }: WearEquipItemMessage): void {
    this.ChangEquip(itemType, equip);
    this._RefreshRolePage();
  }

  RecvUnwearEquipItemMessage({ itemType, itemId }: UnwearEquipItemMessage): void {
    this.UnWearEquip(itemType, itemId);
    this._RefreshRolePage();
  }

  private _RefreshRolePage(): void {
    Mgr.uiMgr.GetPanelByType('PlayerPanelExt')?._equipPanel?.UpdateInfo();
  }

  SendWearEquipMessage(itemId: Long): void {
    Mgr.backpack.OnWearRequested(itemId);
    Mgr.msgMgr.Send(new WearEquipMessage({ itemId }));
  }

  SendUnwearEquipMessage(itemId: Long, cellId = 0, itemType = 1): void {
    const piece = this.GetEquipsByType(itemType).find((worn) => worn.itemId.Equal(itemId));
    Mgr.backpack.OnItemRequested(piece, true);
    Mgr.msgMgr.Send(new UnwearEquipMessage({ itemId, cellId, itemType }));
  }
}
