import { Int, RowKey, ServerOnly, Str } from '#engine/net/codec';
import { table } from '../table';

/** One time slot of a timed activity. Needed for timed events: otherwise they have neither hours, cue nor button. */
export class Q_timing extends table('q_timing', 'q_id', {
  // known by id: 9 city war, 10 royal war, 11 sword casting, 21 dungeon of linked servers; pictures:
  // other/richangrenwu/image/bg/<number>.png and other/richangrenwu/image/bgyou/<number>.png
  q_id: Int,
  q_order: Int, // place in the list
  q_name: Str,
  q_day: Str, // [day, ...]: 1 Monday to 7 Sunday, -1 every day
  q_type: Int, // kind of activity; the row of q_system_activity with this key, if any, tells its first days
  q_time: Str, // 20:00-20:30
  q_time_type: ServerOnly(Int), // whether it belongs to the opening of the server
  q_double_weekend: ServerOnly(Int), // 1 if rewards double at weekends
  q_level: Int, // character level that it needs
  q_title: ServerOnly(Int), // number of the title's picture
  q_background: ServerOnly(Int), // number of the picture behind the title
  q_show: ServerOnly(Int), // number of the picture on the right
  q_introduce: Str, // with markup; "|" begins a new line
  q_item_show: Str, // [{"mod":item,"num":count,"bind":0 or 1}, ...]: rewards shown
}) {}

/** One kind of timed activity. */
export class Q_system_activity extends table('q_system_activity', 'q_id', {
  q_id: Int,
  q_name: ServerOnly(Str),
  q_server_type: ServerOnly(Int), // 0 each server, 1 linked servers, 2 all servers
  q_open_days: Str, // [[day,hour,minute], ...]: starts after the opening, whose day is 1; the weekly slots follow
  q_isjoinday: Int, // days count from: 0 the server's opening, 1 its last merge if there was one
  q_open_limit: ServerOnly(Int), // days without it after the opening, in place of q_open_days
  q_time: ServerOnly(Str), // [[weekday,hour,minute], ...]: Sunday is 7
  q_time_limit: Int, // seconds that it lasts
}) {}

/** One level of the taiji circle. Needed for taiji circle (from level 1 on): otherwise its page is empty. */
export class Q_taijizhidian extends table('q_taijizhidian', 'q_id', {
  q_id: Int, // from 1 without gaps
  q_name: ServerOnly(Str),
  q_exp: Int, // experience to the next level; 0 at the top
  q_show: Int, // look, from 1; several levels may share one
  q_base_attack_add: Str, // {line:{attribute:ratio,...,}}: ten-thousandths added to what the growth line gives
  q_reward: Str, // [{"mod":item,"num":count,"bind":0 or 1,"job":optional}, ...]: for reaching it
}) {}

/** What feeds the taiji circle. */
export class Q_taijizhidian_type extends table('q_taijizhidian_type', 'q_id', {
  // 1 daily quests, 2 guild quests, 3 experience, 4 story, 5 advancement, 6 team dungeons, 7 world bosses, 8 escorts,
  // 9 hero ranking
  q_id: Int,
  q_name: Str,
  q_order: Int, // place in the list once done
  q_time: Int, // times each day
  q_exp: Int, // experience each time
  q_reward: ServerOnly(Str), // [{"mod":item,"num":count,"bind":0 or 1}, ...]: for all of them
}) {}

/** An activity that can be made up for. */
export class Q_resources_recovery extends table('q_resources_recovery', 'q_id', {
  q_id: Int,
  q_newfunc: ServerOnly(RowKey('q_newfunc')),
  q_name: Str,
  q_level: ServerOnly(Int), // character level that it needs
  q_name_artistic: ServerOnly(Int), // number of the title's picture
  q_show_item: RowKey('q_item'), // shown when there is neither a reward nor experience
  q_max_num: ServerOnly(Int), // times each day
  q_cost_gold: Int, // gold for each time
  q_reward_silver: Str, // [{"mod":item,"num":count,"bind":0 or 1}, ...]: for each time without gold
  q_reward_gold: Str, // [{"mod":item,"num":count,"bind":0 or 1}, ...]: for each time with gold
}) {}

/** An activity that counts for vitality. */
export class Q_vitality extends table('q_vitality', 'q_id', {
  q_id: Int,
  q_introduce: Str,
  q_time: Int, // times each day
  q_level: Int, // character level that shows it
  q_quest: RowKey('q_mission_base'), // that shows it
  q_vitality: Int, // for each time
  q_item: Str, // [{"mod":item,"num":count,"bind":0 or 1}, ...]
}) {}

/** A reward for vitality. */
export class Q_vitality_bonus extends table('q_vitality_bonus', 'q_id', {
  q_id: Int,
  q_vitality: Int, // that it needs
  q_item: Str, // [{"mod":item,"num":count,"bind":0 or 1}, ...]
}) {}

/** What a guild's rank earns. */
export class Q_ranking_guild extends table('q_ranking_guild', 'q_id', {
  q_id: Int, // rank
  q_rank_show: Str, // the rank in words
  q_reward: Str,
}) {}

/** What worship gives at a character level. */
export class Q_worship extends table('q_worship', 'q_id', {
  q_id: Int, // character level
  q_exp: Int, // experience
  q_energy: Int, // inner energy
  q_silver: Int,
}) {}

/** One division of the wrestling. */
export class Q_wrestle extends table('q_wrestle', 'q_id', {
  q_id: Int,
  q_name: Str,
  q_art: Str, // its picture
  q_score: Int, // points
  q_rank: Int, // place
  q_award: Str, // each week
}) {}
