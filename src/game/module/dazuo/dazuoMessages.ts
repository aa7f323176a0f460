import { Byte, Id, Short, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

/** State 0 doesn't meditate, 1 meditates alone, 2 with a partner. */
const { ignored, request } = protocol({ module: 136, manager: 'dazuo' });

export class ResDazuoStateChangeMessage extends ignored(136101, {
  state: Byte,
  otherid: Id,
  otherx: Short,
  othery: Short,
  startTime: Id,
}) {}

/** The state of a player nearby; B is the partner. */
export class ResDazuoStateBroadCastMessage extends ignored(136102, {
  state: Byte,
  roleAId: Id,
  roleAX: Short,
  roleAY: Short,
  roleBId: Id,
  roleBX: Short,
  roleBY: Short,
}) {}

export class ResDazuoEruptMessage extends ignored(136103, { duration: VarInt, dazuoexp: VarInt, isCrit: VarInt }) {}

/** Another player asks to meditate together. */
export class ResShuangXiuApplyMessage extends ignored(136104, { role: Id }) {}

/** Begins to meditate alone, or ends meditating. */
export class ReqDazuoMessage extends request(136201, {}) {}

export class ReqShuangXiuMessage extends request(136202, { role: Id }) {}

export class ReqAgreeShuangXiuMessage extends request(136203, { otherRoleId: Id }) {}

export class ReqRefuseShuangXiuMessage extends request(136204, { otherRoleId: Id }) {}
