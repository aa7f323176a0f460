import { Byte, Id, list, Str, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { ignored, request } = protocol({ module: 118, manager: 'marriage' });

/** Sent to the player who receives the proposal. `itemModel` is the love token. */
export class ResProposeNoticeMessage extends ignored(118101, {
  fromPlayerId: Id,
  fromPlayerName: Str,
  itemModel: VarInt,
}) {}

/** `sendType`: sent after a login (0), a marriage (1) or a divorce (2). */
export class ResMarriagePanelMessage extends ignored(118102, {
  marryId: Id,
  playerName1: Str,
  playerJob1: Byte,
  playerName2: Str,
  playerJob2: Byte,
  itemModel: VarInt,
  marryTime: VarInt,
  divorceTime: VarInt,
  sendType: Byte,
}) {}

export class ResDivorceNoticeMessage extends ignored(118103, {}) {}

export class ResChangeTokenSucMessage extends ignored(118104, { itemModel: VarInt }) {}

/** The player can propose to `toPlayerName`. */
export class ResProposeValidSucMessage extends ignored(118105, { toPlayerId: Id, toPlayerName: Str }) {}

/** An invitation to the wedding. Guests send `zoneId` back to come. */
export class ResNoticeVisitorMessage extends ignored(118106, {
  zoneId: Id,
  pname1: Str,
  pname2: Str,
  pid1: Id,
  pid2: Id,
}) {}

/** The couple, for guests who have come to the wedding. */
export class ResVisitZoneMarryInfoMessage extends ignored(118107, { pid: list(Id) }) {}

export class ResMarryExteriorInfoMessage extends ignored(118108, { playerId: Id, exteriorId: VarInt }) {}

/** `validType` 0: for the first check, 1: for the second. */
export class ReqProposeMessage extends request(118201, { toPlayerId: Id, itemModel: VarInt, validType: Byte }) {}

export class ReqProposeResponseMessage extends request(118202, {
  fromPlayerId: Id,
  itemModel: VarInt,
  isAgree: Byte,
}) {}

export class ReqChangeTokenMessage extends request(118203, { itemModel: VarInt }) {}

/** `type` 0: by agreement, 1: forced. */
export class ReqDivorceMessage extends request(118204, { type: Byte }) {}

export class ReqDivorceResponseMessage extends request(118205, { isAgree: Byte }) {}

export class ReqVisitWeddingMessage extends request(118206, { marryId: Id }) {}

/** `exteriorId` 0: none. */
export class ReqChangMarryExteriorMessage extends request(118207, { exteriorId: VarInt }) {}
