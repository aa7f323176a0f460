import { Int, Str, To } from '#engine/net/codec';
import { table } from '../table';

/** A day of the recharge offer. */
export class Q_first_charge extends table('q_first_charge', 'q_id', {
  q_id: Int, // day number of the offer
  q_recharge: Str, // JSON array of recharge amounts in gold, one per tier
  q_return_gold: Int, // bound-gold rebate multiple: a recharge of N gold returns N times this value in bound gold; 0 means no rebate
  q_return_max: Int,
  q_reward: Str, // JSON array with one entry per tier of q_recharge, each a JSON item list
  q_show: Str, // resources shown on the offer
}) {}

/** A level at which the investment pays. */
export class Q_investment extends table('q_investment', 'q_level', {
  q_level: Int,
  q_reward: Str, // JSON array of bound-gold amounts, one per investment tier
  q_reward_other: Str,
  q_introduce: Str,
  q_mark: Str, // a short mark shown as the row's state text when present
}) {}

/** A gift pack. */
export class Q_gift extends table('q_gift', 'q_gift_id', {
  q_gift_id: Int,
  q_money: Str, // price: JSON array of [currency type, amount] pairs
  q_need_item: Str, // items needed to open the pack, JSON
  q_gift_type: Int, // 1 advance-material pack, 2 choose-one pack
  q_title: Str, // title art resource
  q_introduce: Str,
  q_gift_data: Str, // items given in every case (for a paid pack, the free part), JSON
  q_gift_data_gold: Str, // items given when paid for, JSON
  q_huchi_random_gift_data: Str,
  q_random_gift_data: Str, // independent random items in the same entry form, each entry drawn on its own with a chance out of 10000
}) {}

/** What the earth emperor gives at a character level. */
export class Q_earthemperor extends table('q_earthemperor', 'q_id', {
  q_id: Int,
  q_maxHp: Int,
  q_attack: Int,
  q_defense: Int,
  q_hit: Int,
  q_dodge: Int,
  q_crit: Int,
  q_antiCrit: Int,
}) {}

/** A newcomer card of a platform. */
export class Q_card extends table('q_card', 'q_ag_id', {
  q_ag_id: Int,
  q_card_type: Int,
  q_item_id: To('q_item'),
}) {}

/** Daily reward of a membership tier. */
export class Q_blue_daily extends table('q_blue_daily', 'q_id', {
  q_id: Int, // membership tier (100 stands for the yearly membership)
  q_value_blue: Str,
}) {}

/** Membership reward for a character level. */
export class Q_blue_level extends table('q_blue_level', 'q_id', {
  q_id: Int,
  q_level: Int,
  q_value_blue: Str,
}) {}
