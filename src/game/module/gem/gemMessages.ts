import { list, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { record } = protocol({ module: 182, manager: 'gem' });

export class GemItemInfo extends record({ gemModelId: VarInt, isbind: VarInt }) {}

/** The three lists run side by side, one entry for each gem. */
export class GemInfo extends record({
  itemType: VarInt,
  gemModelList: list(GemItemInfo),
  equipLocationList: list(VarInt),
  gemLocationList: list(VarInt),
}) {}
