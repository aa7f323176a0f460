import { Int, Str, To } from '#engine/net/codec';
import { table } from '../table';

/** One dungeon. */
export class Q_zone extends table('q_zone', 'q_id', {
  q_id: Int,
  q_zone_type: Int,
  q_mapid: Str, // JSON array of the ids of the maps that belong to the dungeon
  q_name: Str, // dungeon name, shown in dungeon lists
  q_name_artistic: Int, // art-font name picture
  q_inset: Int, // background picture of the dungeon screen
  q_exist_time: Int, // time limit in ms; when greater than 0 the mini map and the tracker count down from it (shown in seconds)
  q_check_time: Int, // ms after which an empty dungeon is removed, 0 never
  q_reset_time: Str,
  q_level: Int,
  q_min_num: Int,
  q_max_num: Int,
  q_isscript: Int, // server script number, 0 none
  q_x: Int,
  q_y: Int,
  q_vip: Int,
  q_Explain: Str, // explanation text
}) {}

/** A single-player dungeon. */
export class Q_story extends table('q_story', 'q_id', {
  q_id: Int,
  q_pre_story: Int, // dungeon that must have been cleared once before this one can be challenged; 0 for none
  q_base_id: Int,
  q_level_id: Int, // position of the row in its chapter, from 1
  q_challenge_num: Int,
  q_num_buy: Int,
  q_cost_buy: Str,
  q_map_boss: Str,
  q_introduce: Str,
  q_introduce_monster: Str,
  q_item_show: Str, // drop list of the possible drops, shown on the dungeon's page (for story dungeons once the first clear is done)
  q_reward: Str, // reward list of a clear of an advancement or VIP dungeon, shown on its page, in the in-dungeon reward pane and on the victory screen
  q_first_reward: Str, // reward list of the first clear of a story dungeon: the story page shows it while the dungeon has not been cleared
  q_drop_monsterid: Str,
  q_succeed_type: Str,
}) {}

/** A team dungeon. */
export class Q_raid extends table('q_raid', 'q_id', {
  q_id: Int,
  q_challenge_num: Int,
  q_introduce: Str,
  q_item_show: Str, // reward list of the possible drops, shown in the lobby and in the in-dungeon reward pane
  q_daily_reward: Str, // reward list of every clear; the lobby shows its first entry
  q_first_reward: Str, // reward list of the first clear
  q_name_artistic: Int, // art-font name picture
  q_challenge_time: Str, // boss challenge time in seconds
}) {}

/** A floor of the temple. */
export class Q_temple extends table('q_temple', 'q_id', {
  q_id: Int,
  q_zone: Int,
  q_target_map: Int,
  q_name: Str,
  q_model_show: Int,
  q_id_boss: Str, // JSON array [monster id, x, y] of the floor boss
  q_reward_daily: Str, // reward list of every clear of the floor
  q_reward_first: Str, // reward list of the first clear of the floor
  q_ability: Int,
  q_name_artistic: Int, // art-font name picture
}) {}

/** One group of monsters of a wave. */
export class Q_scene_monter_zone extends table('q_scene_monter_zone', 'q_id', {
  q_id: Int,
  q_refresh: Int, // spawn rule: 1 when the previous wave is dead, 2 on a timeline
  q_time: Int, // seconds after the dungeon was created
  q_zone: Int,
  q_order: Int,
  q_monster: To('q_monster'),
  q_num: Int,
  q_center_x: Int, // spawn centre x in cells
  q_center_y: Int, // spawn centre y in cells
  q_radius: Int, // spawn radius in cells
  q_location_jump: Str,
  q_location_appear: Str,
  q_nextTime: Int, // delay before the next wave for rule 1
}) {}

/** A floor of the void. */
export class Q_vacant extends table('q_vacant', 'q_id', {
  q_id: Int,
  q_zone: Int,
  q_name: Str,
  q_model_show: Int,
  q_level: Int,
  q_id_boss: Str,
  q_id_monster: Str, // small monsters: id, x, y, count, radius in cells
  q_reward_first: Str,
  q_reward_random: Str,
  q_ability: Int,
  q_name_artistic: Int,
}) {}
