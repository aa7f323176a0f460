import { Byte, list, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { record } = protocol({ module: 234, manager: 'equipRefine' });

/** One position's stones as flat pairs: model, number, model, number. */
export class EquipRefineInfo extends record({ equipLocation: Byte, refinelList: list(VarInt) }) {}

export class RefineSysInfo extends record({ sysType: VarInt, equipRefinelList: list(EquipRefineInfo) }) {}

export class EquipPosSuitInfo extends record({ equipPos: VarInt, equipSuit: VarInt, itemType: VarInt }) {}
