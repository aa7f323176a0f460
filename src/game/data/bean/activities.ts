import { Int, Str, To } from '#engine/net/codec';
import { table } from '../table';

/** An operational activity, detailed in a table of its kind. */
export class Q_base_activities extends table('q_base_activities', 'q_id', {
  q_id: Int,
  q_name: Str,
  q_maintype: Int, // main type: 1 advancement, 2 purchase, 3 recharge, 4 spending, 5 exchange, 1000 other
  q_type: Int,
  q_group: Int,
  q_show: Int, // display rule: 1 hidden once claimed, 2 hidden while not claimable, 3 both
  q_mainicon: Str,
  q_reward_type: Int, // 0 no reward, 1 claimed per role, 2 claimed per account
  q_server: Int, // 1 new servers, 2 old servers
  q_tuijian: Int, // recommended: 0 no, 1 yes
  q_times_type: Int, // claim counting: 0 unlimited (then q_times does not apply), 1 per day, 2 per activity run
  q_times: Int, // claims allowed
  q_world_type: Int, // world-wide counting: 0 unlimited (then q_world_times does not apply), 1 per day, 2 per run
  q_world_count_type: Int, // scope of the world count: 1 one server, 2 all servers, 3 both
  q_world_times: Int, // world-wide claims allowed
  q_server_type: Int, // per-server counting: 0 unlimited, 1 per day, 2 per run
  q_server_times: Int, // per-server claims allowed
  q_timingstart: Str, // opening time rule; its last element is -1 for a range, -2 for days since the server opened, or an interval
  q_info: Str,
  q_items: Str,
  q_chongzhi: Str,
  q_xiaohao: Str,
  q_jinjie: Str,
  q_duihuan: Str,
  q_shangcheng: Str,
  q_paihang: Str,
  q_xiaohaopaihang: Str,
  q_lianjie: Str,
  q_flag: Str,
  q_resflag: Str, // art resources
  q_system_examine: Str,
  q_pagination: Str,
}) {}

/** A gift for recharging. */
export class Q_activities_chongzhi extends table('q_activities_chongzhi', 'q_id', {
  q_id: Int, // activity id; 2
  q_tags: Str, // tab button text; 3
  q_caption: Str, // description; 4
  q_type: Int, // counting: 1 daily, 2 during the run, 3 total recharge; 5
  q_number: Int,
}) {}

/** A gift for spending. */
export class Q_activities_xiaohao extends table('q_activities_xiaohao', 'q_id', {
  q_id: Int, // 2
  q_tags: Str, // 3
  q_caption: Str, // 4
  q_type: Int, // counting: 1 daily, 2 a custom period; 5
  q_number: Int, // gold to spend; 6
  q_time: Str,
}) {}

/** A gift for advancing a growth line. */
export class Q_activities_jinjie extends table('q_activities_jinjie', 'q_id', {
  q_id: Int, // 2
  q_tags: Str, // 3
  q_caption: Str, // 4
  q_count: Int, // evaluation: 0 live, 1 at the start; 5
  q_type: Int, // main type of the feature; 6
  q_assist_type: Int, // sub-type of the feature; 7
  q_level: Int, // rank or level needed; 8
  q_time: Str,
}) {}

/** A gift for buying. */
export class Q_activities_shopping extends table('q_activities_shopping', 'q_id', {
  q_id: Int, // 2
  q_tags: Str, // 3
  q_caption: Str, // 4
  q_item: To('q_item'), // item model id to buy; 5
  q_number: Int, // count to buy; 6
  q_level: Int, // rank or level needed; 7
  q_time: Str,
}) {}

/** What an activity lets drop. */
export class Q_activities_drop extends table('q_activities_drop', 'q_id', {
  q_id: Int, // row index, unique; 2
  q_platform: Str, // platform codes, empty for all; 3
  q_activityid: Int, // activity id (0 for no check); 4
  q_openday: Int,
  q_time_interval: Str, // drop period, a time rule or [first day, last day] of server age; 6
  q_drop_items: Str, // JSON array of item model ids, one drawn with equal chances; 7
  q_probability: Int, // drop chance as one in this number; 8
  q_expired: Str, // expiry of the dropped item: a date and time, or a day of server age; empty for none; 9
  q_monlevel_Interval: Int, // monster-level band over which the chance falls off (0 for no check); 10
  q_other: Str, // other settings; 11
  q_monster_level: Int, // lowest monster level; 12
  q_drop_type: Int, // 0 on the ground, 1 straight into the bag; 13
  q_zone: Int, // 0 everywhere, 1 not in dungeons
}) {}

/** A group purchase. */
export class Q_activity_groupon extends table('q_activity_groupon', 'q_id', {
  q_id: Int,
  q_name: Str,
  q_pingtai: Str,
  q_activity_type: Int, // 0 recharge, 1 spending
  q_period: Int, // single-day ranking band; -1 for all servers
  q_listimage: Int, // 1 new servers only, 2 servers open for more than five days, 0 both
  q_open_day: Int,
  q_serve_limit: Str,
  q_timingstart: Str,
  q_info: Str, // description with markup, at most 22 characters
  q_pingtai_condition: Str,
  q_need_gold: Int,
  q_reward: Str, // reward, JSON
  q_resflag: Str, // art resources as a bracketed list of name:file pairs
  q_paging: Str,
  q_top: Int, // display order: 1 first, equal values by activity id
  q_icon: Str, // own entry button: empty or 0 inside the recharge panel; otherwise 1, the icon name and the panel type
}) {}

/** A rebate. */
export class Q_activity_rebate extends table('q_activity_rebate', 'q_id', {
  q_id: Int, // activity id, never reused; 2
  q_name: Str, // name; 3
  q_activity_type: Int, // 0 recharge, 1 spending; 4
  q_timingstart: Str, // period for taking part and claiming (yyyyMMdd-HHmmss); 5
  q_need_gold: Str, // tiers: [[accumulated gold, rebate days], ...]; 6
  q_reward: Str, // reward, JSON
}) {}

/** A question of the quiz. */
export class Q_answer extends table('q_answer', 'q_id', {
  q_id: Int, // 2
  q_question: Str, // question; 3
  q_right: Str, // right answer; 4
  q_wrong: Str,
}) {}

/** An entry of the guide to functions. */
export class Q_func_guide extends table('q_func_guide', 'q_id', {
  q_id: Int, // 2
  q_type: Str, // type; 3
  q_level: Int, // level at which the function opens; 4
  q_quest: Int,
}) {}

/** A glyph of the warding formation. */
export class Q_glyph_warding extends table('q_glyph_warding', 'q_id', {
  q_id: Int,
  q_time: Int, // time allowed for the wave, in seconds
  q_monster: To('q_monster'),
  q_num: Int,
  q_x: Int,
  q_y: Int,
  q_way: Str, // path of the monsters: JSON array of [x, y] points
  q_mop_up: Int,
  q_reward_first: Str,
  q_reward: Str,
  q_reward_show: Str,
}) {}

/** What completing a chapter grants. */
export class Q_chapter_append extends table('q_chapter_append', 'q_chapter', {
  q_chapter: Int,
  q_name: Str,
  q_maxhp: Int,
  q_maxmp: Int,
  q_maxsp: Int,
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
  q_id: Int,
  q_tags: Str,
  q_caption: Str,
  q_necessary_item1: Int,
  q_necessary_number1: Int,
  q_necessary_losttime1: Int,
  q_necessary_overdues1: Int,
  q_necessary_item2: Int,
  q_necessary_number2: Int,
  q_necessary_losttime2: Int,
  q_necessary_overdues2: Int,
  q_necessary_item3: Int,
  q_necessary_number3: Int,
  q_necessary_losttime3: Int,
  q_necessary_overdues3: Int,
  q_necessary_item4: Int,
  q_necessary_number4: Int,
  q_necessary_losttime4: Int,
  q_necessary_overdues4: Int,
  q_necessary_item5: Int,
  q_necessary_number5: Int,
  q_necessary_losttime5: Int,
  q_necessary_overdues5: Int,
  q_optional_item1: Int,
  q_optional_number1: Int,
  q_optional_losttime1: Int,
  q_optional_overdues1: Int,
  q_optional_item2: Int,
  q_optional_number2: Int,
  q_optional_losttime2: Int,
  q_optional_overdues2: Int,
  q_optional_item3: Int,
  q_optional_number3: Int,
  q_optional_losttime3: Int,
  q_optional_overdues3: Int,
  q_optional_item4: Int,
  q_optional_number4: Int,
  q_optional_losttime4: Int,
  q_optional_overdues4: Int,
  q_optional_item5: Int,
  q_optional_number5: Int,
  q_optional_losttime5: Int,
  q_optional_overdues5: Int,
  q_drop_item1: Int,
  q_drop_parameter1: Str,
  q_drop_item2: Int,
  q_drop_parameter2: Str,
  q_drop_item3: Int,
  q_drop_parameter3: Str,
  q_drop_item4: Int,
  q_drop_parameter4: Str,
  q_drop_item5: Int,
  q_drop_parameter5: Str,
}) {}
