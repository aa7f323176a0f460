import { Byte, list, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { record, received, ignored, request } = protocol({ module: 119, manager: 'shortcutbar' });

export class ShortCutBarInfo extends record({ shortCutBarType: VarInt, modelId: VarInt, position: VarInt }) {}

export class ResShortCutInfoMessage extends received(119101, { shortCutBarList: list(ShortCutBarInfo) }) {}

export class ResShortCutBarAddMessage extends ignored(119102, { shortCutBarInfo: ShortCutBarInfo }) {}

export class ResShortCutBarRemoveMessage extends ignored(119103, { position: VarInt }) {}

/** `handleType` 0: add, 1: remove, 2: move to `tarPosition`. */
export class ReqShortCutBarHandleMessage extends request(119201, {
  handleType: Byte,
  shortCutBarType: VarInt,
  modelId: VarInt,
  handledPosition: VarInt,
  tarPosition: VarInt,
}) {}
