import { Byte, Id, list, Str, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { record, received, request } = protocol({ module: 125, manager: 'sword' });

export class SwordRankInfo extends record({ playerId: Id, playerName: Str, score: VarInt }) {}

export class ResSendSwordZoneOpenMessage extends received(125101, {}) {}

/**
 * `npcOwnerId` is the player who holds the sword of the last peak. Sent unasked on each peak of the sword trial, and
 * after each kill there. Otherwise the tracker shows no progress.
 */
export class ResSwordZonePanelInfoMessage extends received(125102, {
  score: VarInt,
  layer: Byte,
  maxLayer: Byte,
  killNums: VarInt,
  npcOwnerId: Id,
  npcOwnerName: Str,
}) {}

/** Sent unasked after each cleared peak of the sword trial. Otherwise no window leads to the next one. */
export class ResSwordZoneSuccessInfoMessage extends received(125103, { layer: Byte }) {}

/** Sent unasked during the sword trial, when its ranking changes. Otherwise the tracker has no ranking. */
export class ResSwordRankInfoMessage extends received(125104, {
  swordRankInfo: list(SwordRankInfo),
  myRankInfo: SwordRankInfo,
  myRank: VarInt,
}) {}

export class ReqEnterSwordZoneMessage extends request(125201, {}) {}

/** Sent without a tap ten seconds after a cleared peak. */
export class ReqEnterSwordZoneNextLayerMessage extends request(125202, {}) {}

export class ReqSwordRankInfoMessage extends request(125203, {}) {}
