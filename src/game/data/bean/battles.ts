import { Int, RowKey, ServerOnly, Str } from '#engine/net/codec';
import { table } from '../table';

/**
 * One boss of the world. Needed for sword casting (a row whose `q_appear_map` is 1003): otherwise its map has neither
 * tracker nor exit.
 */
export class Q_boss_world extends table('q_boss_world', 'q_boss_id', {
  q_boss_id: RowKey('q_monster'), // in the VIP valley those below 170 stand on map 50001, the others on 50002
  q_order: ServerOnly(Int),
  q_boss_type: Int, // 1 field, 2 cross server, 5 bounty, 12 VIP valley; others are on no list
  q_link: ServerOnly(Int), // whether it counts in the ranking
  q_reward_type: ServerOnly(Int), // currency of its rewards
  q_point_base: ServerOnly(Int), // points for everybody
  q_point: ServerOnly(Int), // points shared by damage
  q_final_bonus: ServerOnly(Str), // added for the last hit
  q_appear_map: RowKey('q_map'), // a map of its own: there the tracker shows the boss in place of the quests
  q_appear_x: Int, // cells
  q_appear_y: Int, // cells
  q_transfer_map: ServerOnly(RowKey('q_map')), // to which players are sent
  q_transfer_x: ServerOnly(Int), // cells
  q_transfer_y: ServerOnly(Int), // cells
  q_introduce: ServerOnly(Str),
  q_name_art: Int, // other/head/monster/<number>.png
  q_map_art: ServerOnly(Int), // number of the background
  q_show_boss: Int, // number of its figure in res/animation/monster
  q_goods: ServerOnly(Str), // for the three who did most damage
  q_activity_reward: ServerOnly(Str), // for taking part
  q_the_last_hit: ServerOnly(Str), // drawn for the last hit
  q_guild_drop: ServerOnly(Str), // what the guild territory shares out
}) {}

/** What a band of arena ranks earns each day; the best ranks come first. */
export class Q_arena extends table('q_arena', 'q_id', {
  q_id: Str, // first_last: 11_50
  q_reward_daily: Str, // [{"mod":item,"num":count,"bind":0 or 1}, ...]
}) {}

/** One grade of escort. */
export class Q_escort extends table('q_escort', 'q_id', {
  q_id: Int, // 1 or 2
  q_name: ServerOnly(Str),
  q_speed: ServerOnly(Int),
  q_npc_accept: ServerOnly(RowKey('q_npc')),
  q_npc_end: ServerOnly(RowKey('q_npc')),
  q_distance: ServerOnly(Int), // how far the player may be from the cart
  q_time_faraway: ServerOnly(Int), // seconds for which the player may be farther away
  q_time_total: ServerOnly(Int), // seconds
  q_reward: ServerOnly(Str),
  q_dead: ServerOnly(Int), // percent lost on death
  q_dead_max: ServerOnly(Int), // percent lost at most
  q_cost: ServerOnly(Int), // gold that raises the grade
  q_notice: ServerOnly(Int), // 1 if it is announced
  q_paths: ServerOnly(Str), // way points
  q_mapIds: ServerOnly(Str), // maps on the way
  q_monsterID: RowKey('q_monster'), // the cart
}) {}

/** One wave of an experience dungeon. */
export class Q_exp_zone extends table('q_exp_zone', 'q_id', {
  q_id: Int, // from 1 without gaps, through one dungeon after the other
  q_zone: RowKey('q_zone'),
  q_time: ServerOnly(Int), // seconds
  q_reward_first: Str, // [{"mod":item,"num":count,"bind":0 or 1}, ...]: for the first time; on every fifth wave
  q_reward: Str, // [{"mod":item,"num":count,"bind":0 or 1}, ...]: experience first
}) {}

/** One demon-star dungeon. */
export class Q_demonStar extends table('q_demonstar', 'q_id', {
  q_id: RowKey('q_zone'),
  q_open_id: Int, // order in which they open
  q_challenge_num: Int, // clears each day
  q_hard: Int, // difficulty
  q_show_half: Int, // half-length picture
  q_show_monster: Int, // full-length picture
  q_map_boss: Str, // monsters and their cells
  q_win_boss: RowKey('q_monster'), // whose death clears it
  q_introduce: Str,
  q_introduce_monster: Str,
  q_item_show: Str, // what may drop
  q_reward: Str, // for clearing it
}) {}

/** One dungeon of silver or energy. */
export class Q_kreed extends table('q_kreed', 'q_id', {
  q_id: RowKey('q_zone'),
  q_type: Int, // silver or energy
  q_level: Int, // difficulty
  q_reward: Str, // for clearing it
  q_introduce: Str,
  q_guild: Str, // how to beat the boss
  q_item_show: Str, // what may drop
  q_win_boss: Str, // bosses to kill and their cells
}) {}

/** One battlefield with a boss. */
export class Q_boss_span extends table('q_boss_span', 'q_id', {
  q_id: Int,
  q_zone: RowKey('q_zone'),
  q_boss: RowKey('q_monster'),
  q_ranking_reward: Str, // of ranks 1 to 10
}) {}

/** One robot and the arena rank at which it begins. */
export class Q_arena_robot extends table('q_arena_robot', 'q_rank', {
  q_rank: Int,
  q_level: Int,
  q_fight: Int, // combat power
  q_job: Int,
  q_attribute: Str,
}) {}

/** What one of the top arena ranks earns. */
export class Q_arena_toprewards extends table('q_arena_toprewards', 'q_rank', {
  q_rank: Int,
  q_bind_gold: Int, // free gold
}) {}

/** One floor of the Babel tower. */
export class Q_babel extends table('q_babel', 'q_id', {
  q_id: Int,
  q_zone: RowKey('q_zone'),
  q_name: Str,
  q_name_artistic: Int, // number of the lettering of its name
  q_model_show: Int, // number of the boss's figure
  q_level: Int, // character level that it needs
  q_id_boss: Str, // boss and its cell
  q_buff: RowKey('q_buff'), // offered once others have cleared the floor
  q_reward_daily: Str, // for clearing it
  q_reward_first: Str, // for the first time
}) {}

/** One dungeon of the list of activities. */
export class Q_clone_activity extends table('q_clone_activity', 'q_id', {
  q_id: Int,
  q_zone_type: Int, // tab of the list
  q_mapid: Str, // its maps
  q_duplicate_name: Str, // name, with markup
  q_exist_time: Int, // ms
  q_open_time: Str, // when it opens
  q_reset_time: Str, // when its count begins anew
  q_min_lv: Int, // character levels that may enter
  q_max_lv: Int,
  q_min_num: Int, // players that it needs
  q_max_num: Int, // players that it holds
  q_type: Int, // how players enter
  q_manual_num: Int, // tries each day
  q_raids_num: Int, // sweeps each day
  q_raids_yuanbao: Int, // gold for a sweep
  q_raids_min_yuanbao: Int, // gold for each minute of sweeping
  q_reward: Str, // for clearing it
  q_time_evaluate: Int, // ms within which it earns a star
  q_explain: Str, // description, with markup
  q_x: Int, // cell where players enter
  q_y: Int,
  q_isscript: Int, // 1 if a script runs it
  q_Participation_Award: Str, // for taking part
  q_Random_Description: Str, // what is said of the random rewards
  q_map_boss: Str, // bosses and their cells
  q_map_group: Int, // groups; 0 for none
  q_first_reward: Str, // for the first time
  q_helper_reward: Str, // for those who help
  q_combat_power: Str, // combat power recommended
}) {}

/** What may be dug up. */
export class Q_mining extends table('q_mining', 'q_id', {
  q_id: Int,
  q_show: Int, // 1 if the screen shows it
  q_item_set: Str, // the item
  q_must: Int, // 1 if it is always found
  q_rate: Int, // weight
  q_period: Int, // digs after which it is certain
  q_period_all: Int, // digs of the whole server after which it is certain
  q_level_min: Int, // character levels that find it
  q_level_max: Int,
}) {}
