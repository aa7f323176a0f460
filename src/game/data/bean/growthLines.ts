import { Int, Str, To } from '#engine/net/codec';
import { table } from '../table';

/** One rank of a growth line. */
export class Q_resline extends table('q_resline', 'q_id', {
  q_id: Str,
  q_name: Str,
  q_name_color: Str,
  q_name_artistic: Int, // number of the art-font picture of the name on screens
  q_head_ico_id: Int, // number of the head icon resource
  q_panel_show_id: Int, // number of the model resource shown in panels
  q_scene_show_id: Int, // number of the model resource used in the scene
  q_effect: Int, // number of the line's effect
  q_introduce: Str,
  q_skill: Int, // skill id whose skill slot becomes active at this rank; 0 or less for none
}) {}

/** What advancing from a star of a rank takes. */
export class Q_resline_up extends table('q_resline_up', 'q_modelID', {
  q_modelID: Str,
  q_name: Str,
  q_ismax: Int, // 1 when this is the line's top (no further advance), 0 otherwise
  q_up_figure_level: Int,
  q_level_max: Int,
  q_skill_num: Int,
  q_reset_type: Int, // whether the blessing value is reset at a set time: 0 never, 1 a set number of hours after the last advance, 2 on the next day
  q_reset_time: Int, // hours until the blessing value is reset (such as 36 hours, or 0 o'clock of the next day)
  q_up_item_id: To('q_item'),
  q_up_item_num: Int,
  q_up_num_min: Int,
  q_up_num_max: Int,
  q_up_probability: Int,
  q_blessnum_min: Int,
  q_blessnum_max: Int,
  q_blessnum_limit: Int,
  q_replace_item: Str, // items that may stand in for the material: a JSON list of item ids, [item id, item id]
  q_intensify_item: Str,
  q_shop_data: Str,
  q_notice: Int, // 1 when reaching this star is announced to the whole server, 0 otherwise
  q_up_fail_addexp: Int,
  q_reward: Str, // items given for rising from this rank to the next: a JSON list of objects {"mod": item id, "num": count, "bind": 1 bound or 0}
  q_return_item: To('q_item'),
  q_remove: Str, // devour points of this star: a JSON list of numbers such as [1,2,3,4,5], the second parts of Q_resline_remove keys
}) {}

/** What a growth line grants at a star. */
export class Q_resline_addition extends table('q_resline_addition', 'q_modelID', {
  q_modelID: Str, // key: line type, rank and star, "_" between (the mount's line type is 1)
  q_id: Int,
  q_star: Int,
  q_name: Str,
  q_attribute_temp: Str, // attribute text of the temporary attributes that each advance attempt at this star grants while a blessing value is held
  q_attribute: Str, // attribute text of what the line grants at this rank and star
}) {}

/** One level of a line's skill. */
export class Q_resline_skills extends table('q_resline_skills', 'q_id', {
  q_id: Str,
  q_skillId: Int,
  q_level: Int,
  q_item: To('q_item'),
  q_item_num: Int,
}) {}

/** How a companion fights. */
export class Q_retinue_skill extends table('q_retinue_skill', 'q_id', {
  q_id: Int, // key: companion kind times 10000 plus level
  q_skill_id: Str, // the companion's skills, released at skill level 1: a JSON list [skill id, skill id]
  q_attack: Int,
  q_crit_rate: Int,
}) {}

/** What a devoured point grants. */
export class Q_resline_remove extends table('q_resline_remove', 'q_modelID', {
  q_modelID: Str,
  q_maxHp: Int,
  q_attack: Int,
  q_defense: Int,
  q_hit: Int,
  q_dodge: Int,
  q_crit: Int,
  q_antiCrit: Int,
  q_skill_name: Str,
}) {}

/** One level of tempering. */
export class Q_resline_cuilian extends table('q_resline_cuilian', 'q_id', {
  q_id: Int,
  q_exp: Int,
  q_attribute: Str, // attribute text granted at this level
}) {}

/** What a line grants after rebirths. */
export class Q_reincarnation_res_addition extends table('q_reincarnation_res_addition', 'q_id', {
  q_id: Str, // key: rebirth count, line type, rank and star, "_" between (the same four numbers as fields 2 to 5)
  q_change_time: Int,
  q_type: Int,
  q_level: Int,
  q_star: Int,
  q_maxHp: Int,
  q_attack: Int,
  q_defense: Int,
  q_hit: Int,
  q_dodge: Int,
  q_crit: Int,
  q_antiCrit: Int,
  q_speed: Int,
}) {}

/** A slot into which attributes are poured. */
export class Q_resline_inject extends table('q_resline_inject', 'q_id', {
  q_id: Str,
  q_type: Int,
  q_level: Int,
  q_num: Int, // attribute slot; 5 to
  q_maxHp: Int,
  q_attack: Int,
  q_defense: Int,
  q_hit: Int,
  q_dodge: Int,
  q_crit: Int,
  q_antiCrit: Int,
  q_hurt_add: Int,
  q_crit_add: Int,
  q_item_inject: Int,
  q_indect_num: Int,
  q_item_break: Int,
  q_break_num: Int,
  q_success: Int, // activation success rate in percent
}) {}

/** What a level of a line grants. */
export class Q_resline_level extends table('q_resline_level', 'q_modelID', {
  q_modelID: Str,
  q_attribute: Str, // attribute text of that level
}) {}
