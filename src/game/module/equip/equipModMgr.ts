import type { Long } from '#engine/net/long';
import { Tell } from '#game/base/scene/tell';
import { Q_item } from '#game/data/bean/items';
import { EnumEventType, GameEventMgr } from '#game/main/gameEvent';
import { Mgr } from '#game/main/mgr';
import type { ItemInfo } from '#game/module/backpack/backpackMessages';
import type { MyPlayerInfo } from '#game/module/player/playerRecords';
import {
  type UnwearEquipItemMessage,
  UnwearEquipMessage,
  type WearEquipItemMessage,
  WearEquipMessage,
} from './equipMessages';

const KindOf = ({ itemModelId }: ItemInfo) => Q_item.Get(itemModelId)?.q_kind;

/** What the hero and his book boy wear, as the server tells it; a growth line keeps its own. */
export class EquipModMgr {
  private _equips = new Map<number, ItemInfo[]>();

  InitEquip(list: MyPlayerInfo['playerEquipInfos']): void {
    this._equips = new Map(list.map(({ equipType, equips }) => [equipType, equips]));
  }

  GetEquipsByType(equipType: number): ItemInfo[] {
    return this._equips.get(equipType) ?? [];
  }

  /** In one place, by the item's type and kind. */
  GetEquipByType(type: number, kind: number): ItemInfo | null {
    const line = Tell(Mgr.resline, 'GetResTypeByEquipType', type);
    const worn = line
      ? (Tell(Tell(Mgr.resline, 'GetMgrByType', line) as object, 'GetEquip') as (ItemInfo | null)[] | undefined)
      : this.GetEquipsByType(type);
    return worn?.find((equip) => equip?.itemModelId && KindOf(equip) === kind) ?? null;
  }

  ChangEquip(equipType: number, equip: ItemInfo): void {
    const kind = KindOf(equip);
    const others = this.GetEquipsByType(equipType).filter((worn) => kind === undefined || KindOf(worn) !== kind);
    this._Set(equipType, [...others, equip]);
  }

  UnWearEquip(equipType: number, equipId: Long): void {
    const worn = this.GetEquipsByType(equipType);
    const others = worn.filter(({ itemId }) => !itemId.Equal(equipId));
    if (others.length < worn.length) this._Set(equipType, others);
  }

  private _Set(equipType: number, equips: ItemInfo[]): void {
    this._equips.set(equipType, equips);
    GameEventMgr.DispatchEvent(EnumEventType.GAME_EQUIP_CHANGED);
  }

  RecvWearEquipItemMessage({ itemType, equip }: WearEquipItemMessage): void {
    this.ChangEquip(itemType, equip);
  }

  RecvUnwearEquipItemMessage({ itemType, itemId }: UnwearEquipItemMessage): void {
    this.UnWearEquip(itemType, itemId);
  }

  SendWearEquipMessage(itemId: Long): void {
    Mgr.msgMgr.Send(new WearEquipMessage({ itemId }));
  }

  SendUnwearEquipMessage(itemId: Long, cellId = 0, itemType = 1): void {
    Mgr.msgMgr.Send(new UnwearEquipMessage({ itemId, cellId, itemType }));
  }
}
