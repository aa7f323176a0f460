import { Byte, Id, list, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { record, received, ignored, request } = protocol({ module: 110, manager: 'title' });

/**
 * `lostTime` is when the title expires, in seconds; 0 for never. The client doesn't act on it: take the title off by
 * `ResTitleChangeMessage`.
 */
export class TitleInfo extends record({ titleModel: VarInt, lostTime: VarInt }) {}

/** Sent unasked after each login. Otherwise the player has no titles. */
export class ResTitleInfoMessage extends received(110101, { titleInfos: list(TitleInfo) }) {}

/** The progress of each condition for the title. */
export class ResTitleActivateInfoMessage extends ignored(110102, { titleModel: VarInt, progress: list(VarInt) }) {}

/** Sent unasked when a title is activated. Otherwise the title window offers it again until the next login. */
export class ResActivateTitleMessage extends received(110103, { actTitleInfo: TitleInfo }) {}

/**
 * A player nearby has changed the title; 0 for none. Sent unasked when the player, or another player in sight, changes
 * the title. Otherwise the old one stays above the head.
 */
export class ResTitleChangeMessage extends received(110104, { titleModel: VarInt, playerid: Id }) {}

export class ResTitleLostMessage extends ignored(110105, { titleModel: VarInt }) {}

/** The player's head title (`Q_monicker`); 0 for none. */
export class ResHeadTitleInfoMessage extends received(110106, { headTitleId: Byte }) {}

export class ReqTitleActivateInfoMessage extends request(110201, { titleModel: VarInt }) {}

export class ReqActivateTitleMessage extends request(110202, { titleModel: VarInt }) {}

/**
 * `type` 1 puts the title on, 0 takes it off. Sent without a tap after `ResActivateTitleMessage`, to put the new title
 * on.
 */
export class ReqUseTitleMessage extends request(110203, { titleModel: VarInt, type: Byte }) {}

export class ReqHeadTitleInfoMessage extends request(110204, {}) {}

export class ReqHeadTitleUpLevelMessage extends request(110205, {}) {}
