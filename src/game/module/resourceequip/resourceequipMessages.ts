import { Byte, Id } from '#engine/net/codec';
import { ItemInfo } from '#game/module/backpack/backpackMessages';
import { protocol } from '#game/net/protocol';

const { received, request } = protocol({ module: 139, manager: 'resourceequip' });

/**
 * `type` 0: put on, 1: taken off. Sent unasked when a piece of line gear is put on or taken off. Otherwise the line's
 * page shows the old piece until it is opened again.
 */
export class ResResourceEquipChangeToClientMessage extends received(139101, {
  resourceType: Byte,
  type: Byte,
  pos: Byte,
  equipInfo: ItemInfo,
}) {}

/** `itemmodelid` is the id of the item, not of its model. */
export class ReqResourceEquipSetToGameMessage extends request(139201, {
  resourceType: Byte,
  pos: Byte,
  itemmodelid: Id,
}) {}

export class ReqResourceEquipClearToGameMessage extends request(139202, { resourceType: Byte, pos: Byte }) {}
