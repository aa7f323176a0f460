import { Byte, Id, list, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { record, received, unheeded, request } = protocol({ module: 110, manager: 'title' });

/** When it ends, in seconds; 0 never. */
export class TitleInfo extends record({ titleModel: VarInt, lostTime: VarInt }) {}

export class ResTitleInfoMessage extends received(110101, { titleInfos: list(TitleInfo) }) {}

/** How far each condition is fulfilled. */
export class ResTitleActivateInfoMessage extends unheeded(110102, { titleModel: VarInt, progress: list(VarInt) }) {}

export class ResActivateTitleMessage extends received(110103, { actTitleInfo: TitleInfo }) {}

/** Of anybody in sight; 0 wears none. */
export class ResTitleChangeMessage extends received(110104, { titleModel: VarInt, playerid: Id }) {}

export class ResTitleLostMessage extends unheeded(110105, { titleModel: VarInt }) {}

/** The rank, 0 for none. */
export class ResHeadTitleInfoMessage extends received(110106, { headTitleId: Byte }) {}

export class ReqTitleActivateInfoMessage extends request(110201, { titleModel: VarInt }) {}

export class ReqActivateTitleMessage extends request(110202, { titleModel: VarInt }) {}

/** 1 puts it on, 0 takes it off. */
export class ReqUseTitleMessage extends request(110203, { titleModel: VarInt, type: Byte }) {}

export class ReqHeadTitleInfoMessage extends request(110204, {}) {}

export class ReqHeadTitleUpLevelMessage extends request(110205, {}) {}
