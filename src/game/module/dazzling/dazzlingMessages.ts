import { VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { record } = protocol({ module: 240, manager: 'dazzling' });

export class EquipDazzlingInfo extends record({ equipType: VarInt, equipLocation: VarInt, dazzlingLevel: VarInt }) {}
