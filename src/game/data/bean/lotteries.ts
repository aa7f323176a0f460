import { Int, ServerOnly, Str } from '#engine/net/codec';
import { table } from '../table';

/** One kind of draw and its prices. Needed for lucky draws: otherwise they are offered for 0 gold. */
export class Q_lucky_draw_total extends table('q_lucky_draw_total', 'q_id', {
  q_id: Int, // 1 treasure hunt, 2 treasure box, 3 spending, 4 opening recharge, 5 recharge, 7 festival
  q_name: ServerOnly(Str),
  q_currency_cost: Str, // [[draws,currency,amount], ...]
  // [[draws,item,count], ...]: serve in place of the currency. The count must equal the draws: for each draw that has no
  // item, the client asks for gold
  q_item: Str,
  q_public: ServerOnly(Int), // 1 for all platforms
  q_discount_number: ServerOnly(Int), // taken off the price, in ten-thousandths
  q_discount_time: ServerOnly(Str), // [[start,end], ...]: yyyyMMddHHmmss
}) {}

/**
 * One prize of a draw. Needed for lucky draws (16 rows of `q_type` 4): otherwise the opening's page has no prizes.
 */
export class Q_lucky_draw extends table('q_lucky_draw', 'q_id', {
  q_id: Int,
  q_type: Int, // 1 treasure hunt, 2 treasure box, 3 lucky draw, 4 opening recharge, 5 recharge, 6 drum
  q_item_set: Str, // [{"mod":item,"num":count,"bind":0 or 1}, ...]
  q_rate: Int, // weight
  q_possible_period: Int, // draws before it can come
  q_max_total: Int, // most that add up
  q_sure_period: Int, // draws after which it is certain
  q_first_period: Int, // draws before it comes the first time
  q_level_min: Int, // character levels that win it
  q_level_max: Int,
  q_server_day: Str, // [first,last]: days since the server opened
  q_notice: Int, // told: 0 nobody, 1 this server, 2 all
}) {}

/** One prize of the older draw. */
export class Q_lucky extends table('q_lucky', 'q_id', {
  q_id: Int,
  q_type: Int, // 1 or 2
  q_item: Str, // the prize
  q_rate: Int, // weight
  q_period: Int, // a player's draws after which it is certain
  q_period_all: Int, // the server's draws after which it is certain
  q_record: Int, // 1 if it counts in q_period_all
}) {}

/** One prize of the eggs. */
export class Q_egg_frenzy extends table('q_egg_frenzy', 'q_id', {
  q_id: Int,
  q_order_one: Int, // chance at first
  q_item_set: Str, // the prize
  q_rate: Int, // weight
}) {}

/** One run of the dragon balls: gold recharged day by day. */
export class Q_dragon_ball extends table('q_dragon_ball', 'q_id', {
  q_id: Int, // never used again
  q_name: Str,
  q_pingtai: Str, // platforms; empty for all
  q_activity_type: Int, // 0 for recharge
  q_listimage: Int, // 1 new servers, 2 those open for more than five days, 0 both
  q_open_day: Int, // days since the server opened before it is shown
  q_serve_limit: Str, // yyyyMMdd-HHmmss: servers opened after this do not show it
  q_reward_type: Int, // claimed: 1 each day, 2 each run, 3 each week, 4 by the number of VIPs on the server
  q_reward_num: Int, // claims; -1 without limit
  // [[kind],[start,end]]: kind 1 yyyyMMddHHmmss, 2 days since the opening, 3 since a merge; -1 for ever
  q_timingstart: Str,
  q_info: Str, // with markup
  q_day_need_gold: Str, // [gold, ...]: one for each day
  q_day_light_gold: Str, // [gold, ...]: lights the day at once
  q_day_reward: Str, // items of each day
  q_reward: Str, // grand reward
  q_resflag: Str, // [name:file, ...]: pictures
  q_paging: Str, // number, icon and name of the tab, and kind of its panel
  q_top: Int, // place in the list, 1 first
  q_icon: Str, // 0 or empty for a place on the recharge panel; else 1, an icon and the kind of panel
}) {}
