import { Int, Str, To } from '#engine/net/codec';
import { table } from '../table';

/** One artifact. */
export class Q_artifact extends table('q_artifact', 'q_id', {
  q_id: Int,
  q_name: Str,
  q_type: Int, // group: 1 the void formation, 2 the lost formation
  q_order: Int,
  q_icon: Int,
  q_ghost: Int,
  q_skill: Int,
  q_maxHp: Int,
  q_attack: Int,
  q_defense: Int,
  q_hit: Int,
  q_dodge: Int,
  q_crit: Int,
  q_antiCrit: Int,
  q_ui_show: Int, // model resource shown on the artifact panel
  q_ui_effect: Int,
  q_motion: Int,
  q_sence_show: Int, // artifact resource used in the scene
  q_name_artistic: Int,
  q_activate_SignIn: Int,
  q_activate_task: Int,
  q_introduce: Str,
}) {}

/** One level of a ghost that is worshipped. */
export class Q_baishen extends table('q_baishen', 'q_id', {
  q_id: Str, // key: ghost id and infusion level, joined by "_"
  q_name: Str,
  q_levelup: Int,
  q_up_rate: Int,
  q_add_rate: Int, // chance added per 100 points of experience, in ten-thousandths
  q_save_rate: Int,
  q_max_hp: Int,
  q_attack: Int,
  q_defence: Int,
  q_hit: Int,
  q_dodge: Int,
  q_crit: Int,
  q_antiCrit: Int,
}) {}

/** What favour unlocks. */
export class Q_baishen_achievement extends table('q_baishen_achievement', 'q_id', {
  q_id: Int,
  q_name: Str,
  q_unlock_condition: Int,
  q_reward_buff: Int,
  q_reward_skill: Str,
  q_resource: Int, // art resource
  q_description: Str,
}) {}

/** The favour that an item adds. */
export class Q_baishen_item extends table('q_baishen_item', 'q_id', {
  q_id: Int,
  q_value: Int,
}) {}

/** A kind of task that feeds the blood bead. */
export class Q_blood_bead extends table('q_blood_bead', 'q_id', {
  q_id: Int,
  q_introduce: Str,
  q_time: Int,
  q_level: Int,
  q_quest: Int,
  q_exp: Int,
  q_name_artistic: Int, // art resource of the title
  q_tips: Str, // tip text
}) {}

/** One level of the blood bead. */
export class Q_blood_bead_addition extends table('q_blood_bead_addition', 'q_id', {
  q_id: Int,
  q_name: Str,
  q_show: Int, // model resource shown on the panel
  q_exp: Int,
  q_maxHp: Int,
  q_attack: Int,
  q_defense: Int,
  q_hit: Int,
  q_dodge: Int,
  q_crit: Int,
  q_antiCrit: Int,
  q_reward: Str,
  q_add: Str, // bonuses to growth lines: a JSON-style list of [resource-line type, bonus in ten-thousandths] pairs
  q_add_show: Str, // text for display
}) {}

/** What the blood bead adds to a growth line. */
export class Q_blood_bead_att extends table('q_blood_bead_att', 'q_id', {
  q_id: Str, // key: line type code and line rank, joined by "_"
  q_type: Int,
  q_maxHp: Int,
  q_attack: Int,
  q_defense: Int,
  q_hit: Int,
  q_dodge: Int,
  q_crit: Int,
  q_antiCrit: Int,
}) {}

/** A level of a medal. */
export class Q_medal extends table('q_medal', 'q_id', {
  q_id: Str, // the row's index text (key)
  q_medal: Int,
  q_level: Int,
  q_ismax: Int, // 1 = the highest level of its stage
  q_art: Str, // resource number of the war soul
  q_soul: Int,
  q_replace_silver: Int,
  q_replace_energy: Int,
  q_max_hp: Int,
  q_attack: Int,
  q_defence: Int,
  q_hit: Int,
  q_dodge: Int,
  q_crit: Int,
  q_antiCrit: Int,
}) {}

/** What a psychic form grants at a star. */
export class Q_psychic_addition extends table('q_psychic_addition', 'q_id', {
  q_id: Str, // system type, psychic id and star, joined by "_"
  q_type: Int, // 1 mount, 2 rider, 3 beauty companion, 4 light wing
  q_model: Int,
  q_level: Int,
  q_max_hp: Int,
  q_attack: Int,
  q_defence: Int,
  q_hit: Int,
  q_dodge: Int,
  q_crit: Int,
  q_antiCrit: Int,
}) {}

/** What raising a psychic form takes. */
export class Q_psychic_up extends table('q_psychic_up', 'q_id', {
  q_id: Str, // system type, psychic id and star, joined by "_"
  q_type: Int, // 1 mount, 2 rider, 3 beauty companion, 4 light wing
  q_model: Int,
  q_level: Int,
  q_ismax: Int, // 1 = top rank, 0 = not
  q_up_figure_level: Int,
  q_up_item_id: To('q_item'),
  q_up_once_num: Int,
  q_up_once_cost: Int,
  q_up_item_num: Int,
  q_notice: Int, // 1 = a successful advance is announced to the whole server, 0 = it is not
  q_skill_id: Int,
  q_name: Str,
  q_order: Int, // order in which the forms open
  q_artifact: Int, // psychic resource
  q_name_artistic: Int,
  q_panel_show_id: Int, // look resource shown in panels
  q_scene_show_id: Int, // look resource used in the scene
  q_introduce: Str,
}) {}

/** What a rebirth costs. */
export class Q_reincarnation extends table('q_reincarnation', 'q_id', {
  q_id: Str,
  q_item: To('q_item'),
  q_num: Int,
}) {}

/** What a line grants after rebirths, by rank. */
export class Q_reincarnation_addition extends table('q_reincarnation_addition', 'q_id', {
  q_id: Str, // rebirth count, line number and rank or devour number, joined by "_"
  q_change_time: Int,
  q_type: Int, // resource-line number
  q_level: Int,
  q_name: Str,
  q_maxHp: Int,
  q_attack: Int,
  q_defense: Int,
  q_hit: Int,
  q_dodge: Int,
  q_crit: Int,
  q_antiCrit: Int,
  q_attackreduce: Int,
}) {}

/** What a devoured point grants after rebirths. */
export class Q_reincarnation_remove extends table('q_reincarnation_remove', 'q_id', {
  q_id: Str, // rebirth count, line number and rank or devour number, joined by "_"
  q_change_time: Int,
  q_type: Int, // resource-line number
  q_modelID: Int,
  q_maxHp: Int,
  q_attack: Int,
  q_defense: Int,
  q_hit: Int,
  q_dodge: Int,
  q_crit: Int,
  q_antiCrit: Int,
  q_skill_name: Str,
}) {}

/** What advancing a line takes after rebirths. */
export class Q_reincarnation_up extends table('q_reincarnation_up', 'q_id', {
  q_id: Str, // rebirth count, line number and rank or devour number, joined by "_"
  q_change_time: Int,
  q_type: Int, // resource-line number
  q_level: Int,
  q_ismax: Int, // 1 = top rank, 0 = not
  q_up_item_id: To('q_item'),
  q_up_item_num: Int,
  q_blessnum_limit: Int,
  q_shop_data: Str, // shop entries of the items bought automatically when an advance is paid with ingots: a two-element list
  q_replace_item: Str, // substitute advance items: a JSON-style list of item ids
}) {}
