import { Byte, Id, list, Str, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { record, received, ignored, request } = protocol({ module: 253, manager: 'crosszone' });

/** `isOver` is 1 if the player has cleared the dungeon today. */
export class CrossZonePanelInfo extends record({ zoneModelId: VarInt, isOver: Byte }) {}

export class CrossZoneDamageInfo extends record({ playerName: Str, damage: VarInt, fightPower: VarInt }) {}

export class ResCrossZoneDamageFightToClientMessage extends ignored(253101, {
  damageList: list(CrossZoneDamageInfo),
}) {}

export class ResCrossZoneBossStateFightToClientMessage extends ignored(253102, {
  zoneModelId: VarInt,
  allBossIdList: list(Id),
  allBossModelIdList: list(VarInt),
  deadBossIdList: list(Id),
}) {}

/** The runs left today, and those in nightmare mode. A dungeon that `panelInfos` lacks counts as not cleared. */
export class ResCrossZonePanelMessage extends received(253103, {
  panelInfos: list(CrossZonePanelInfo),
  remainCount: VarInt,
  remainCountEm: VarInt,
}) {}

/** Servers exchange this message. */
export class ResCrossZoneFirstAwardFlagFightToGameMessage extends request(253201, { zoneModelId: VarInt }) {}

/** Sent without a tap after a victory on the battle server. */
export class ReqCrossZonePanelMessage extends request(253202, {}) {}
