import { Id, VarInt } from '#engine/net/codec';
import { ItemInfo } from '#game/module/backpack/backpackMessages';
import { protocol } from '#game/net/protocol';

const { received, request } = protocol({ module: 107, manager: 'equip' });

/**
 * Gear of the player and of the book boy takes over the strengthening of the piece that it replaces. Sent unasked when a
 * piece of gear is put on, and when a worn divine piece was upgraded. Otherwise the role's page lacks it.
 */
export class WearEquipItemMessage extends received(107101, { equip: ItemInfo, itemType: VarInt }) {}

/**
 * `gridId` is the bag's cell into which the piece went. Sent unasked when a piece of gear is taken off. Otherwise the
 * role's page still has it.
 */
export class UnwearEquipItemMessage extends received(107102, { itemId: Id, gridId: VarInt, itemType: VarInt }) {}

/** Sent without a tap ten seconds after better gear has arrived, unless the player closes its cue. */
export class WearEquipMessage extends request(107201, { itemId: Id }) {}

/** Puts the piece into this cell of the bag. With 0, or -1 for a full bag, the server chooses one. */
export class UnwearEquipMessage extends request(107202, { itemId: Id, cellId: VarInt, itemType: VarInt }) {}
