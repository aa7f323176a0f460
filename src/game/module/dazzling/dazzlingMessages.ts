import { Id, list, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { record, ignored, request } = protocol({ module: 240, manager: 'dazzling' });

export class EquipDazzlingInfo extends record({ equipType: VarInt, equipLocation: VarInt, dazzlingLevel: VarInt }) {}

export class ResEquipDazzlingAllInfoToClientMessage extends ignored(240101, {
  dazzlingInfos: list(EquipDazzlingInfo),
}) {}

export class ResEquipDazzlingInfoToClientMessage extends ignored(240102, {
  equipType: VarInt,
  equipDazzlingInfo: EquipDazzlingInfo,
}) {}

/** Type 0 requests all types. */
export class ReqEquipDazzlingInfoToGameMessage extends request(240201, { equipType: VarInt }) {}

/** Consumes the items to raise the crystal in the slot of the main item. */
export class ReqEquipDazzlingChangeToGameMessage extends request(240202, {
  equipType: VarInt,
  equipLocation: VarInt,
  mainItemId: Id,
  itemIds: list(Id),
}) {}
