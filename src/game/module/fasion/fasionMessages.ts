import { list, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { record, received, request } = protocol({ module: 177, manager: 'fasion' });

/** The time is what is left of it. */
export class TemporaryFashionInfo extends record({ fashionId: VarInt, overdueTime: VarInt }) {}

/** What is owned and what is worn; bit 0 hides the dress, bit 1 the weapon. */
export class ResFashionPanelMessage extends received(177101, {
  fashions: list(VarInt),
  waerFashions: list(VarInt),
  temproaryFashions: list(TemporaryFashionInfo),
  hidden: VarInt,
}) {}

export class ReqFashionPanelMessage extends request(177201, {}, { answer: ResFashionPanelMessage }) {}

export class ReqActivateFashionMessage extends request(
  177202,
  { fashionId: VarInt },
  { answer: ResFashionPanelMessage },
) {}

/** Takes it off if it is worn. */
export class ReqWearFashionMessage extends request(177203, { fashionId: VarInt }, { answer: ResFashionPanelMessage }) {}

/** 1 hides, 0 shows. */
export class ReqHiddenFashionMessage extends request(177204, { hidden: VarInt }) {}
