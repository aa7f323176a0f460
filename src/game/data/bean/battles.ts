import { Int, Str, To } from '#engine/net/codec';
import { table } from '../table';

/** One world boss. */
export class Q_boss_world extends table('q_boss_world', 'q_boss_id', {
  q_boss_id: Int,
  q_order: Int,
  q_boss_type: Int, // which boss list the boss belongs to
  q_link: Int,
  q_reward_type: Int,
  q_point_base: Int,
  q_point: Int,
  q_final_bonus: Str,
  q_appear_map: Int,
  q_appear_x: Int, // cell x to walk to
  q_appear_y: Int, // cell y to walk to
  q_transfer_map: Int,
  q_transfer_x: Int, // cell x of the transfer point
  q_transfer_y: Int, // cell y of the transfer point
  q_introduce: Str,
  q_name_art: Int, // portrait number of the boss
  q_map_art: Int, // background picture of the boss
  q_show_boss: Int,
  q_goods: Str,
  q_activity_reward: Str,
  q_the_last_hit: Str,
  q_guild_drop: Str,
}) {}

/** Rewards of a band of arena ranks. */
export class Q_arena extends table('q_arena', 'q_id', {
  q_id: Str, // rank band: the first and the last rank of the band as decimal numbers joined by "_"
  q_reward_daily: Str, // daily reward of the band, an item list
}) {}

/** One kind of escorted cart. */
export class Q_escort extends table('q_escort', 'q_id', {
  q_id: Int,
  q_name: Str,
  q_speed: Int,
  q_npc_accept: Int,
  q_npc_end: Int,
  q_distance: Int,
  q_time_faraway: Int, // seconds away from the cart before failure
  q_time_total: Int, // total time in seconds
  q_reward: Str,
  q_dead: Int, // loss on death in percent
  q_dead_max: Int, // largest loss on death in percent
  q_cost: Int,
  q_notice: Int, // announce the escort (1) or not (0)
  q_paths: Str,
  q_mapIds: Str,
  q_monsterID: To('q_monster'),
}) {}

/** A wave of the experience dungeon. */
export class Q_exp_zone extends table('q_exp_zone', 'q_id', {
  q_id: Int,
  q_zone: To('q_zone'),
  q_time: Int, // time limit of the wave in seconds
  q_reward_first: Str, // first-clear reward, an item list; empty on waves without one
  q_reward: Str, // reward of clearing the wave, an item list whose first element is the wave's experience
}) {}

/** A trial of the demon stars. */
export class Q_demonStar extends table('q_demonstar', 'q_id', {
  q_id: Int,
  q_open_id: Int,
  q_challenge_num: Int,
  q_hard: Int,
  q_show_half: Int, // half-length picture
  q_show_monster: Int, // full-length picture
  q_map_boss: Str, // monsters of the map with their cells
  q_win_boss: Int,
  q_introduce: Str,
  q_introduce_monster: Str,
  q_item_show: Str,
  q_reward: Str,
}) {}

/** A dungeon of silver or energy. */
export class Q_kreed extends table('q_kreed', 'q_id', {
  q_id: Int,
  q_type: Int,
  q_level: Int,
  q_reward: Str,
  q_introduce: Str,
  q_guild: Str,
  q_item_show: Str,
  q_win_boss: Str, // bosses to kill with their cells
}) {}

/** A battlefield of several servers. */
export class Q_boss_span extends table('q_boss_span', 'q_id', {
  q_id: Int,
  q_zone: Int,
  q_boss: Int,
  q_ranking_reward: Str, // rewards of ranks 1 to 10
}) {}

/** Who stands in the arena at the start. */
export class Q_arena_robot extends table('q_arena_robot', 'q_rank', {
  q_rank: Int,
  q_level: Int,
  q_fight: Int,
  q_job: Int,
  q_attribute: Str,
}) {}

/** Reward for a new best arena rank. */
export class Q_arena_toprewards extends table('q_arena_toprewards', 'q_rank', {
  q_rank: Int,
  q_bind_gold: Int,
}) {}

/** A floor of the tower. */
export class Q_babel extends table('q_babel', 'q_id', {
  q_id: Int,
  q_zone: Int,
  q_name: Str,
  q_name_artistic: Int, // art text of the name
  q_model_show: Int,
  q_level: Int,
  q_id_boss: Str, // boss id and cell
  q_buff: Int,
  q_reward_daily: Str,
  q_reward_first: Str,
}) {}

/** A dungeon of the activity hall. */
export class Q_clone_activity extends table('q_clone_activity', 'q_id', {
  q_id: Int,
  q_zone_type: Int, // tab of the dungeon list
  q_mapid: Str,
  q_duplicate_name: Str,
  q_exist_time: Int, // lifetime in milliseconds
  q_open_time: Str,
  q_reset_time: Str,
  q_min_lv: Int,
  q_max_lv: Int,
  q_min_num: Int,
  q_max_num: Int,
  q_type: Int,
  q_manual_num: Int,
  q_raids_num: Int,
  q_raids_yuanbao: Int,
  q_raids_min_yuanbao: Int,
  q_reward: Str,
  q_time_evaluate: Int, // time in milliseconds for a star
  q_explain: Str,
  q_x: Int,
  q_y: Int, // entry cell
  q_isscript: Int,
  q_Participation_Award: Str,
  q_Random_Description: Str,
  q_map_boss: Str, // bosses with their cells
  q_map_group: Int, // number of groups; 0 none
  q_first_reward: Str,
  q_helper_reward: Str,
  q_combat_power: Str,
}) {}

/** A prize of the mine. */
export class Q_mining extends table('q_mining', 'q_id', {
  q_id: Int,
  q_show: Int,
  q_item_set: Str,
  q_must: Int,
  q_rate: Int,
  q_period: Int,
  q_period_all: Int,
  q_level_min: Int,
  q_level_max: Int,
}) {}
