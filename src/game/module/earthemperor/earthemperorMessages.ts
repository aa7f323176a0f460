import { VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

// Requests have the lower numbers in this module.
const { ignored, request } = protocol({ module: 163, manager: 'earthemperor' });

export class ReqMagicEarthEmperorMessage extends request(163101, { itemModelId: VarInt }) {}

export class ReqActiveEarthEmperorMessage extends request(163102, {}) {}

/** The end in seconds; 0: it has ended; -1: never ends; -2: it hasn't begun. */
export class ResEarthEmperorPanelMessage extends ignored(163201, { deadLine: VarInt }) {}
