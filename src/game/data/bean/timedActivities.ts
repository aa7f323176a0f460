import { Int, Str } from '#engine/net/codec';
import { table } from '../table';

/** When a timed activity runs. */
export class Q_timing extends table('q_timing', 'q_id', {
  q_id: Int,
  q_order: Int,
  q_name: Str, // activity name shown in the list and in the start and end notices
  q_day: Str, // weekdays of the slot: JSON array of weekday numbers, 1 Monday to 6 Saturday, 7 Sunday, -1 every day (elements may be numbers or numeric texts)
  q_type: Int,
  q_time: Str, // clock times of the slot on a 24-hour clock: start hour, colon, start minutes, hyphen, end hour, colon, end minutes
  q_time_type: Int,
  q_double_weekend: Int, // 1 when rewards double at weekends
  q_level: Int,
  q_title: Int, // title art resource number
  q_background: Int, // title background resource number
  q_show: Int, // number of the showcase art on the right
  q_introduce: Str, // description text with markup; every vertical bar character (code 124) in it is shown as a line break
  q_item_show: Str, // item list of the rewards shown for the activity; absent or empty when none
}) {}

/** One kind of system activity. */
export class Q_system_activity extends table('q_system_activity', 'q_id', {
  q_id: Int,
  q_name: Str,
  q_server_type: Int, // where it runs: 0 own server
  q_open_days: Str, // start times after opening: JSON array of [day, hour, minute] triples
  q_isjoinday: Int, // 0: days count from the server's opening time
  q_open_limit: Int,
  q_time: Str, // weekly start times as a JSON array of [weekday
  q_time_limit: Int, // length of one run in seconds: a run started from q_open_days ends this many seconds after its start
}) {}

/** A sum of the guessing game. */
export class Q_taijizhidian extends table('q_taijizhidian', 'q_id', {
  q_id: Int, // razez level; key; the razez window reads the current level's row and the row of level + 1
  q_name: Str,
  q_exp: Int,
  q_show: Int,
  q_base_attack_add: Str,
  q_reward: Str, // item list given on reaching this level, with "job" honoured
}) {}

/** A kind of question of the guessing game. */
export class Q_taijizhidian_type extends table('q_taijizhidian_type', 'q_id', {
  q_id: Int,
  q_name: Str,
  q_order: Int,
  q_time: Int,
  q_exp: Int,
  q_reward: Str, // item list for finishing all completions
}) {}

/** What can be claimed for a missed activity. */
export class Q_resources_recovery extends table('q_resources_recovery', 'q_id', {
  q_id: Int,
  q_newfunc: Int,
  q_name: Str,
  q_level: Int,
  q_name_artistic: Int,
  q_show_item: Int, // item model shown (count 1, bound) when the chosen reward list is absent and the retrieval gives no experience
  q_max_num: Int,
  q_cost_gold: Int,
  q_reward_silver: Str, // item list of one free retrieval; the row shows its first entry with the count times the number of retrievable times
  q_reward_gold: Str, // item list of one retrieval with gold, shown the same way
}) {}

/** An activity that counts for vitality. */
export class Q_vitality extends table('q_vitality', 'q_id', {
  q_id: Int,
  q_introduce: Str,
  q_time: Int,
  q_level: Int,
  q_quest: Int,
  q_vitality: Int,
  q_item: Str, // item list
}) {}

/** A reward for vitality. */
export class Q_vitality_bonus extends table('q_vitality_bonus', 'q_id', {
  q_id: Int,
  q_vitality: Int,
  q_item: Str, // item list
}) {}

/** Reward of a guild rank. */
export class Q_ranking_guild extends table('q_ranking_guild', 'q_id', {
  q_id: Int,
  q_rank_show: Str,
  q_reward: Str,
}) {}

/** What worship gives at a character level. */
export class Q_worship extends table('q_worship', 'q_id', {
  q_id: Int,
  q_exp: Int,
  q_energy: Int,
  q_silver: Int,
}) {}

/** A division of the wrestling league. */
export class Q_wrestle extends table('q_wrestle', 'q_id', {
  q_id: Int,
  q_name: Str,
  q_art: Str,
  q_score: Int,
  q_rank: Int,
  q_award: Str,
}) {}
