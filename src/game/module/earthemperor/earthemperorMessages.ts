import { VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

// Here requests have the lower numbers.
const { unheeded, request } = protocol({ module: 163, manager: 'earthemperor' });

export class ReqMagicEarthEmperorMessage extends request(163101, { itemModelId: VarInt }) {}

export class ReqActiveEarthEmperorMessage extends request(163102, {}) {}

/** When it ends, in seconds; 0: it has ended; -1: never; -2: it has not begun. */
export class ResEarthEmperorPanelMessage extends unheeded(163201, { deadLine: VarInt }) {}
