import { Int, RowKey, ServerOnly, Str } from '#engine/net/codec';
import { table } from '../table';

/** One day of the daily first recharge. No button opens its window. */
export class Q_first_charge extends table('q_first_charge', 'q_id', {
  q_id: Int, // day
  q_recharge: Str, // [gold, ...]: one for each step
  q_return_gold: ServerOnly(Int), // times the recharge is given back in free gold; 0 never
  q_return_max: ServerOnly(Int), // most that is given back
  q_reward: Str, // [items, ...], one for each step; items: [{"mod":item,"num":count,"bind":0 or 1}, ...]
  q_show: ServerOnly(Str), // pictures
}) {}

/** A character level at which the investment pays. */
export class Q_investment extends table('q_investment', 'q_level', {
  q_level: Int,
  q_reward: Str, // [free gold, ...]: one for each size of the investment
  q_reward_other: ServerOnly(Str), // further items
  q_introduce: Str, // with markup
  q_mark: Str, // a short word on its state
}) {}

/** One gift pack. */
export class Q_gift extends table('q_gift', 'q_gift_id', {
  q_gift_id: Int,
  q_money: Str, // [[currency,amount], ...]: its price
  q_need_item: Str, // items that opening it takes
  q_gift_type: Int, // 1 materials for advancing, 2 one to choose
  q_title: Str, // picture of the title
  q_introduce: Str,
  q_gift_data: Str, // always given; of a paid pack the free part
  q_gift_data_gold: Str, // given when paid for
  q_huchi_random_gift_data: Str, // weight and items of each entry, of which one is drawn
  // chance out of 10000 and items of each entry, each drawn by itself; without luck the likeliest is given
  q_random_gift_data: Str,
}) {}

/** What the earth emperor gives at a character level. */
export class Q_earthemperor extends table('q_earthemperor', 'q_id', {
  q_id: Int, // character level
  q_maxHp: Int,
  q_attack: Int,
  q_defense: Int,
  q_hit: Int,
  q_dodge: Int,
  q_crit: Int,
  q_antiCrit: Int,
}) {}

/** The newcomers' card of a platform. */
export class Q_card extends table('q_card', 'q_ag_id', {
  q_ag_id: Int, // platform
  q_card_type: Int,
  q_item_id: RowKey('q_item'),
}) {}

/** What a membership earns each day. */
export class Q_blue_daily extends table('q_blue_daily', 'q_id', {
  q_id: Int, // tier; 100 for the yearly one
  q_value_blue: Str, // reward
}) {}

/** What a membership earns at a character level. */
export class Q_blue_level extends table('q_blue_level', 'q_id', {
  q_id: Int,
  q_level: Int,
  q_value_blue: Str, // reward
}) {}
