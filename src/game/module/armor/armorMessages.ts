import { Byte, Id, list, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { record, received, ignored, request } = protocol({ module: 237, manager: 'armor' });

export class ArmorEquipInfo extends record({ equipModelId: VarInt, isbind: VarInt }) {}

/** The value of `activateTime` for a player who owns the light wings for good. */
export const permanentActivateTime = -1;

/**
 * `attList` has pairs: an item id, and how many of that item have been used for tempering. `activateTime` is in
 * seconds; 0 means never activated, -1 for ever.
 */
export class ArmorDataInfo extends record({
  showModelId: VarInt,
  attList: list(VarInt),
  activateTime: VarInt,
  equips: list(ArmorEquipInfo),
}) {}

/**
 * Sent unasked after each login of a player with light wings. Otherwise their page has no red dot until it was opened.
 * Without a row 1002 in `Q_newfunc` whose conditions are met, it has no tab either.
 */
export class ResArmorDataInfoToClientMessage extends received(237101, { armorDataInfo: ArmorDataInfo }) {}

/** 1 is success. */
export class ResArmorCuilianResultToClientMessage extends received(237102, { result: Byte }) {}

/** Any player nearby now wears these wings; 0 means none. */
export class ResArmorChangeShowClientMessage extends received(237103, { playerId: Id, showModelId: VarInt }) {}

/**
 * The light wings have been activated for the first time. Sent unasked when the light wings are activated. Otherwise no
 * cue announces them.
 */
export class ResArmorActiveClientMessage extends received(237104, {}) {}

/** Type 0: a piece has been put on; 1: taken off. */
export class ResArmorEquipChangeToClientMessage extends ignored(237105, {
  type: Byte,
  pos: Byte,
  equipInfo: ArmorEquipInfo,
}) {}

/** Sent without a tap after each `ResArmorCuilianResultToClientMessage`. */
export class ReqArmorDataInfoToGameMessage extends request(237201, {}) {}

/** Tempers the light wings with items. */
export class ReqArmorCuilianToGameMessage extends request(237202, { itemModelId: VarInt, itemNum: VarInt }) {}

/** Puts on the wings `showModelId`; 0 takes the wings off. */
export class ReqArmorChangeShowToGameMessage extends request(237203, { showModelId: VarInt }) {}

/** `itemmodelid` is the unique id of an item in the bag, not its model id. */
export class ReqArmorEquipSetToGameMessage extends request(237204, { pos: Byte, itemmodelid: Id }) {}

export class ReqArmorEquipClearToGameMessage extends request(237205, { pos: Byte }) {}
