import type { Long } from '#engine/net/long';
import { EnumEventType, GameEventMgr } from '#game/main/gameEvent';
import { Mgr } from '#game/main/mgr';
import { ItemInfo } from '#game/module/backpack/backpackMessages';
import {
  ReqResourceEquipClearToGameMessage,
  ReqResourceEquipSetToGameMessage,
  type ResResourceEquipChangeToClientMessage,
} from './resourceequipMessages';

/** `type` of `ResResourceEquipChangeToClientMessage`. */
const putOnType = 0;
const takenOffType = 1;
const slotCount = 4;

/** Line gear: the four pieces that each growth line wears. */
export class ResourceequipModMgr {
  SendReqResourceEquipSetToGameMessage(resourceType: number, pos: number, itemmodelid: Long): void {
    Mgr.backpack.OnWearRequested(itemmodelid);
    Mgr.msgMgr.Send(new ReqResourceEquipSetToGameMessage({ resourceType, pos, itemmodelid }));
  }

  SendReqResourceEquipClearToGameMessage(resourceType: number, pos: number): void {
    Mgr.backpack.OnItemRequested(Mgr.resline.GetMgrByType(resourceType).GetEquip()[pos], true);
    Mgr.msgMgr.Send(new ReqResourceEquipClearToGameMessage({ resourceType, pos }));
  }

  RecvResResourceEquipChangeToClientMessage(message: ResResourceEquipChangeToClientMessage): void {
    const { resourceType, type, pos, equipInfo } = message;
    const line = Mgr.resline.GetMgrByType(resourceType);
    if (type === putOnType) Mgr.tips.ShowNotice('穿戴成功');
    if (pos < slotCount && (type === putOnType || type === takenOffType)) {
      const equips = line.GetEquip();
      while (equips.length < slotCount) equips.push(new ItemInfo());
      equips[pos] = type === putOnType ? equipInfo : new ItemInfo();
      GameEventMgr.DispatchEvent(EnumEventType.GAME_EQUIP_CHANGED);
    }
    line.GetReslineMainPanel()?._updataGrid();
  }
}
