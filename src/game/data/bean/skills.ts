import { Int, RowKey, ServerOnly, Str } from '#engine/net/codec';
import { table } from '../table';

/** One level of a skill. */
export class Q_skill_model extends table('q_skill_model', 'q_skillID_q_grade', {
  q_skillID_q_grade: Str, // q_skillID and q_grade: 13_1
  q_skillID: RowKey('q_skill_public'), // up to 100 basic attacks; 10041 and 10042 the fury skills
  q_grade: Int, // from 1
  q_max_level: Int, // highest q_grade of the skill
  q_skillName: Str,
  q_show_needgrade: ServerOnly(Int), // character level that shows it
  q_fight_bonus: Int, // combat power that this level adds
  q_hurt_type: ServerOnly(Int), // 0 attacks, 1 heals
  q_skill_user: Int, // 1 character, 2 monster, 3 passive skill with a motion, 4 ghost
  q_trigger_type: Int, // 1 active, 2 passive, 3 active, but never chosen by itself
  q_passive_action: ServerOnly(Int), // passive skills act 1 on attacking, 4 after a hit, 5 before dying, 6 after a crit
  q_singing_time: ServerOnly(Int), // ms of chanting
  q_cd: Int, // ms; 0 starts no cooldown, the public one neither
  q_public_cd: Int, // ms for which the other skills of q_public_cd_level wait
  q_public_cd_level: Int, // group of skills that wait for each other
  q_delay_time: Int, // ms between the cast and its effect on the target
  q_range_limit: Int, // cells
  q_trajectory_speed: ServerOnly(Int), // pixels per second; 0 for no projectile
  q_target: ServerOnly(Int), // 1 self, 2 friend, 3 enemy, 4 current target, 5 point of the scene, 6 master
  q_target_max: ServerOnly(Int), // targets hit at most
  q_hurt_correct_factor: ServerOnly(Int), // damage in ten-thousandths
  q_ignore_defence: ServerOnly(Int), // damage added
  q_hurt_secondary: ServerOnly(Int), // damage to further players hit, in ten-thousandths
  q_attribute: Str, // {attribute:value,...,}: for players who have learnt it; the last comma matters
  // {line:{attribute:ratio,...},...}: ten-thousandths; line 0 is the character, others growth lines
  q_attributeRatios: ServerOnly(Str),
  q_passive_prob: ServerOnly(Int), // chance in ten-thousandths
  q_passive_buff: ServerOnly(Str), // buff;buff;...
  q_area_shape: ServerOnly(Int), // 1 target, 2 rectangle in front, 3 sector, 4 circle, 5 column around the caster
  q_area_target: ServerOnly(Int), // centre: 1 caster, 2 target
  q_area_length: ServerOnly(Int), // pixels
  q_area_width: ServerOnly(Int), // pixels
  q_sector_start: ServerOnly(Int), // angle
  q_secto_end: ServerOnly(Int), // angle
  q_sector_radius: ServerOnly(Int), // pixels
  q_circular_radius: ServerOnly(Int), // pixels
  q_trigger_figth_hurt: ServerOnly(Int), // 1 if it causes damage as an attack does
  q_skill_ground_type: ServerOnly(Int), // 0 burst, 1 moving ground magic, 2 fixed ground magic, 3 whole screen
  q_guide: ServerOnly(Int), // 1 if it is channelled
  q_skill_ground_qverlay: ServerOnly(Int), // 0 if equal ground magics add up, 1 if not
  q_skill_act_num: ServerOnly(Int), // times that a ground magic acts; 0 without limit
  q_skill_ground_period: ServerOnly(Int), // ms between them
  q_skill_time: ServerOnly(Int), // ms that a ground magic or channelling lasts
  q_panel_type: ServerOnly(Int), // 0 basic, 1 passive
  q_restriction: ServerOnly(Int), // the skills that counter it
  q_is_ignore: ServerOnly(Int), // digits: ones 1 forbids stealing life, tens 1 forbids dodging
  q_level_up: Int, // character level that the next level needs
  q_upgrade_proficiency: Int, // casts that the next level needs
  q_upgrade_item: RowKey('q_item'), // spent on reaching this level
  q_upgrade_item_num: Int,
  q_introduce: Str, // [value,value,...]: fill q_desc of the skill
}) {}

/** What is the same at every level of a skill; skills are listed in the order of the rows. */
export class Q_skill_public extends table('q_skill_public', 'q_skillID', {
  // known by id, as the main screen's buttons have them: of job 1 the basic attack 11, then 10021, 14, 15, 12, 13 and
  // 10041; of job 2 21, then 10022, 24, 25, 22, 23 and 10042
  q_skillID: Int,
  q_job: Int, // 0 everybody, else the job
  q_skill_script: ServerOnly(Int), // number of the server's script; 1000014 forces a critical hit
  q_small_ico: Int, // other/zhujiemian/btn/skill/<number>.png; 0 for the default icon
  q_desc: Str, // with markup; {1}, {2}, ... or each {@} are filled from q_introduce of the level
  q_tips: Str, // kind of skill, in words
  q_output: ServerOnly(Str), // where it comes from
  q_attack_id: Int, // attack motion; 0 for none
  q_use_effect: Str, // style,style,...: cast effect by job, from 0; the last one serves the others
  q_turn_effect: ServerOnly(Int), // 1 mirrors the effect
  q_use_effecttype: ServerOnly(Int), // 1 on one point, 2 scattered, 3 along a line
  q_use_effkey: ServerOnly(Int), // variant of the effect
  q_use_efftar: ServerOnly(Int), // 0 at the caster, 1 at the target; of a line effect the number of lines
  q_use_effectnums: ServerOnly(Int), // effects played; at most 12, of a line 5
  q_use_effradius: ServerOnly(Int), // pixels of scattering, or between those of a line
  q_hands_effid: ServerOnly(Int), // effect on the caster
  q_hands_effkey: ServerOnly(Int), // its variant
  q_trajectory_effect: ServerOnly(Str), // effect of the projectile
  q_hit_effect: Str, // effect on what a monster or pet hits: number in res/animation/effect/hit; 0 for none
  q_series_effect: ServerOnly(Str), // effect that lasts
  // res/sound/skill/<name>.mp3: one of those between commas; none for that of its number's last digit
  q_use_sound: ServerOnly(Str),
  q_hit_sound: ServerOnly(Str),
  q_swf: ServerOnly(Str), // animation on the panel
  q_shortcut: ServerOnly(Int), // 1 if it may be placed on the quick bar, 2 if not
  q_index: Int, // listed among: 0 none, 1 active, 2 passive, 3 mind methods, 4 disguise skills
  q_default_enable: ServerOnly(Int), // 1 if it may be the default skill
  q_die_fly_speed: ServerOnly(Int), // of a monster that it kills
  q_die_fly_time: ServerOnly(Int), // ms
  q_activate_level: ServerOnly(Int), // character level that learning it needs
  q_activate_item: ServerOnly(RowKey('q_item')), // that learning it needs
  q_mark: Str, // a character or two on its icon
}) {}

/** The books that a skill can devour. */
export class Q_skill_addition extends table('q_skill_addition', 'q_id', {
  q_id: RowKey('q_skill_public'),
  q_skill_book: Str, // items
}) {}
