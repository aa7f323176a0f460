import { Byte, Id, list, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { record, received, unheeded, request } = protocol({ module: 237, manager: 'armor' });

export class ArmorEquipInfo extends record({ equipModelId: VarInt, isbind: VarInt }) {}

/** When the wings have been activated, of whoever owns them. */
export const forGood = -1;

/** Attributes are flat pairs of a material and how many of it have gone in; activated at 0 never. */
export class ArmorDataInfo extends record({
  showModelId: VarInt,
  attList: list(VarInt),
  activateTime: VarInt,
  equips: list(ArmorEquipInfo),
}) {}

export class ResArmorDataInfoToClientMessage extends received(237101, { armorDataInfo: ArmorDataInfo }) {}

/** 1 is success. */
export class ResArmorCuilianResultToClientMessage extends received(237102, { result: Byte }) {}

/** Of anybody in sight; 0 wears none. */
export class ResArmorChangeShowClientMessage extends received(237103, { playerId: Id, showModelId: VarInt }) {}

/** For the first time. */
export class ResArmorActiveClientMessage extends received(237104, {}) {}

/** 0 puts it on, 1 takes it off. */
export class ResArmorEquipChangeToClientMessage extends unheeded(237105, {
  type: Byte,
  pos: Byte,
  equipInfo: ArmorEquipInfo,
}) {}

export class ReqArmorDataInfoToGameMessage extends request(237201, {}) {}

/** So many of a material go in. */
export class ReqArmorCuilianToGameMessage extends request(237202, { itemModelId: VarInt, itemNum: VarInt }) {}

/** 0 takes it off. */
export class ReqArmorChangeShowToGameMessage extends request(237203, { showModelId: VarInt }) {}

/** The item is one of the bag, by its own id. */
export class ReqArmorEquipSetToGameMessage extends request(237204, { pos: Byte, itemmodelid: Id }) {}

export class ReqArmorEquipClearToGameMessage extends request(237205, { pos: Byte }) {}
