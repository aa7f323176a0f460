/*
 * Declares the message formats of module 186: a boss record, three messages made with `ignored`,
 * and one request without fields.
 */
import { list, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { record, ignored, request } = protocol({ module: 186, manager: 'zork' });

/** `state` 1: dead. */
export class ZorkBossInfo extends record({
  bossModelid: VarInt,
  x: VarInt,
  y: VarInt,
  state: VarInt,
  reviveTime: VarInt,
  hprate: VarInt,
  hp: VarInt,
}) {}

export class ResSendZorkOpenToClientMessage extends ignored(186101, { openTime: VarInt }) {}

/**
 * `ZorkBossInfo` has to be declared above, since `list` takes the class while this module loads.
 */
export class ResSendZorkBossInfoToClientMessage extends ignored(186102, { zorkBossInfos: list(ZorkBossInfo) }) {}

export class ResSendZorkEarningsToClientMessage extends ignored(186103, { exp: VarInt, zhengqi: VarInt }) {}

export class ReqSendEnterZorkToGameMessage extends request(186201, {}) {}
