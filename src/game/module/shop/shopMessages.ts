import { Byte, Id, list, Str, VarInt } from '#engine/net/codec';
import { ItemInfo, TempItemInfo } from '#game/module/backpack/backpackMessages';
import { protocol } from '#game/net/protocol';

const { record, received, ignored, request } = protocol({ module: 149, manager: 'shop' });

/** An offer. `moneyInfo` is a JSON list of pairs [currency, price], `discount` is in units of 0.01 %. */
export class ShopItemInfo extends record({
  shopItemId: VarInt,
  shopItemNum: VarInt,
  buyoneLimit: VarInt,
  moneyInfo: Str,
  discount: VarInt,
  /** 1: sells well, 2: reduced, 3: both. */
  hot: Byte,
  item: TempItemInfo,
  otherlimit: Str,
}) {}

export class MythRefreshInfo extends record({ playerName: Str, item: TempItemInfo }) {}

export class ResSaleSuccessMessage extends received(149101, { item: ItemInfo }) {}

export class ResRebuySuccessMessage extends received(149102, { item: ItemInfo }) {}

/** Items that the player has sold and can buy back, with the times of sale. */
export class ResRebuyItemInfosMessage extends received(149103, { items: list(ItemInfo), timeKeys: list(Str) }) {}

/**
 * Sent unasked after each purchase of a limited offer. Otherwise the first shop shows the old number until its window is
 * opened again, and the others until the next login.
 */
export class ResShopItemListMessage extends received(149104, {
  shopId: VarInt,
  shopItemList: list(ShopItemInfo),
  nextRefreshTime: VarInt,
  refreshCost: VarInt,
}) {}

/** Sent unasked after each purchase in a shop. Otherwise there is no sound, and no item flies into the bag. */
export class ResBuyItemResultMessage extends received(149105, {
  shopModelId: VarInt,
  costType: VarInt,
  costNumber: VarInt,
  item: TempItemInfo,
}) {}

/** Rare items from refreshing a shop: the player's own, and those of all players. */
export class ResMythShopRefreshPreciousInfoGameToClientMessage extends ignored(149106, {
  myinfos: list(TempItemInfo),
  platforminfos: list(MythRefreshInfo),
}) {}

export class ResShoppingCartInfoGameToClientMessage extends ignored(149107, { shopItemId: list(VarInt) }) {}

/** Item, offer id and price repeat those of the offer. */
export class ReqBuyItemMessage extends request(149201, {
  shopType: VarInt,
  itemModelId: VarInt,
  shopItemId: VarInt,
  shopItemSid: Id,
  moneyInfo: Str,
  moneyType: VarInt,
  num: VarInt,
  discountItemid: Id,
}) {}

export class ReqSellItemMessage extends request(149202, { itemId: Id }) {}

export class ReqRebuyMessage extends request(149203, { itemId: Id }) {}

export class ReqRebuyListMessage extends request(149204, {}) {}

export class ReqShopListMessage extends request(149205, { shopModelId: VarInt }) {}

/** Destroys expired items. The client sells nothing by it. */
export class ReqSellItemsMessage extends request(149206, { itemId: list(Id) }) {}

export class ReqRefreshShopMessage extends request(149207, { shopModelId: VarInt }) {}

/** `optype` 1: add, 2: remove. */
export class ReqAddOrDeleteShoppingCartMessage extends request(149208, { shopModelId: VarInt, optype: VarInt }) {}

export class ReqShoppingCartInfoMessage extends request(149209, {}) {}
