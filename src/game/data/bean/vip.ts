import { Int, RowKey, ServerOnly, Str } from '#engine/net/codec';
import { table } from '../table';

/** One VIP level; they begin at 1. */
export class Q_vip extends table('q_vip', 'q_level', {
  q_level: Int,
  q_exp: Int, // experience that it needs
  q_exp_free: ServerOnly(Int), // experience gained each day by itself
  q_deal_tax_rate: ServerOnly(Int), // percent, normally 35
  q_equipt_success: ServerOnly(Int), // added to the success of compounding and strengthening, in ten-thousandths
  q_sign_reward_multiple: ServerOnly(Int), // times more for signing in
  q_exp_monster: ServerOnly(Int), // experience of monsters added, in ten-thousandths
  q_sign_extra: ServerOnly(Int), // days that may be signed later
  q_exp_husong: ServerOnly(Int), // percent more experience for escorts
  q_daily_free: ServerOnly(Int), // whether daily quests can be finished at once for free
  q_crest: ServerOnly(Int), // crown: 1 blue, 2 purple, 3 gold
  q_talk: ServerOnly(Int), // in the chat: 1 purple-gold, 2 rich gold
  q_vip_week_reward: ServerOnly(RowKey('q_item')),
  q_vip_week_num: ServerOnly(Int), // how many of them each week
  q_week_gift: ServerOnly(Str), // each week
  q_exalted_expend: ServerOnly(Int), // gold for q_exalted_gift_reward
  q_exalted_gift_reward: ServerOnly(Str),
  q_vip_once_reward: Str, // [{"mod":item,"num":count,"bind":0 or 1}, ...]: for reaching it, at most 8
  q_attribute: ServerOnly(Str), // attributes that it adds
  q_introduce_name: ServerOnly(Str), // title of q_introduce
  q_introduce: Str, // with markup; a carriage return begins a new point
}) {}

/** What signing in the n-th time gives. */
export class Q_sign extends table('q_sign', 'q_day', {
  q_day: Int, // n, from 1 without gaps
  q_reward_single: Str, // [{"mod":item,"num":count,"bind":0 or 1}, ...]: the first is shown
  q_vip: ServerOnly(Int), // VIP level that doubles it
  q_reward_total: ServerOnly(Str), // for this number of sign-ins in all
}) {}

/** The gift of one of the first seven days. */
export class Q_seven_land extends table('q_seven_land', 'q_id', {
  q_id: Int, // 1 to 7
  q_reward: Str, // [{"mod":item,"num":count,"bind":0 or 1,"job":optional}, ...]: the first is displayed
  q_reward_register: ServerOnly(Str), // added for players who came through the launcher
}) {}

/** A reward for time online. */
export class Q_online extends table('q_online', 'q_id', {
  q_id: Int, // seconds: 300, 1800, 3600 and 7200
  q_reward: Str, // [{"mod":item,"num":count,"bind":0 or 1}, ...]: the first is shown
  q_show: ServerOnly(Str), // the time in words
}) {}

/** A gift for reaching a character level. */
export class Q_upgrade extends table('q_upgrade', 'q_id', {
  q_id: Int,
  q_level: Int,
  q_reward: Str, // [{"mod":item,"num":count,"bind":0 or 1}, ...]
}) {}

/** What the monthly investment pays on a day. Needed for investment by month: otherwise each day shows 0 gold. */
export class Q_play_freely extends table('q_play_freely', 'q_level', {
  q_level: Int, // day; 0 at once
  q_reward: Str, // [{"mod":item,"num":count,"bind":0 or 1}, ...]
}) {}

/** One privilege card. */
export class Q_special extends table('q_special', 'q_id', {
  q_id: Int, // 1 to 3
  q_name: Str,
  q_value: Int, // price; 500 is one yuan
  q_time: ServerOnly(Int), // days
  q_vip: ServerOnly(Int), // VIP level that it needs
  q_gift: Str, // [{"mod":item,"num":count,"bind":0 or 1}, ...]: each day
  q_buff: ServerOnly(Str), // [buff, ...]
  q_attribute: Str, // {attribute:value,...}
}) {}

/** What a platform's VIP level gives. */
export class Q_operator_level extends table('q_operator_level', 'q_id', {
  q_id: Str, // VIP level
  q_reward: Str,
  q_buff: Int, // title
}) {}

/** One privilege. */
export class Q_privilege extends table('q_privilege', 'q_id', {
  q_id: Int,
  q_name: Str, // kind
  q_value: Int, // price
  q_time: Int, // days
  q_reward: Str, // each day
  q_reward_atonce: Str, // when it is bought
  q_show_item: RowKey('q_item'),
}) {}

/** A gift of which one part is chosen. */
export class Q_select_gift extends table('q_select_gift', 'q_id', {
  q_id: RowKey('q_item'),
  q_cost: Str, // [[currency or item,amount]]; [0,0] if free
  q_introduce: Str, // [[title],[title]]: of the parts
  q_reward: Str, // [[items],[items]]: of the parts; items: [{"mod":item,"num":count,"bind":0 or 1}, ...]
}) {}

/** What a platform asks of its super VIPs. */
export class Q_super_vip extends table('q_super_vip', 'q_web', {
  q_web: Str, // platform
  q_gold_total: Int, // recharged in all
  q_gold_mon: Int, // recharged this month
  q_gold_once: Int, // recharged at once
  q_zuli: Str, // number by which they are reached
  q_picture: Str, // number of the picture
}) {}

/** What a plan earns each day. */
export class Q_vplan_daily extends table('q_vplan_daily', 'q_id', {
  q_id: Int, // level; 100 for the yearly one
  q_value: Str, // reward
}) {}

/** A gift of a plan. */
export class Q_vplan_direct extends table('q_vplan_direct', 'q_id', {
  q_id: Int,
  q_type: Int, // 1 for a level, 2 special offer, 3 VIP level
  q_condition: Str, // 1 ordinary member, 100 yearly one
  q_value: Str, // reward
}) {}

/** A compensation for the players of some servers. */
export class Q_web_buchang extends table('q_web_buchang', 'q_buchang_id', {
  q_buchang_id: Int,
  q_web_buchang: Str, // platform_server, or platform_first_last
  q_time: Str, // from when to when, as nested lists
  q_item: Str, // item,count,sex,bound,expiry;item,count,...
  q_mail_content: Str,
  q_level_limit: Int, // character level that it needs
}) {}

/** A reward for a guard level. */
export class Q_weishi_level extends table('q_weishi_level', 'q_id', {
  q_id: Str,
  q_type: Int, // 1 each day, 0 once
  q_reward: Str,
}) {}
