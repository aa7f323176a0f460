import { Id, list, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { received, request } = protocol({ module: 117, manager: 'melting' });

/** `meltingExp` is the progress within the level. */
export class ResMeltingInfoToClientMessage extends received(117101, { meltingLevel: VarInt, meltingExp: VarInt }) {}

/** Sent without a tap when useless gear arrives, if the player has turned on automatic melting. */
export class ReqMeltingToGameMessage extends request(
  117201,
  { itemList: list(Id) },
  { answer: ResMeltingInfoToClientMessage },
) {}

export class ReqOpenMeltingToGameMessage extends request(117202, {}, { answer: ResMeltingInfoToClientMessage }) {}
