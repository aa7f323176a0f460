import { VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { received } = protocol({ module: 261, manager: 'recharge' });

/** The credit that is left for purchases, on a server that takes no real money. */
export class ResCreditToClientMessage extends received(261101, { left: VarInt }) {}
