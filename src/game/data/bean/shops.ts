import { Int, Str, To } from '#engine/net/codec';
import { table } from '../table';

/** One offer of a shop. */
export class Q_shop extends table('q_shop', 'q_id', {
  q_system_examine: Str, // systems that must be open for the offer to show, ids separated by semicolons (all must be open)
  q_show_bindgold: Int, // list price in bound gold shown beside the offer
  q_level_max: Int,
  q_coin: Int,
  q_num: Int,
  q_index: Int,
  q_model_id: Int, // sale template number of the shop
  q_openserver_rack: Str,
  q_page: Int,
  q_shop_limit: Int,
  q_append: Str, // extra attributes of the goods: entries separated by semicolons, each attribute type, vertical bar, percentage numerator
  q_id: Int,
  q_hot: Int, // badge: 0 none, 1 best seller, 2 discount, 3 both
  q_sell: To('q_item'),
  q_sale_rate: Int, // discount in percent
  q_duration: Int, // lifetime after purchase in seconds
  q_weight: Int,
  q_shop_type: Int, // shop kind: 0 carried shop, 1 NPC shop, 2 gold item mall, 3 guild mall, 4 arena mall, 5 team-dungeon mall, 6 cross-server dungeon mall
  q_show_coin: Int, // list price in game money shown beside the offer
  q_service_area: Str,
  q_page_sex: Int, // which hero may see the tab: 0 all, 1 to 4 one of the four heroes
  q_bindgold: Int,
  q_openserver_discount: Str,
  q_show_cost: Int,
  q_show_level: Int,
  q_shop_name: Str,
  q_money_type: Int, // currencies accepted: 1 game money, 2 gold, 4 bound gold, 6 gold or bound gold, 7 any of the three
  q_discount_time: Str,
  q_describe: Str,
  q_show_gold: Int, // list price in gold shown beside the offer
  q_level_min: Int,
  q_gold: Int,
  q_buy_bind: Int, // 1 when the goods bind on purchase, 0 otherwise
  q_rack: Str, // shelf window: -1 off the shelf, 0 always on it, otherwise a time-window text
  q_page_name: Str,
  q_losttime: Str,
  q_strengthen: Int,
}) {}

/** A row of a shop's page. */
export class Q_shop_data extends table('q_shop_data', 'q_id', {
  q_id: Int,
  q_data_id: Int,
  q_rack: Str, // shelf window: -1 off the shelf, 0 always on it, otherwise a time-window text
  q_goods_id: Str, // goods as JSON text
  q_item_level: Int, // lowest player level for the entry to be drawn, 0 no limit
  q_item_maxlevel: Int,
  q_number: Str, // quantity on the shelf as [[probability, quantity], ...]; -1 unlimited
  q_Buylimit_one: Int,
  q_money_cost: Str,
  q_discount_number: Int,
  q_hot: Int,
  q_otherlimit: Str,
  q_expensive: Int, // 1 rare goods, 0 ordinary
}) {}

/** One shop. */
export class Q_shop_base extends table('q_shop_base', 'q_shop_id', {
  q_shop_id: Int,
  q_shop_name: Str,
  q_cd_time: Int, // refresh interval in seconds, 0 refreshes at once
  q_timing_refresh: Str, // fixed refresh times, in the form of the activity schedule texts
  q_cdDeplete_type: Int, // currency of a paid refresh: -1 gold, -2 bound gold, -3 experience, -4 prestige, -5 honour, -6 temporary gold
  q_cdDeplete_number: Str,
  q_random: Int, // 1 when shelf quantities are drawn at random, 0 otherwise
}) {}

/** How goods are described. */
export class Q_shop_describe extends table('q_shop_describe', 'q_id', {
  q_id: Int,
  q_describe: Str,
  q_type: Str,
}) {}

/** A place on the treasure wheel. */
export class Q_treasurehunt extends table('q_treasurehunt', 'q_id', {
  q_id: Int,
  q_place: Int, // position on the wheel: -1 centre, 0 hidden, 1 to 9 clockwise from twelve o'clock
  q_show: Int, // showcase resource
  q_item_set: Str,
  q_rate: Int,
  q_rate_previous: Int, // drop weight during the first 100 hunts
  q_period: Int,
  q_period_all: Int,
  q_level_min: Int,
  q_level_max: Int,
  q_record: Int, // 1 counts toward the server-wide odds, 0 not
}) {}

/** One kind of treasure hunt. */
export class Q_treasuretype extends table('q_treasuretype', 'q_id', {
  q_id: Int,
  q_time: Int,
  q_cost: Int,
  q_num: Int,
  q_item: Int,
}) {}

/** A prize of the raffle. */
export class Q_raffle extends table('q_raffle', 'q_id', {
  q_id: Int,
  q_order_one: Int,
  q_order_two: Int, // draw turn to which the item belongs, turns repeating every 5 draws
  q_place: Int, // position: -1 centre, 0 hidden, 1 to 10 clockwise from the upper right
  q_item_set: Str,
  q_rate: Int,
}) {}
