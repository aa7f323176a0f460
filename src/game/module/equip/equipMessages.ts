import { Id, VarInt } from '#engine/net/codec';
import { ItemInfo } from '#game/module/backpack/backpackMessages';
import { protocol } from '#game/net/protocol';

const { received, request } = protocol({ module: 107, manager: 'equip' });

export class WearEquipItemMessage extends received(107101, { equip: ItemInfo, itemType: VarInt }) {}

/** The grid is the one in the bag that it went to. */
export class UnwearEquipItemMessage extends received(107102, { itemId: Id, gridId: VarInt, itemType: VarInt }) {}

export class WearEquipMessage extends request(107201, { itemId: Id }) {}

/** Into this cell of the bag; 0 leaves the choice to the server. */
export class UnwearEquipMessage extends request(107202, { itemId: Id, cellId: VarInt, itemType: VarInt }) {}
