import { list, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { record, received, request } = protocol({ module: 177, manager: 'fasion' });

/** An outfit that expires. The time is what is left. */
export class TemporaryFashionInfo extends record({ fashionId: VarInt, overdueTime: VarInt }) {}

/** The owned and the worn outfits. Of `hidden`, bit 0 hides the clothes, bit 1 the weapon. */
export class ResFashionPanelMessage extends received(177101, {
  fashions: list(VarInt),
  waerFashions: list(VarInt),
  temproaryFashions: list(TemporaryFashionInfo),
  hidden: VarInt,
}) {}

/** Sent without a tap when feature 111 opens. */
export class ReqFashionPanelMessage extends request(177201, {}, { answer: ResFashionPanelMessage }) {}

export class ReqActivateFashionMessage extends request(
  177202,
  { fashionId: VarInt },
  { answer: ResFashionPanelMessage },
) {}

/** Puts the outfit on, or takes it off if it is worn. */
export class ReqWearFashionMessage extends request(177203, { fashionId: VarInt }, { answer: ResFashionPanelMessage }) {}

/** 1 hides the outfits, 0 shows them. */
export class ReqHiddenFashionMessage extends request(177204, { hidden: VarInt }) {}
