import { Int, Str, To } from '#engine/net/codec';
import { table } from '../table';

/** One ghost. */
export class Q_ghost extends table('q_ghost', 'q_id', {
  q_id: Int,
  q_name: Str,
  q_order: Int,
  q_name_color: Str,
  q_artifact: Int, // number of the artifact resource that belongs to the ghost
  q_name_artistic: Int,
  q_head_ico_id: Int, // head icon resource
  q_panel_show_id: Int, // look resource shown in panels
  q_scene_show_id: Int, // look resource used in the scene
  q_effect: Int, // effect resource
  q_introduce: Str,
  q_maxHp: Int,
  q_attack: Int,
  q_defense: Int,
  q_hit: Int,
  q_dodge: Int,
  q_crit: Int,
  q_antiCrit: Int,
  q_change: Int, // 1 = the ghost allows transformation; other values = it does not
}) {}

/** An attribute slot of a ghost. */
export class Q_ghost_addition extends table('q_ghost_addition', 'q_id', {
  q_id: Str, // key: rank and attribute slot, joined by "_"
  q_ghost: Int,
  q_level: Int,
  q_num: Int,
  q_maxHp: Int,
  q_attack: Int,
  q_defense: Int,
  q_hit: Int,
  q_dodge: Int,
  q_crit: Int,
  q_antiCrit: Int,
  q_gas: Int,
  q_cost: Int,
  q_success: Int, // activation success chance in percent (numerator over 100)
}) {}

/** What pouring into a ghost's slot takes. */
export class Q_ghost_inject extends table('q_ghost_inject', 'q_id', {
  q_id: Str, // key: rank and attribute slot, joined by "_"
  q_ghost: Int,
  q_level: Int,
  q_num: Int,
  q_maxHp: Int,
  q_attack: Int,
  q_defense: Int,
  q_hit: Int,
  q_dodge: Int,
  q_crit: Int,
  q_antiCrit: Int,
  q_hurt_add: Int,
  q_crit_add: Int,
  q_item_inject: To('q_item'),
  q_indect_num: Int,
  q_item_break: To('q_item'),
  q_break_num: Int,
  q_success: Int, // activation success chance in percent
}) {}

/** A dungeon of a ghost's story. */
export class Q_ghost_story extends table('q_ghost_story', 'q_id', {
  q_id: Int,
  q_zone_type: Int,
  q_zone_name: Str,
  q_pre_story: Int,
  q_base_id: Int,
  q_reincarnation: Int,
  q_level_id: Int,
  q_free_num: Int,
  q_challenge_num: Int,
  q_reset_cost: Int,
  q_ability: Int,
  q_map_boss: Str, // monsters standing on the dungeon's map: a JSON-style list with one inner list per monster, holding its monster id, x and y
  q_kill_boss: Str,
  q_introduce: Str,
  q_introduce_monster: Str,
  q_item_show: Str, // items shown as possible drops
  q_reward: Str,
  q_first_reward: Str,
}) {}

/** A rank of a ghost. */
export class Q_ghost_up extends table('q_ghost_up', 'q_modelID', {
  q_modelID: Str, // key: ghost model and rank, joined by "_"
  q_id: Int,
  q_level: Int,
  q_name: Str,
  q_ismax: Int, // 1 = this is the top rank, 0 = it is not
  q_up_figure_level: Int,
  q_up_item_id: To('q_item'),
  q_up_once_num: Int,
  q_up_once_cost: Int,
  q_up_item_num: Int,
  q_notice: Int, // 1 = a successful advance is announced to the whole server, 0 = it is not
  q_skill_id: Int,
  q_fight: Int,
  q_gem: Str,
}) {}

/** An attribute point of the golden body. */
export class Q_goldenbody extends table('q_goldenbody', 'q_id', {
  q_id: Str, // key: rank and point order, joined by "_"
  q_level: Int,
  q_order: Int,
  q_item: To('q_item'),
  q_num: Int,
  q_role_level: Int,
  q_maxHp: Int,
  q_attack: Int,
  q_defense: Int,
  q_hit: Int,
  q_dodge: Int,
  q_crit: Int,
  q_antiCrit: Int,
}) {}

/** A rank of the golden body. */
export class Q_goldenbody_up extends table('q_goldenbody_up', 'q_id', {
  q_id: Int,
  q_artistic_name: Int,
  q_item: To('q_item'),
  q_num: Int,
  q_clear: Int, // 1 = progress in the rank resets at a set time, 0 = it does not
  q_part_strengthen: Int,
  q_percent_strengthen: Int,
}) {}
