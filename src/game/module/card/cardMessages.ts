import { Byte, Str, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

// Requests have the lower numbers in this module.
const { ignored, request } = protocol({ module: 137, manager: 'card' });

export class ReqCardToServerMessage extends request(137101, { card: Str }) {}

export class ResCardToClientMessage extends ignored(137201, {
  errorcode: Byte,
  agid: VarInt,
  type: VarInt,
  giftid: VarInt,
}) {}
