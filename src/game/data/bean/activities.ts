import { Int, RowKey, Str } from '#engine/net/codec';
import { table } from '../table';

/** One operational activity; the table of its kind has the details. */
export class Q_base_activities extends table('q_base_activities', 'q_id', {
  q_id: Int,
  q_name: Str,
  q_maintype: Int, // 1 advancement, 2 purchase, 3 recharge, 4 spending, 5 exchange, 1000 other
  q_type: Int, // type by which the client knows it
  q_group: Int, // of a group only one can be completed
  q_show: Int, // hidden: 1 once claimed, 2 while it cannot be claimed, 3 both
  q_mainicon: Str, // activities on the same panel
  q_reward_type: Int, // 0 none, 1 claimed by each role, 2 by each account
  q_server: Int, // 1 new servers, 2 old ones
  q_tuijian: Int, // 1 recommends it
  q_times_type: Int, // claims of a player: 0 without limit, 1 q_times each day, 2 q_times each run
  q_times: Int,
  q_world_type: Int, // claims of all players: 0 without limit, 1 q_world_times each day, 2 q_world_times each run
  q_world_count_type: Int, // counted over: 1 one server, 2 all servers, 3 both
  q_world_times: Int,
  q_server_type: Int, // claims of a server: 0 without limit, 1 q_server_times each day, 2 q_server_times each run
  q_server_times: Int,
  // time rule; its last part is -1 for a range, -2 for days since the server opened, else an interval
  q_timingstart: Str,
  q_info: Str,
  // item, count, sex (0 any, 1 male, 2 female), bound, expiry, strengthening and attributes of each reward
  q_items: Str,
  q_chongzhi: Str, // settings of a recharge
  q_xiaohao: Str, // settings of spending
  q_jinjie: Str, // settings of advancing
  q_duihuan: Str, // settings of an exchange
  q_shangcheng: Str, // settings of a shop
  q_paihang: Str, // settings of a ranking
  q_xiaohaopaihang: Str, // settings of a ranking by spending
  q_lianjie: Str, // settings of a link
  q_flag: Str, // checks the type
  q_resflag: Str, // pictures
  q_system_examine: Str, // functions that must be open
  q_pagination: Str, // [page,name]
}) {}

/** A gift for recharging. */
export class Q_activities_chongzhi extends table('q_activities_chongzhi', 'q_id', {
  q_id: RowKey('q_base_activities'),
  q_tags: Str, // text of the tab
  q_caption: Str, // description
  q_type: Int, // counted: 1 each day, 2 during the run, 3 all together
  q_number: Int, // gold
}) {}

/** A gift for spending. */
export class Q_activities_xiaohao extends table('q_activities_xiaohao', 'q_id', {
  q_id: RowKey('q_base_activities'),
  q_tags: Str, // text of the tab
  q_caption: Str, // description
  q_type: Int, // counted: 1 each day, 2 in q_time
  q_number: Int, // gold
  q_time: Str, // period
}) {}

/** A gift for advancing something. */
export class Q_activities_jinjie extends table('q_activities_jinjie', 'q_id', {
  q_id: RowKey('q_base_activities'),
  q_tags: Str, // text of the tab
  q_caption: Str, // description
  q_count: Int, // 0 what holds now, 1 what held at the start
  q_type: Int, // what is advanced
  q_assist_type: Int, // which of its kind
  q_level: Int, // rank or level to reach
  q_time: Str, // period
}) {}

/** A gift for buying something. */
export class Q_activities_shopping extends table('q_activities_shopping', 'q_id', {
  q_id: RowKey('q_base_activities'),
  q_tags: Str, // text of the tab
  q_caption: Str, // description
  q_item: RowKey('q_item'),
  q_number: Int, // how many of them
  q_level: Int, // rank or level that it needs
  q_time: Str, // period
}) {}

/** What an activity lets monsters drop. */
export class Q_activities_drop extends table('q_activities_drop', 'q_id', {
  q_id: Int, // unique
  q_platform: Str, // empty for all
  q_activityid: RowKey('q_base_activities'), // 0 does not ask for one
  q_openday: Int, // days since the server opened before which nothing drops
  q_time_interval: Str, // time rule, or [first,last] day since the server opened
  q_drop_items: Str, // [item, ...]: one is drawn
  q_probability: Int, // one in so many
  q_expired: Str, // date and time, or day since the server opened; empty for never
  q_monlevel_Interval: Int, // levels over which the chance falls off; 0 for none
  q_other: Str, // further settings
  q_monster_level: Int, // lowest level of the monsters
  q_drop_type: Int, // 0 on the ground, 1 into the bag
  q_zone: Int, // 0 everywhere, 1 not in dungeons
}) {}

/** One group purchase. */
export class Q_activity_groupon extends table('q_activity_groupon', 'q_id', {
  q_id: Int, // never used again
  q_name: Str,
  q_pingtai: Str, // platforms; empty for all
  q_activity_type: Int, // 0 recharge, 1 spending
  q_period: Int, // band of the day's ranking; -1 for all servers
  q_listimage: Int, // 1 new servers, 2 those open for more than five days, 0 both
  q_open_day: Int, // days since the server opened before it is shown
  q_serve_limit: Str, // yyyyMMdd-HHmmss: servers opened after this do not show it
  q_timingstart: Str, // time rule
  q_info: Str, // description with markup, up to 22 characters
  q_pingtai_condition: Str, // [gold,buyers]: what all players together need
  q_need_gold: Int, // what one player needs
  q_reward: Str, // [{"mod":item,"num":count,"bind":0 or 1}, ...]
  q_resflag: Str, // [name:file, ...]: pictures
  q_paging: Str, // number, icon and name of the tab, and kind of its panel
  q_top: Int, // place in the list, 1 first
  q_icon: Str, // 0 or empty for a place on the recharge panel; else 1, an icon and the kind of panel
}) {}

/** One rebate. */
export class Q_activity_rebate extends table('q_activity_rebate', 'q_id', {
  q_id: Int, // never used again
  q_name: Str,
  q_activity_type: Int, // 0 recharge, 1 spending
  q_timingstart: Str, // yyyyMMdd-HHmmss: from when to when
  q_need_gold: Str, // [[gold,days], ...]: days of rebate
  q_reward: Str, // [{"mod":item,"num":count,"bind":0 or 1}, ...]
}) {}

/** A question of the quiz. */
export class Q_answer extends table('q_answer', 'q_id', {
  q_id: Int,
  q_question: Str,
  q_right: Str, // the right answer
  q_wrong: Str, // the wrong answers
}) {}

/** An entry of the guide to functions. */
export class Q_func_guide extends table('q_func_guide', 'q_id', {
  q_id: Int,
  q_type: Str,
  q_level: Int, // character level that opens it
  q_quest: RowKey('q_mission_base'), // opens it
}) {}

/** One wave against the glyph. */
export class Q_glyph_warding extends table('q_glyph_warding', 'q_id', {
  q_id: Int, // wave
  q_time: Int, // seconds
  q_monster: RowKey('q_monster'),
  q_num: Int,
  q_x: Int,
  q_y: Int,
  q_way: Str, // [[x,y], ...]
  q_mop_up: Int, // silver that a sweep up to this wave costs
  q_reward_first: Str, // for the first time
  q_reward: Str,
  q_reward_show: Str, // what the screen shows
}) {}

/** What completing a chapter adds to the player. */
export class Q_chapter_append extends table('q_chapter_append', 'q_chapter', {
  q_chapter: Int,
  q_name: Str, // what it adds, in words
  q_maxhp: Int, // HP
  q_maxmp: Int, // inner energy
  q_maxsp: Int, // stamina
  q_attack: Int,
  q_defence: Int,
  q_dodge: Int,
  q_crit: Int,
  q_luck: Int,
  q_attack_speed: Int,
  q_movespeed: Int,
}) {}

/** An exchange of items for others. */
export class Q_activities_duihuan extends table('q_activities_duihuan', 'q_id', {
  q_id: RowKey('q_base_activities'),
  q_tags: Str, // text of the tab
  q_caption: Str, // description
  q_necessary_item1: RowKey('q_item'), // needed
  q_necessary_number1: Int, // how many of them
  q_necessary_losttime1: Int, // 1 if those with a time limit count
  q_necessary_overdues1: Int, // 1 if expired ones count
  q_necessary_item2: RowKey('q_item'),
  q_necessary_number2: Int,
  q_necessary_losttime2: Int,
  q_necessary_overdues2: Int,
  q_necessary_item3: RowKey('q_item'),
  q_necessary_number3: Int,
  q_necessary_losttime3: Int,
  q_necessary_overdues3: Int,
  q_necessary_item4: RowKey('q_item'),
  q_necessary_number4: Int,
  q_necessary_losttime4: Int,
  q_necessary_overdues4: Int,
  q_necessary_item5: RowKey('q_item'),
  q_necessary_number5: Int,
  q_necessary_losttime5: Int,
  q_necessary_overdues5: Int,
  q_optional_item1: RowKey('q_item'), // to choose from
  q_optional_number1: Int,
  q_optional_losttime1: Int,
  q_optional_overdues1: Int,
  q_optional_item2: RowKey('q_item'),
  q_optional_number2: Int,
  q_optional_losttime2: Int,
  q_optional_overdues2: Int,
  q_optional_item3: RowKey('q_item'),
  q_optional_number3: Int,
  q_optional_losttime3: Int,
  q_optional_overdues3: Int,
  q_optional_item4: RowKey('q_item'),
  q_optional_number4: Int,
  q_optional_losttime4: Int,
  q_optional_overdues4: Int,
  q_optional_item5: RowKey('q_item'),
  q_optional_number5: Int,
  q_optional_losttime5: Int,
  q_optional_overdues5: Int,
  q_drop_item1: RowKey('q_item'), // dropped meanwhile
  // {kind:value,...}: 1 chance, 2 expiry, 3 difference of levels, 4 lowest level of the monsters
  q_drop_parameter1: Str,
  q_drop_item2: RowKey('q_item'),
  q_drop_parameter2: Str,
  q_drop_item3: RowKey('q_item'),
  q_drop_parameter3: Str,
  q_drop_item4: RowKey('q_item'),
  q_drop_parameter4: Str,
  q_drop_item5: RowKey('q_item'),
  q_drop_parameter5: Str,
}) {}
