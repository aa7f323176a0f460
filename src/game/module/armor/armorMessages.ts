import { VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { record } = protocol({ module: 237, manager: 'armor' });

export class ArmorEquipInfo extends record({ equipModelId: VarInt, isbind: VarInt }) {}
