import type { Long } from '#engine/net/long';
import { EnumEventType, GameEventMgr } from '#game/main/gameEvent';
import { Mgr } from '#game/main/mgr';
import { ItemInfo } from '#game/module/backpack/backpackMessages';
import {
  ReqResourceEquipClearToGameMessage,
  ReqResourceEquipSetToGameMessage,
  type ResResourceEquipChangeToClientMessage,
} from './resourceequipMessages';

const [worn, takenOff] = [0, 1];
const slotCount = 4;

/** What mounts, companions and the other growth lines wear; each line keeps its own. */
export class ResourceequipModMgr {
  SendReqResourceEquipSetToGameMessage(resourceType: number, pos: number, itemmodelid: Long): void {
    Mgr.msgMgr.Send(new ReqResourceEquipSetToGameMessage({ resourceType, pos, itemmodelid }));
  }

  SendReqResourceEquipClearToGameMessage(resourceType: number, pos: number): void {
    Mgr.msgMgr.Send(new ReqResourceEquipClearToGameMessage({ resourceType, pos }));
  }

  RecvResResourceEquipChangeToClientMessage(message: ResResourceEquipChangeToClientMessage): void {
    const { resourceType, type, pos, equipInfo } = message;
    const line = Mgr.resline.GetMgrByType(resourceType);
    if (type === worn) Mgr.tips.ShowNotice('穿戴成功');
    if (pos < slotCount && (type === worn || type === takenOff)) {
      const equips = line.GetEquip();
      while (equips.length < slotCount) equips.push(new ItemInfo());
      equips[pos] = type === worn ? equipInfo : new ItemInfo();
      GameEventMgr.DispatchEvent(EnumEventType.GAME_EQUIP_CHANGED);
    }
    line.GetReslineMainPanel()?._updataGrid();
    if (Mgr.uiMgr.IsPanelShowByName('NewEquipWarnExt')) Mgr.uiMgr.GetPanelByType('NewEquipWarnExt')!.Yield();
  }
}
