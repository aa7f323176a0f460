import { Byte, list, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { record, received, ignored, request } = protocol({ module: 206, manager: 'vip' });

/**
 * Lists of VIP levels: whose reward has been claimed, whose weekly gift pack has been claimed, whose gift pack has been
 * bought.
 */
export class VipDataInfo extends record({
  exp: VarInt,
  vipLevel: VarInt,
  weekRewardRemain: VarInt,
  levelReward: list(VarInt),
  weekRewardGift: list(VarInt),
  buyRewardGift: list(VarInt),
}) {}

/**
 * Sent unasked after each login and each payment. Otherwise the VIP page shows the old level, and has no red dot, until
 * it is opened.
 */
export class ResVipDataInfoMessage extends received(206101, { vipInfo: VipDataInfo }) {}

/** `state` has a bit for each level whose reward has been claimed. */
export class ResPlatformVipRewardStateMessage extends ignored(206110, { state: VarInt }) {}

export class ReqGetWeeklyAwardMessage extends request(206201, {}) {}

/** Older message for the reward of a VIP level. */
export class ReqGetVipAwardMessage extends request(206202, { vipLevel: Byte }) {}

export class ReqVipDataInfoMessage extends request(206203, {}) {}

export class ReqPlatformVipRewardStateMessage extends request(206210, {}) {}

export class ReqGetPlatformVipRewardMessage extends request(206211, { vipLevel: VarInt }) {}

export class ReqGetVipLevelRewardMessage extends request(206212, { vipLevel: VarInt }) {}

export class ReqGetWeekRewardGiftMessage extends request(206213, { vipLevel: VarInt }) {}

export class ReqbuyRewardGiftMessage extends request(206214, { vipLevel: VarInt }) {}
