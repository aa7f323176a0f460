import { Int, Str, To } from '#engine/net/codec';
import { table } from '../table';

/** One level of a skill. */
export class Q_skill_model extends table('q_skill_model', 'q_skillID_q_grade', {
  q_skillID_q_grade: Str, // the key: skill id and level joined by an underscore
  q_skillID: Int, // skill id; ids up to 100 are the character's basic attacks; 10041 and 10042 are the two fury skills
  q_grade: Int,
  q_max_level: Int,
  q_skillName: Str,
  q_show_needgrade: Int,
  q_fight_bonus: Int, // fight-power bonus of this level: added unchanged to the fight power of every learnt skill, and shown by the passive skill screen when greater than 0
  q_hurt_type: Int, // 0 attack skill, 1 healing skill
  q_skill_user: Int, // who uses the skill: 1 the character, 2 a monster, 3 a passive skill that plays a cast motion, 4 a ghost companion
  q_trigger_type: Int, // 1 active, 2 passive; passive skills raise no new-skill cue and are never chosen by auto-fight
  q_passive_action: Int, // when a passive skill triggers (1 on attacking, 4 after a hit, 5 before dying, 6 after a critical hit)
  q_singing_time: Int, // chant time in ms, 0 none
  q_cd: Int, // cooldown in ms; 0 means the skill starts no cooldown at all (neither its own nor the public one)
  q_public_cd: Int, // public cooldown in ms that using this skill puts on every other learnt skill of the same q_public_cd_level
  q_public_cd_level: Int,
  q_delay_time: Int, // delay in ms between the cast and the start of the cast effect on the target point
  q_range_limit: Int, // cast distance in map cells, which auto-fight reads from the row of the learnt level
  q_trajectory_speed: Int, // projectile speed in pixels per second, 0 none
  q_target: Int, // target kind (1 self, 2 friend, 3 enemy, 4 current target, 5 a point of the scene, 6 the master)
  q_target_max: Int,
  q_hurt_correct_factor: Int,
  q_ignore_defence: Int,
  q_hurt_secondary: Int,
  q_attribute: Str,
  q_attributeRatios: Str,
  q_passive_prob: Int,
  q_passive_buff: Str, // buff ids added on trigger, separated by ";"
  q_area_shape: Int, // area shape (1 single target, 2 rectangle from the caster, 3 sector, 4 circle, 5 column around the caster)
  q_area_target: Int, // area centre (1 the caster, 2 the target)
  q_area_length: Int, // rectangle length in pixels
  q_area_width: Int,
  q_sector_start: Int,
  q_secto_end: Int,
  q_sector_radius: Int, // sector radius in pixels
  q_circular_radius: Int, // circle radius in pixels
  q_trigger_figth_hurt: Int, // 1 when the skill triggers one run of the damage formula
  q_skill_ground_type: Int, // 0 burst, 1 walking ground magic, 2 fixed ground effect, 3 full-screen skill
  q_guide: Int, // 1 when the skill is channelled
  q_skill_ground_qverlay: Int, // 0 when equal ground magics stack, 1 when not
  q_skill_act_num: Int, // how often a ground magic acts, 0 without limit
  q_skill_ground_period: Int, // period of a ground magic in ms
  q_skill_time: Int, // duration of a ground magic or channel in ms
  q_panel_type: Int, // skill panel class (0 basic, 1 passive)
  q_restriction: Int,
  q_is_ignore: Int, // decimal flags: units digit 1 forbids life steal, tens digit 1 forbids dodging
  q_level_up: Int,
  q_upgrade_proficiency: Int,
  q_upgrade_item: To('q_item'),
  q_upgrade_item_num: Int,
  q_introduce: Str, // the values that fill the placeholders of the skill's description template at this level: the values separated by "," inside square brackets
}) {}

/** What is the same at every level of a skill. */
export class Q_skill_public extends table('q_skill_public', 'q_skillID', {
  q_skillID: Int,
  q_job: Int, // which characters have the skill: 0 every character, otherwise the character's job value (1 or 2)
  q_skill_script: Int, // server script number (1000014 forces a critical hit)
  q_small_ico: Int,
  q_desc: Str, // description template in the label markup (colour, line break, bold), with placeholders "{1}", "{2}", ..
  q_tips: Str, // skill kind text shown under the name on the skill screens
  q_output: Str, // text on where the skill comes from
  q_attack_id: Int,
  q_use_effect: Str, // cast-effect styles, a comma list indexed by the caster's job value counting from 0
  q_turn_effect: Int, // 1 when the effect is mirrored
  q_use_effecttype: Int, // effect placement kind (1 on one point, 2 random in a range, 3 along a line)
  q_use_effkey: Int, // which effect resource variant to call
  q_use_efftar: Int, // effect at the caster (0) or the target point (1), or the line count for line effects
  q_use_effectnums: Int, // how many effects play in the range or along the line (at most 12, 5 for lines)
  q_use_effradius: Int, // random range radius or line spacing in pixels
  q_hands_effid: Int,
  q_hands_effkey: Int, // resource variant of that effect
  q_trajectory_effect: Str,
  q_hit_effect: Str, // hit effect number (decimal text) shown on the target when a monster or a pet hits with the skill
  q_series_effect: Str,
  q_use_sound: Str,
  q_hit_sound: Str,
  q_swf: Str,
  q_shortcut: Int, // 1 when the skill may be put on the shortcut bar, 2 when not
  q_index: Int, // where the skill is listed: 0 nowhere, 1 active skills, 2 passive skills, 3 mind-method skills
  q_default_enable: Int, // 1 when the skill may be the default skill
  q_die_fly_speed: Int,
  q_die_fly_time: Int, // time in ms a killed monster flies
  q_activate_level: Int,
  q_activate_item: Int,
  q_mark: Str, // short mark drawn on the skill's cell in the skill orange colour
}) {}

/** The skill books that a skill can devour. */
export class Q_skill_addition extends table('q_skill_addition', 'q_id', {
  q_id: Int,
  q_skill_book: Str,
}) {}
