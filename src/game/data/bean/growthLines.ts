import { Int, RowKey, ServerOnly, Str } from '#engine/net/codec';
import { table } from '../table';

/**
 * One rank of a growth line. Lines: 1 mount, 2 light weapon, 3 book boy, 4 book boy's mount, 5 talisman,
 * 6 martial arts, 7 scabbard, 8 footprints, 9 sword moves, 10 sword spirit.
 */
export class Q_resline extends table('q_resline', 'q_id', {
  q_id: Str, // line_rank: 1_3; ranks run from 1 without gaps
  q_name: Str,
  q_name_color: ServerOnly(Str), // may hold markup
  q_name_artistic: ServerOnly(Int), // number of the lettering of its name
  q_head_ico_id: ServerOnly(Int), // number of its head icon
  // number of its figure in screens, in a folder of res/animation/effect/ui/roleshow/part: of line 1 mounts,
  // 2 flashweapon-ui, 3 attendant, 4 attendanthorse, 5 dragon, 6 wuxue, 7 jianqiao, 9 jianfa, 10 jingling; of line 8 in
  // res/animation/parts/zuji
  q_panel_show_id: Int,
  // number of its figure in the scene, in a folder of res/animation/parts: of line 1 mounts, 2 flashweapon, where it is
  // 100 * job + this, 3 attendant, 4 attendanthorse, 5 dragon, 8 zuji, 10 jingling
  q_scene_show_id: Int,
  q_effect: ServerOnly(Int), // number of its effect
  q_introduce: ServerOnly(Str),
  q_skill: RowKey('q_skill_public'), // whose slot opens at this rank; at most six in a line
}) {}

/** One star of a rank: what advancing from it takes. */
export class Q_resline_up extends table('q_resline_up', 'q_modelID', {
  q_modelID: Str, // line_rank_star: 1_3_0; stars run from 0
  q_name: Str,
  q_ismax: Int, // 1 at the top of the line
  q_up_figure_level: Int, // character level that it needs
  q_level_max: ServerOnly(Int), // highest level
  q_skill_num: ServerOnly(Int), // skill slots open
  q_reset_type: ServerOnly(Int), // the blessing is lost: 0 never, 1 after q_reset_time, 2 the next day
  q_reset_time: Int, // hours; above 0 warns the player
  q_up_item_id: RowKey('q_item'), // spent on each try
  q_up_item_num: Int,
  q_up_num_min: ServerOnly(Int), // tries that a success takes at least
  q_up_num_max: ServerOnly(Int), // tries that a success takes at most
  q_up_probability: ServerOnly(Int), // ten-thousandths
  q_blessnum_min: ServerOnly(Int), // blessing that a failure adds at least
  q_blessnum_max: ServerOnly(Int), // blessing that a failure adds at most
  q_blessnum_limit: Int, // full blessing
  q_replace_item: Str, // [item, ...]: serve in place of q_up_item_id, the first at hand
  q_intensify_item: Str, // [[potential pill,most],[transformation pill,most]]: pills that may be used; 0 hides one
  q_shop_data: Str, // [offer for free gold,offer for gold]: where the material is bought by itself
  q_notice: ServerOnly(Int), // 1 if reaching it is announced
  q_up_fail_addexp: Int, // experience for a failure
  q_reward: Str, // [{"mod":item,"num":count,"bind":0 or 1}, ...]: for rising to the next rank
  q_return_item: ServerOnly(RowKey('q_item')), // given back when it rises to the next rank
  q_remove: ServerOnly(Str), // [point, ...]: what may be devoured, the second parts of q_resline_remove's keys
}) {}

/** What a growth line gives at a star. */
export class Q_resline_addition extends table('q_resline_addition', 'q_modelID', {
  q_modelID: Str, // line_rank_star; a star that is missing has what star 0 of the next rank gives
  q_id: ServerOnly(Int), // rank
  q_star: ServerOnly(Int),
  q_name: ServerOnly(Str),
  q_attribute_temp: Str, // {attribute:value,...}: for each try while there is a blessing
  q_attribute: Str, // {attribute:value,...}
}) {}

/** One level of a growth line's skill, from 1 to 9. */
export class Q_resline_skills extends table('q_resline_skills', 'q_id', {
  q_id: Str, // q_skillId and q_level
  q_skillId: ServerOnly(RowKey('q_skill_public')),
  q_level: ServerOnly(Int),
  q_item: RowKey('q_item'), // spent on the next level
  q_item_num: Int,
}) {}

/** How a companion fights. */
export class Q_retinue_skill extends table('q_retinue_skill', 'q_id', {
  q_id: Int, // 10000 * kind + level: kind 3 book boy and 10 sword spirit by their rank, 102 pet by its number
  q_skill_id: Str, // [skill, ...]: the first attacks, at level 1
  q_attack: ServerOnly(Int),
  q_crit_rate: ServerOnly(Int), // ten-thousandths
}) {}

/** What a growth line gains from something devoured. */
export class Q_resline_remove extends table('q_resline_remove', 'q_modelID', {
  q_modelID: Str, // line_point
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
  q_exp: Int, // experience to the next level
  q_attribute: Str, // {attribute:value,...}
}) {}

/** What a growth line gives at a star after rebirths. */
export class Q_reincarnation_res_addition extends table('q_reincarnation_res_addition', 'q_id', {
  q_id: Str, // q_change_time, q_type, q_level and q_star
  q_change_time: Int, // rebirths
  q_type: Int, // growth line
  q_level: Int, // rank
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

/** An attribute slot of a growth line's rank. */
export class Q_resline_inject extends table('q_resline_inject', 'q_id', {
  q_id: Str, // q_type, q_level and q_num
  q_type: Int, // growth line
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
  q_item_inject: RowKey('q_item'), // opens the slot
  q_indect_num: Int, // how many of them
  q_item_break: RowKey('q_item'), // breaks through
  q_break_num: Int, // how many of them
  q_success: Int, // percent
}) {}

/** What a level of a growth line's rank gives. */
export class Q_resline_level extends table('q_resline_level', 'q_modelID', {
  q_modelID: Str, // line_rank_level
  q_attribute: Str, // {attribute:value,...}
}) {}
