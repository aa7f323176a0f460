import { Int, Str, To } from '#engine/net/codec';
import { table } from '../table';

/** One VIP level. */
export class Q_vip extends table('q_vip', 'q_level', {
  q_level: Int,
  q_exp: Int,
  q_exp_free: Int,
  q_deal_tax_rate: Int, // trade tax in percent
  q_equipt_success: Int,
  q_sign_reward_multiple: Int,
  q_exp_monster: Int,
  q_sign_extra: Int,
  q_exp_husong: Int, // escort experience bonus in percent
  q_daily_free: Int,
  q_crest: Int, // crown grade: 1 blue
  q_talk: Int, // chat grade: 1 purple-gold
  q_vip_week_reward: To('q_item'),
  q_vip_week_num: Int,
  q_week_gift: Str,
  q_exalted_expend: Int,
  q_exalted_gift_reward: Str,
  q_vip_once_reward: Str, // item list of the one-time reward for reaching this level ("mod" and "num" used)
  q_attribute: Str,
  q_introduce_name: Str,
  q_introduce: Str, // description of the level's privileges: markup lines separated by carriage returns (code 13)
}) {}

/** A month's sign-in. */
export class Q_sign extends table('q_sign', 'q_day', {
  q_day: Int, // number of the sign-in (the n-th sign-in)
  q_reward_single: Str, // item list given for that sign-in; the calendar cell shows its first entry
  q_vip: Int,
  q_reward_total: Str,
}) {}

/** The gift of one of the first seven days. */
export class Q_seven_land extends table('q_seven_land', 'q_id', {
  q_id: Int, // login day 1 to 7; key; the claim sends the day as its gift id
  q_reward: Str, // item list of the day, with "job" honoured
  q_reward_register: Str,
}) {}

/** A reward for time online. */
export class Q_online extends table('q_online', 'q_id', {
  q_id: Int, // online time in seconds at which the tier is reached
  q_reward: Str, // item list of the tier; the page shows its first entry
  q_show: Str, // display text of the tier
}) {}

/** A reward for reaching a level. */
export class Q_upgrade extends table('q_upgrade', 'q_id', {
  q_id: Int, // gift id; key; sent in the claim and matched against the server's list of claimed gift ids
  q_level: Int,
  q_reward: Str, // item list of the gift; all entries are shown
}) {}

/** A feedback reward. */
export class Q_play_freely extends table('q_play_freely', 'q_level', {
  q_level: Int, // day order (0 immediate rebate, n day n); key; sent in the day's claim
  q_reward: Str, // item list of that day; the first entry's "num" is shown as the day's amount
}) {}

/** A special offer. */
export class Q_special extends table('q_special', 'q_id', {
  q_id: Int, // card type 1 to 3
  q_name: Str,
  q_value: Int,
  q_time: Int,
  q_vip: Int,
  q_gift: Str, // item list of the daily gift; all entries are shown
  q_buff: Str,
  q_attribute: Str, // attribute text of the card's bonus; its fight power is shown on the card
}) {}

/** What an operator's VIP level gives. */
export class Q_operator_level extends table('q_operator_level', 'q_id', {
  q_id: Str, // VIP level as text
  q_reward: Str, // reward items
  q_buff: Int,
}) {}

/** A privilege card. */
export class Q_privilege extends table('q_privilege', 'q_id', {
  q_id: Int,
  q_name: Str,
  q_value: Int,
  q_time: Int,
  q_reward: Str,
  q_reward_atonce: Str,
  q_show_item: Int,
}) {}

/** A gift of which one item is chosen. */
export class Q_select_gift extends table('q_select_gift', 'q_id', {
  q_id: Int,
  q_cost: Str, // exchange price as [[currency or item kind, value]], [0,0] when free
  q_introduce: Str, // option titles as [[title 1],[title 2]]
  q_reward: Str, // items per option as [[item list],[item list]]
}) {}

/** What a platform asks of its super VIPs. */
export class Q_super_vip extends table('q_super_vip', 'q_web', {
  q_web: Str,
  q_gold_total: Int,
  q_gold_mon: Int,
  q_gold_once: Int,
  q_zuli: Str,
  q_picture: Str, // resource number
}) {}

/** Daily reward of a plan. */
export class Q_vplan_daily extends table('q_vplan_daily', 'q_id', {
  q_id: Int, // plan level, 100 the yearly plan
  q_value: Str,
}) {}

/** A gift of a plan. */
export class Q_vplan_direct extends table('q_vplan_direct', 'q_id', {
  q_id: Int,
  q_type: Int, // 1 level gift, 2 special-offer gift, 3 direct VIP rise
  q_condition: Str, // 1 ordinary member, 100 yearly member
  q_value: Str,
}) {}

/** A compensation for players of some servers. */
export class Q_web_buchang extends table('q_web_buchang', 'q_buchang_id', {
  q_buchang_id: Int,
  q_web_buchang: Str,
  q_time: Str, // time window as nested JSON arrays
  q_item: Str, // compensation items: entries separated by semicolons, each model id, count, sex, bound flag and expiry separated by commas
  q_mail_content: Str, // mail text
  q_level_limit: Int,
}) {}

/** A reward of a platform's guard. */
export class Q_weishi_level extends table('q_weishi_level', 'q_id', {
  q_id: Str,
  q_type: Int, // 1 claimable daily, 0 once
  q_reward: Str,
}) {}
