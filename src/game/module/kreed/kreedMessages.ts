import { VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

// `type` 1 is the realm of fire, 2 the realm of ice.
const { ignored, request } = protocol({ module: 188, manager: 'kreed' });

export class ResSendKreedInfoToClientMessage extends ignored(188101, {
  type: VarInt,
  changenum: VarInt,
  toplv: VarInt,
}) {}

export class ResKreedChargeInfoToClientMessage extends ignored(188102, {
  type: VarInt,
  leftnum: VarInt,
  totalnum: VarInt,
  zonemodelId: VarInt,
  remandtime: VarInt,
}) {}

export class ResKreedZoneClearanceToClientMessage extends ignored(188103, { zoneModelid: VarInt, time: VarInt }) {}

export class ReqKreedInfoToGameMessage extends request(188201, {}) {}

export class ReqOpenKreedToGameMessage extends request(188202, { type: VarInt, zoneModelId: VarInt }) {}

export class ReqKreedAwardToGameMessage extends request(188203, { zoneModelId: VarInt }) {}
