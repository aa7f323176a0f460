import { VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { received } = protocol({ module: 261, manager: 'recharge' });

/** Where no money is taken the server lends what a purchase costs: so much is left of it. */
export class ResCreditToClientMessage extends received(261101, { left: VarInt }) {}
