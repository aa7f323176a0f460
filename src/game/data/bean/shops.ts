import { Int, RowKey, Str } from '#engine/net/codec';
import { table } from '../table';

/** One offer of a shop. */
export class Q_shop extends table('q_shop', 'q_id', {
  q_system_examine: Str, // function;function;...: all must be open
  q_show_bindgold: Int, // price beside the offer, in free gold
  q_level_max: Int, // highest character level that is offered it
  q_coin: Int, // price in silver
  q_num: Int, // how many there are
  q_index: Int, // place in the list
  q_model_id: Int, // number of the shop
  q_openserver_rack: Str, // days since the server opened (0-6) or hours (h0-100)
  q_page: Int, // page of the shop
  q_shop_limit: Int, // purchases allowed
  q_append: Str, // attribute|percent;attribute|percent;...
  q_id: Int, // the offers of a tab are in its order
  q_hot: Int, // badge: 0 none, 1 best seller, 2 discount, 3 both
  q_sell: RowKey('q_item'),
  q_sale_rate: Int, // discount in percent
  q_duration: Int, // seconds that it lasts after the purchase
  q_weight: Int, // weight of being offered
  q_shop_type: Int, // 0 carried along, 1 NPC, 2 gold, 3 guild, 4 arena, 5 team dungeons, 6 cross-server dungeons
  q_show_coin: Int, // price beside the offer, in silver
  q_service_area: Str, // server, first-last, or first-& without an end
  q_page_sex: Int, // who sees the tab: 0 all, 1 to 4 one of the heroes
  q_bindgold: Int, // price in free gold
  q_openserver_discount: Str, // when it is cheaper after the server's opening
  q_show_cost: Int, // gold spent in all that shows it
  q_show_level: Int, // character level that shows it
  q_shop_name: Str, // name of the shop
  q_money_type: Int, // paid with: 1 silver, 2 gold, 4 free gold, 6 gold or free gold, 7 any of them
  q_discount_time: Str, // when it is cheaper
  q_describe: Str, // with markup
  q_show_gold: Int, // price beside the offer, in gold
  q_level_min: Int, // lowest character level that is offered it
  q_gold: Int, // price in gold
  q_buy_bind: Int, // 1 if buying binds it
  q_rack: Str, // -1 never, 0 always, else when it is offered
  q_page_name: Str, // name of the page
  q_losttime: Str, // yyyy-mm-dd hh:mm:ss: when it expires
  q_strengthen: Int, // strengthening level
}) {}

/** One offer of a shop that changes its stock. */
export class Q_shop_data extends table('q_shop_data', 'q_id', {
  q_id: Int,
  q_data_id: RowKey('q_shop_base'),
  q_rack: Str, // -1 never, 0 always, else when it is offered
  q_goods_id: Str, // goods as JSON
  q_item_level: Int, // lowest character level that is offered it; 0 for any
  q_item_maxlevel: Int, // highest character level that is offered it
  q_number: Str, // [[chance,count], ...]; -1 without limit
  q_Buylimit_one: Int, // most at a time
  q_money_cost: Str, // [[currency,amount], ...]
  q_discount_number: Int, // part of the price that is paid, in ten-thousandths
  q_hot: Int, // 1 for a best seller
  q_otherlimit: Str, // division that it needs
  q_expensive: Int, // 1 if rare
}) {}

/** One shop that changes its stock. */
export class Q_shop_base extends table('q_shop_base', 'q_shop_id', {
  q_shop_id: Int,
  q_shop_name: Str,
  q_cd_time: Int, // seconds until the stock changes; 0 at once
  q_timing_refresh: Str, // times at which it changes
  // changing it now costs: -1 gold, -2 free gold, -3 experience, -4 prestige, -5 honour, -6 temporary gold
  q_cdDeplete_type: Int,
  q_cdDeplete_number: Str, // how much the first time
  q_random: Int, // 1 if the counts are drawn
}) {}

/** What is said of goods. */
export class Q_shop_describe extends table('q_shop_describe', 'q_id', {
  q_id: Int,
  q_describe: Str,
  q_type: Str, // growth, medicine or other
}) {}

/** One prize of the treasure hunt. */
export class Q_treasurehunt extends table('q_treasurehunt', 'q_id', {
  q_id: Int,
  q_place: Int, // on the wheel: -1 centre, 0 hidden, 1 to 9 clockwise from the top
  q_show: Int, // number of its picture
  q_item_set: Str, // the prize
  q_rate: Int, // weight
  q_rate_previous: Int, // weight in the first 100 hunts
  q_period: Int, // hunts after which it is certain
  q_period_all: Int, // the same for the whole server, hunts for gold only
  q_level_min: Int, // character levels that find it
  q_level_max: Int,
  q_record: Int, // 1 if it counts in q_period_all
}) {}

/** One kind of treasure hunt. */
export class Q_treasuretype extends table('q_treasuretype', 'q_id', {
  q_id: Int,
  q_time: Int, // hunts at a time
  q_cost: Int, // currency
  q_num: Int, // amount
  q_item: RowKey('q_item'), // serves in place of the currency
}) {}

/** One prize of the raffle. */
export class Q_raffle extends table('q_raffle', 'q_id', {
  q_id: Int,
  q_order_one: Int, // chance of the first draw
  q_order_two: Int, // draw in which it may come, of every 5
  q_place: Int, // -1 centre, 0 hidden, 1 to 10 clockwise from the upper right
  q_item_set: Str, // the prize
  q_rate: Int, // weight
}) {}
