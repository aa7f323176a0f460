import { Int, Str } from '#engine/net/codec';
import { table } from '../table';

/** One kind of draw and its prices. */
export class Q_lucky_draw_total extends table('q_lucky_draw_total', 'q_id', {
  q_id: Int,
  q_name: Str,
  q_currency_cost: Str, // prices in currency: JSON array of [number of draws, currency type, amount] triples, one per draw option
  q_item: Str, // prices in draw items: JSON array of [number of draws, item model id, item count] triples, one per draw option
  q_public: Int, // shared by all platforms: 0 no, 1 yes
  q_discount_number: Int, // discount in ten-thousandths: the price paid is price times (1 minus discount / 10000)
  q_discount_time: Str, // discount periods: JSON array of [start, end] pairs, each a number of the form yyyyMMddHHmmss
}) {}

/** A prize of a draw. */
export class Q_lucky_draw extends table('q_lucky_draw', 'q_id', {
  q_id: Int,
  q_type: Int, // draw kind: 1 gold treasure hunt, 2 treasure box, 3 lucky draw, 4 opening-recharge draw, 5 recharge draw, 6 drum-cheering draw
  q_item_set: Str, // the prize: a JSON item list
  q_rate: Int,
  q_possible_period: Int, // number of draws after which the prize enters the drop list
  q_max_total: Int,
  q_sure_period: Int,
  q_first_period: Int,
  q_level_min: Int,
  q_level_max: Int,
  q_server_day: Str, // server age in days for the prize: JSON [first day, last day], both included
  q_notice: Int, // announce the prize: 0 no, 1 on this server, 2 on all platforms
}) {}

/** A prize of the lucky draw. */
export class Q_lucky extends table('q_lucky', 'q_id', {
  q_id: Int,
  q_type: Int, // draw kind (two kinds, 1 and 2)
  q_item: Str,
  q_rate: Int,
  q_period: Int,
  q_period_all: Int,
  q_record: Int, // counts towards the server-wide odds: 1 yes, 0 no
}) {}

/** A prize of the golden eggs. */
export class Q_egg_frenzy extends table('q_egg_frenzy', 'q_id', {
  q_id: Int,
  q_order_one: Int,
  q_item_set: Str, // items produced
  q_rate: Int,
}) {}

/** One run of the collected recharges. */
export class Q_dragon_ball extends table('q_dragon_ball', 'q_id', {
  q_id: Int,
  q_name: Str,
  q_pingtai: Str,
  q_activity_type: Int, // activity kind (0 accumulated recharge)
  q_listimage: Int, // servers that show it: 1 new servers only, 2 servers open for more than five days, 0 both
  q_open_day: Int,
  q_serve_limit: Str,
  q_reward_type: Int, // claim rule: 1 daily, 2 once per run, 3 weekly, 4 by the number of VIP players on the server
  q_reward_num: Int, // claims allowed; -1 unlimited
  q_timingstart: Str,
  q_info: Str,
  q_day_need_gold: Str, // JSON array of the gold needed on each day; its length is the number of days
  q_day_light_gold: Str, // JSON array of the gold that lights each day at once
  q_day_reward: Str, // the daily rewards, one reward list per day
  q_reward: Str, // the grand reward, JSON
  q_resflag: Str, // art resources of the panel as a bracketed list of name:file pairs
  q_paging: Str,
  q_top: Int, // display order: 1 first, equal values by activity id
  q_icon: Str, // own entry button: empty or 0 inside the recharge panel; otherwise 1, the icon name and the panel type
}) {}
