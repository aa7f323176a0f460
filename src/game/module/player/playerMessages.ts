import { Byte, Id, list, Str, UShort, VarInt, VarLong } from '#engine/net/codec';
import { Position } from '#engine/net/position';
import { SimpleItemInfo } from '#game/module/backpack/backpackMessages';
import { protocol } from '#game/net/protocol';
import { BasisAttriInfo, CurrencyInfo, FightAttributeInfo, MyPlayerInfo, PlayerBriefInfo } from './playerRecords';

const { received, request, ignored } = protocol({ module: 103, manager: 'player', lists: UShort });

export class ResMyPlayerInfoMessage extends received(103101, { myPlayerInfo: MyPlayerInfo }) {}

/**
 * `exp` is the experience within the level, not the gain. Sent unasked when the player gains experience. Otherwise the
 * bar stays as it was.
 */
export class ResPlayerAddExpMessage extends received(103102, { exp: VarLong, reason: VarInt }) {}

export class ResPersonalNoticeMessage extends received(103103, {
  type: Byte,
  contentId: VarInt,
  content: Str,
  values: list(Str),
}) {}

/**
 * HP, level or rage of a player in sight. Sent unasked when HP, level or rage of a player in sight change, also to that
 * player. Otherwise the bars and the level stay as they were.
 */
export class BroadcastPlayerAttriChangeMessage extends received(103105, {
  playerid: Id,
  basisAttriInfo: BasisAttriInfo,
}) {}

/** Sent unasked when the player's attributes change. Otherwise the role's page and the speed stay as they were. */
export class ResPlayerAttributesChangeMessage extends received(103106, {
  attributeChangeReason: VarInt,
  modelId: VarInt,
  attributeChangeList: list(FightAttributeInfo),
}) {}

/** The control type is that of the request. */
export class ResPlayerBriefMessage extends received(103107, {
  playerBriefs: list(PlayerBriefInfo),
  controlType: Byte,
}) {}

export class ResSyncServerTimeMessage extends ignored(103108, { timestamp: VarInt, isSameDay: Byte }) {}

/** 0: the player is in a fight; 1: not any more. */
export class ResPlayerStateChangeMessage extends received(103109, { state: Byte }) {}

export class ResChangePKStateMessage extends received(103110, { personId: Id, pkState: VarInt, auto: VarInt }) {}

export class ResChangePlayerNameToClientMessage extends ignored(103111, {
  playerId: Id,
  newname: Str,
  result: Byte,
}) {}

/** State of auto-fight. */
export const AutoFightState = { OFF: 0, ON: 1 } as const;

/** Answers both requests about auto-fight. `result` 1: it is on; all else: it is off. */
export class ResAutoStartStateMessage extends received(103112, { result: Byte }) {}

export class RespopuGuideMessage extends ignored(103113, { type: VarInt }) {}

/**
 * Killed by a monster of this model, or by a player. Sent unasked after each login of a player who is dead, and when a
 * player dies. Otherwise the player seems to be alive.
 */
export class ResPlayerDieMessage extends received(103114, {
  personId: Id,
  autoRevive: Byte, // 1 shows the seconds until the server revives the player
  autoTime: Byte, // these seconds
  monstermodelid: VarInt,
  attackerid: Id,
  attackername: Str,
  position: Position,
  time: VarInt,
  panel: Byte, // 1 asks the player how to revive
}) {}

/** Sent unasked when a player revives. Otherwise the player stays on the ground until the next map. */
export class ResReviveSuccessMessage extends received(103115, { personId: Id }) {}

export class ResPlayerNonageStateMessage extends ignored(103116, { nonage: Byte }) {}

export class NonagePromptMessage extends received(103117, { content: VarInt }) {}

export class ResPlayerNonageTimeMessage extends ignored(103118, { time: VarInt }) {}

export class ResPlayerNonageRegisterMessage extends ignored(103119, { result: Byte }) {}

export class ResPhoneVerificationStatusMessage extends ignored(103121, { type: Byte, status: VarInt }) {}

export class ResCountdownToClientMessage extends ignored(103122, { playerId: Id, time: VarInt, type: VarInt }) {}

/** Sent unasked after each payment. Otherwise a player who has just paid is still led to the first recharge. */
export class ResRechargeInfoMessage extends received(103123, {
  day: VarInt,
  month: VarInt,
  all: VarInt,
  allMax: VarInt,
}) {}

/**
 * Seconds online, and when the server opened and was last merged. Sent unasked after each login. Otherwise features
 * that open some days after the server stay closed, and the timetable lacks the hours of its first days.
 */
export class ResTotalOnlineTimeMessage extends received(103124, {
  time: VarInt,
  daytime: VarInt,
  openTime: VarInt,
  joinTime: VarInt,
  joinNum: Byte,
}) {}

/** Kills, and the time for which the name is grey, change its colour. */
export class ReskillnumToClientMessage extends received(103125, { personId: Id, killnum: Byte, isGreyname: Byte }) {}

export class ResServerPlayerNumToClinetMessage extends ignored(103126, { num: VarInt }) {}

export class BroadcastFightAttriChangeMessage extends received(103128, {
  playerid: Id,
  attributeChange: FightAttributeInfo,
}) {}

/** Sent unasked when the player gains or spends money. Otherwise the old amount is shown. */
export class ResPlayerCurrencyInfoMessage extends received(103129, { currencyInfo: CurrencyInfo }) {}

/**
 * Sent unasked after each login, and when the time left for offline hunting changes. Otherwise it is shown as 00:00:00.
 */
export class ResPlayerOfflinePluginTimeMessage extends received(103130, { remainTime: VarInt }) {}

export class ResPlayerChangeNameTimeMessage extends received(103131, { remainTime: VarInt }) {}

/** Sent unasked after a login that has brought rewards of offline hunting. Otherwise no window lists them. */
export class ResPlayerPluginRecordMessage extends received(103132, {
  pluginTime: VarInt,
  remainTime: VarInt,
  exp: VarLong,
  items: list(SimpleItemInfo),
}) {}

export class ResTodayGoldCostToClinetMessage extends received(103133, { costNums: VarInt }) {}

export class ResPlayerFactionChangeToRoundMessage extends ignored(103134, { playerId: Id, faction: VarInt }) {}

export class ResNotEnoughGoldChangeMessage extends received(103135, { type: Byte, gold: VarInt }) {}

/** The order that the channel's software pays. `state` 1: it exists. `moneys`: hundredths of a yuan. */
export class ResAppRecharegeOrderMessage extends received(103136, {
  state: VarInt,
  orderId: Str,
  moneys: VarInt,
  ext: Str,
  productId: Str,
  productName: Str,
  productDesc: Str,
}) {}

export class ReqReviveMessage extends request(103201, {}) {}

/** Type 1: the player has pressed the button. */
export class ReqLocalReviveMessage extends request(103202, { itemmodelid: VarInt, type: Byte }) {}

export class ReqChangePKStateMessage extends request(103203, { pkState: VarInt, auto: VarInt }) {}

/**
 * Sent without a tap on arrival at a quest's monsters or beside the captain, when a dungeon's countdown is over, and after
 * a reconnection.
 */
export class ReqAutoStartMessage extends request(103204, {}) {}

/** Sent without a tap before a new quest begins, after a defeat in a dungeon, and after a reconnection. */
export class ReqAutoEndMessage extends request(103205, {}) {}

/** Without a name, the gender changes. */
export class ReqPlayerChangeNameMessage extends request(103206, { name: Str, sex: Byte }) {}

export class ReqPlayerBriefMessage extends request(
  103207,
  { personIds: list(Id), controlType: Byte },
  {
    answer: ResPlayerBriefMessage,
    isAnswerTo: ({ personIds, controlType }, { playerBriefs: [first], controlType: told }) =>
      controlType === told && (!first || personIds.some((id) => id.Equal(first.playerid))),
  },
) {}

export class ReqPlayerNonageRegisterMessage extends request(103208, { name: Str, idCard: Str }) {}

export class ReqNonageTimeMessage extends request(103209, {}) {}

export class ReqOthersPlayerInfoMessage extends request(103210, { personId: Id }) {}

export class ReqChangeWinMessage extends request(103211, { win_high: VarInt, win_width: VarInt }) {}

export class ReqPhoneVerificationRewardMessage extends request(103212, { type: Byte }) {}

export class ReqRechargeInfoMessage extends request(103213, {}) {}

export class ReqChangePlayerFashionMessage extends request(103214, { fashionId: Byte }) {}

export class ReqPublicPlayerBriefMessage extends request(103215, {
  personIds: list(Id),
  controlType: Byte,
  targetServerkey: VarInt,
}) {}

export class ReqPlayerChangeNameTimeMessage extends request(103216, {}, { answer: ResPlayerChangeNameTimeMessage }) {}

export class ReqChangePlayerNonageStateMessage extends request(103217, { nonage: Byte }) {}

/** The player buys something for real money. `gold` is the product's id: docs/protocol.md lists the products. */
export class ReqAppRecharegeOrderMessage extends request(103218, { gold: VarInt }) {}
