import { Str, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { ignored, request } = protocol({ module: 135 });

/** Monsters that are left on each side. */
export class ResMaterialZoneTrackMessage extends ignored(135101, {
  materialMonsterA: VarInt,
  materialMonsterB: VarInt,
}) {}

export class ResMaterialZoneResultMessage extends ignored(135102, { winner: VarInt }) {}

/** The guild that has won, and its leader. */
export class ResMaterialPanelMessage extends ignored(135103, { guildName: Str, bangzhuName: Str }) {}

export class ReqEnterMaterialMessage extends request(135201, {}) {}

export class ReqMaterialPanelMessage extends request(135202, {}) {}
