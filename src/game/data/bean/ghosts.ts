import { Int, RowKey, Str } from '#engine/net/codec';
import { table } from '../table';

/** One ghost. */
export class Q_ghost extends table('q_ghost', 'q_id', {
  q_id: Int,
  q_name: Str,
  q_order: Int, // in which they open
  q_name_color: Str, // may hold markup
  q_artifact: Int, // number of its artifact's picture
  q_name_artistic: Int, // number of the lettering of its name
  q_head_ico_id: Int, // number of its head icon
  q_panel_show_id: Int, // number of its figure in screens
  q_scene_show_id: Int, // number of its figure in the scene
  q_effect: Int, // number of its effect
  q_introduce: Str,
  q_maxHp: Int,
  q_attack: Int,
  q_defense: Int,
  q_hit: Int,
  q_dodge: Int,
  q_crit: Int,
  q_antiCrit: Int,
  q_change: Int, // 1 if the player can turn into it
}) {}

/** An attribute slot of a ghost's rank. */
export class Q_ghost_addition extends table('q_ghost_addition', 'q_id', {
  q_id: Str, // rank_slot
  q_ghost: RowKey('q_ghost'),
  q_level: Int, // rank
  q_num: Int, // slot
  q_maxHp: Int,
  q_attack: Int,
  q_defense: Int,
  q_hit: Int,
  q_dodge: Int,
  q_crit: Int,
  q_antiCrit: Int,
  q_gas: Int, // true qi that opens it
  q_cost: Int, // silver that opens it
  q_success: Int, // percent
}) {}

/** An attribute slot of a ghost's rank, opened with items. */
export class Q_ghost_inject extends table('q_ghost_inject', 'q_id', {
  q_id: Str, // rank_slot
  q_ghost: RowKey('q_ghost'),
  q_level: Int, // rank
  q_num: Int, // slot
  q_maxHp: Int,
  q_attack: Int,
  q_defense: Int,
  q_hit: Int,
  q_dodge: Int,
  q_crit: Int,
  q_antiCrit: Int,
  q_hurt_add: Int, // ten-thousandths
  q_crit_add: Int, // damage of critical hits, ten-thousandths
  q_item_inject: RowKey('q_item'), // opens it
  q_indect_num: Int, // how many of them
  q_item_break: RowKey('q_item'), // breaks through
  q_break_num: Int, // how many of them
  q_success: Int, // percent
}) {}

/** One dungeon of the ghosts' story. */
export class Q_ghost_story extends table('q_ghost_story', 'q_id', {
  q_id: Int,
  q_zone_type: Int, // kind of dungeon
  q_zone_name: Str,
  q_pre_story: RowKey('q_ghost_story'), // must have been cleared before
  q_base_id: Int, // base dungeon
  q_reincarnation: Int, // rebirths that it needs
  q_level_id: Int, // layer
  q_free_num: Int, // clears without pay
  q_challenge_num: Int, // clears each day
  q_reset_cost: Int, // gold for one more
  q_ability: Int, // combat power recommended
  q_map_boss: Str, // [[monster,x,y], ...]: monsters whose q_ai is 44
  q_kill_boss: Str, // monsters whose death clears it
  q_introduce: Str,
  q_introduce_monster: Str,
  q_item_show: Str, // what may drop
  q_reward: Str, // for clearing it
  q_first_reward: Str, // for the first time
}) {}

/** One rank of a ghost. */
export class Q_ghost_up extends table('q_ghost_up', 'q_modelID', {
  q_modelID: Str, // q_id and q_level
  q_id: RowKey('q_ghost'),
  q_level: Int, // rank
  q_name: Str,
  q_ismax: Int, // 1 at the top
  q_up_figure_level: Int, // character level that it needs
  q_up_item_id: RowKey('q_item'),
  q_up_once_num: Int, // items for a try
  q_up_once_cost: Int, // silver for a try
  q_up_item_num: Int, // items in all
  q_notice: Int, // 1 if it is announced
  q_skill_id: RowKey('q_skill_public'), // learnt at this rank
  q_fight: Int, // combat power
  q_gem: Str, // kinds of gems that it takes
}) {}

/** One point of a golden-body rank. */
export class Q_goldenbody extends table('q_goldenbody', 'q_id', {
  q_id: Str, // rank_point
  q_level: RowKey('q_goldenbody_up'),
  q_order: Int, // place within the rank
  q_item: RowKey('q_item'),
  q_num: Int, // how many of them
  q_role_level: Int, // character level that it needs
  q_maxHp: Int,
  q_attack: Int,
  q_defense: Int,
  q_hit: Int,
  q_dodge: Int,
  q_crit: Int,
  q_antiCrit: Int,
}) {}

/** One rank of the golden body. */
export class Q_goldenbody_up extends table('q_goldenbody_up', 'q_id', {
  q_id: Int,
  q_artistic_name: Int, // number of the lettering of its name
  q_item: RowKey('q_item'),
  q_num: Int, // how many of them
  q_clear: Int, // 1 if its progress is lost at a set time
  q_part_strengthen: Int, // q_type of the orange gear that it strengthens
  q_percent_strengthen: Int, // added to all divine gear, in ten-thousandths
}) {}
