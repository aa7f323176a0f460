import { Int, RowKey, Str } from '#engine/net/codec';
import { table } from '../table';

/** One artifact. */
export class Q_artifact extends table('q_artifact', 'q_id', {
  q_id: Int,
  q_name: Str,
  q_type: Int, // 1 void formation, 2 lost formation
  q_order: Int, // place in the list
  q_icon: Int, // number of its icon
  q_ghost: RowKey('q_ghost'),
  q_skill: RowKey('q_skill_public'),
  q_maxHp: Int,
  q_attack: Int,
  q_defense: Int,
  q_hit: Int,
  q_dodge: Int,
  q_crit: Int,
  q_antiCrit: Int,
  q_ui_show: Int, // number of its figure in screens
  q_ui_effect: Int, // number of the effect when it becomes an outfit
  q_motion: Int, // number of the character's action
  q_sence_show: Int, // number of its figure in the scene
  q_name_artistic: Int, // number of the lettering of its name
  q_activate_SignIn: Int, // sign-ins that activate it
  q_activate_task: Int, // quest that activates it: digits of chapter (2), part (2) and quest (4)
  q_introduce: Str,
}) {}

/** One level of worshipping a ghost. */
export class Q_baishen extends table('q_baishen', 'q_id', {
  q_id: Str, // ghost_level
  q_name: Str, // of the ghost
  q_levelup: Int, // favour to the next level
  q_up_rate: Int, // chance of rising at once, in ten-thousandths
  q_add_rate: Int, // added for each 100 of experience, in ten-thousandths
  q_save_rate: Int, // lowest chance, in ten-thousandths, once the chance is above it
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
  q_unlock_condition: Int, // favour in all
  q_reward_buff: RowKey('q_buff'),
  q_reward_skill: Str, // skill
  q_resource: Int, // number of its picture
  q_description: Str,
}) {}

/** What an item adds to the favour. */
export class Q_baishen_item extends table('q_baishen_item', 'q_id', {
  q_id: RowKey('q_item'),
  q_value: Int, // favour
}) {}

/** What feeds the blood bead. */
export class Q_blood_bead extends table('q_blood_bead', 'q_id', {
  q_id: RowKey('q_vitality'),
  q_introduce: Str,
  q_time: Int, // times
  q_level: Int, // character level that shows it
  q_quest: RowKey('q_mission_base'), // that shows it
  q_exp: Int, // experience each time
  q_name_artistic: Int, // number of the title's picture
  q_tips: Str,
}) {}

/** One level of the blood bead. */
export class Q_blood_bead_addition extends table('q_blood_bead_addition', 'q_id', {
  q_id: Int,
  q_name: Str,
  q_show: Int, // number of its figure
  q_exp: Int, // experience to the next level
  q_maxHp: Int,
  q_attack: Int,
  q_defense: Int,
  q_hit: Int,
  q_dodge: Int,
  q_crit: Int,
  q_antiCrit: Int,
  q_reward: Str,
  q_add: Str, // [[line,ratio], ...]: ten-thousandths added to growth lines
  q_add_show: Str, // the same in words
}) {}

/** What the blood bead adds to a growth family's rank. */
export class Q_blood_bead_att extends table('q_blood_bead_att', 'q_id', {
  q_id: Str, // family_rank
  // family: 2 mount, 3 ghost, 5 cloak, 6 rider, 8 beauty companion, 17 light wing, 19 auspicious cloud, 20 belt,
  // 21 to 24 stones, 25 angel pendant, 26 devil pendant, 29 war seal, 30 demon possession, 32 light weapon,
  // 33 footprint, 34 flying mount, 36 palm, 37 shadow, 58 giant, 60 sword qi
  q_type: Int,
  q_maxHp: Int,
  q_attack: Int,
  q_defense: Int,
  q_hit: Int,
  q_dodge: Int,
  q_crit: Int,
  q_antiCrit: Int,
}) {}

/** One level of a medal. */
export class Q_medal extends table('q_medal', 'q_id', {
  q_id: Str, // unique
  q_medal: Int, // number of the medal
  q_level: Int,
  q_ismax: Int, // 1 at the top of its stage
  q_art: Str, // number of the war soul's picture
  q_soul: Int, // war soul to the next level
  q_replace_silver: Int, // silver in place of one war soul
  q_replace_energy: Int, // true qi in place of one war soul
  q_max_hp: Int,
  q_attack: Int,
  q_defence: Int,
  q_hit: Int,
  q_dodge: Int,
  q_crit: Int,
  q_antiCrit: Int,
}) {}

/** What a psychic form gives at a star. */
export class Q_psychic_addition extends table('q_psychic_addition', 'q_id', {
  q_id: Str, // q_type, q_model and q_level
  q_type: Int, // 1 mount, 2 rider, 3 beauty companion, 4 light wing
  q_model: Int, // number of the form
  q_level: Int, // star
  q_max_hp: Int,
  q_attack: Int,
  q_defence: Int,
  q_hit: Int,
  q_dodge: Int,
  q_crit: Int,
  q_antiCrit: Int,
}) {}

/** One star of a psychic form: what it takes. */
export class Q_psychic_up extends table('q_psychic_up', 'q_id', {
  q_id: Str, // q_type, q_model and q_level
  q_type: Int, // 1 mount, 2 rider, 3 beauty companion, 4 light wing
  q_model: Int, // number of the form
  q_level: Int, // star
  q_ismax: Int, // 1 at the top
  q_up_figure_level: Int, // rank of the mount, rider, companion or wing that it needs
  q_up_item_id: RowKey('q_item'),
  q_up_once_num: Int, // items for a try
  q_up_once_cost: Int, // silver for a try
  q_up_item_num: Int, // items in all
  q_notice: Int, // 1 if it is announced
  q_skill_id: RowKey('q_skill_public'),
  q_name: Str,
  q_order: Int, // in which the forms open
  q_artifact: Int, // number of its picture
  q_name_artistic: Int, // number of the lettering of its name
  q_panel_show_id: Int, // number of its figure in screens
  q_scene_show_id: Int, // number of its figure in the scene
  q_introduce: Str,
}) {}

/** What a rebirth costs. */
export class Q_reincarnation extends table('q_reincarnation', 'q_id', {
  q_id: Str, // which rebirth
  q_item: RowKey('q_item'),
  q_num: Int, // how many of them
}) {}

/** What a growth line's rank gives after rebirths. */
export class Q_reincarnation_addition extends table('q_reincarnation_addition', 'q_id', {
  q_id: Str, // q_change_time, q_type and q_level
  q_change_time: Int, // rebirths
  q_type: Int, // growth line
  q_level: Int, // rank
  q_name: Str,
  q_maxHp: Int,
  q_attack: Int,
  q_defense: Int,
  q_hit: Int,
  q_dodge: Int,
  q_crit: Int,
  q_antiCrit: Int,
  q_attackreduce: Int, // damage taken less, in ten-thousandths
}) {}

/** What a growth line gains after rebirths from something devoured. */
export class Q_reincarnation_remove extends table('q_reincarnation_remove', 'q_id', {
  q_id: Str, // q_change_time, q_type and q_modelID
  q_change_time: Int, // rebirths
  q_type: Int, // growth line
  q_modelID: Int, // what is devoured
  q_maxHp: Int,
  q_attack: Int,
  q_defense: Int,
  q_hit: Int,
  q_dodge: Int,
  q_crit: Int,
  q_antiCrit: Int,
  q_skill_name: Str,
}) {}

/** What advancing a growth line takes after rebirths. */
export class Q_reincarnation_up extends table('q_reincarnation_up', 'q_id', {
  q_id: Str, // q_change_time, q_type and q_level
  q_change_time: Int, // rebirths
  q_type: Int, // growth line
  q_level: Int, // rank
  q_ismax: Int, // 1 at the top
  q_up_item_id: RowKey('q_item'),
  q_up_item_num: Int, // items for a try
  q_blessnum_limit: Int, // full blessing
  q_shop_data: Str, // [offer for free gold,offer for gold]: where the material is bought by itself
  q_replace_item: Str, // [item, ...]: serve in place of q_up_item_id
}) {}
