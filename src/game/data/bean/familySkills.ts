import { Int, Str, To } from '#engine/net/codec';
import { table } from '../table';

/** One level of a skill. */
const skill = {
  q_id: Str, // key: the skill id and the skill level joined by "_" ("<skill id>_<skill level>")
  q_skillId: Int,
  q_level: Int,
  q_item: To('q_item'),
  q_addexp: Int,
  q_exp: Int,
};

/** One level of a family. */
const level = {
  q_level: Int,
  q_character_level_need: Int,
  q_exp: Int,
};

/** One quality rank of a model. */
const quality = {
  q_id: Str, // key: the model number and the quality rank joined by "_" ("<model number>_<quality rank>")
  q_modelID: Int,
  q_quality_level: Int,
  q_name: Str,
  q_name_color: Str, // colour of the quality name; the cell may hold HTML colour markup
  q_runestone_one: To('q_item'), // item model id of the spirit stone of position 1
  q_runestone_two: Int, // spirit stone of position 2
  q_runestone_three: Int, // spirit stone of position 3
  q_runestone_four: Int, // spirit stone of position 4
  q_runestone_five: Int, // spirit stone of position 5
  q_runestone_six: Int, // spirit stone of position 6
  q_maxHp: Int,
  q_attack: Int,
  q_defense: Int,
  q_magAttack: Int,
  q_magDefence: Int,
  q_attackSpeed: Int,
  q_moveSpeed: Int,
  q_dodge: Int,
  q_hit: Int,
  q_crit: Int,
  q_negDefence: Int,
  q_negMagDefence: Int,
  q_suck: Int,
  q_holyDamage: Int,
  q_healingBonus: Int,
  q_mpLower: Int,
  q_auto_recover_hp: Int, // HP regained automatically every 5 seconds
  q_auto_recovery_mp_fight: Int, // spirit power regained every 5 seconds in fight
  q_skill_up: Int,
  q_resist_silence: Int,
};

/** What a devoured attribute grants. */
const devoured = {
  q_modelID: Str, // key: the attribute number that the row describes, one of the numbers in the q_remove cells of the family's advance table
  q_maxHp: Int,
  q_attack: Int,
  q_defense: Int,
  q_hit: Int,
  q_dodge: Int,
  q_crit: Int,
  q_antiCrit: Int,
  q_skill_name: Str,
};

export class Q_beauty_skills extends table('q_beauty_skills', 'q_id', skill) {}
export class Q_belt_skills extends table('q_belt_skills', 'q_id', skill) {}
export class Q_cloak_skills extends table('q_cloak_skills', 'q_id', skill) {}
export class Q_cloud_skills extends table('q_cloud_skills', 'q_id', skill) {}
export class Q_guangwu_skills extends table('q_guangwu_skills', 'q_id', skill) {}
export class Q_horse_skills extends table('q_horse_skills', 'q_id', skill) {}
export class Q_kylin_skills extends table('q_kylin_skills', 'q_id', skill) {}
export class Q_step_skills extends table('q_step_skills', 'q_id', skill) {}
export class Q_weaponride_skills extends table('q_weaponride_skills', 'q_id', skill) {}
export class Q_wing_skills extends table('q_wing_skills', 'q_id', skill) {}
export class Q_ustone_skills extends table('q_ustone_skills', 'q_id', skill) {}
export class Q_pendant_skill extends table('q_pendant_skill', 'q_id', skill) {}
export class Q_cloak_level extends table('q_cloak_level', 'q_level', level) {}
export class Q_horse_level extends table('q_horse_level', 'q_level', level) {}
export class Q_magical_level extends table('q_magical_level', 'q_level', level) {}
export class Q_morph_level extends table('q_morph_level', 'q_level', level) {}
export class Q_cloak_update extends table('q_cloak_update', 'q_id', quality) {}
export class Q_magical_update extends table('q_magical_update', 'q_id', quality) {}
export class Q_morph_update extends table('q_morph_update', 'q_id', quality) {}
export class Q_horse_update extends table('q_horse_update', 'q_id', {
  q_id: Str, // key: the model number and the quality rank joined by "_" ("<model number>_<quality rank>")
  q_modelID: Int,
  q_quality_level: Int,
  q_name: Str,
  q_name_color: Str, // colour of the quality name; the cell may hold HTML colour markup
  q_skillId: Int,
  q_runestone_one: To('q_item'), // item model id of the spirit stone of position 1
  q_runestone_two: Int, // spirit stone of position 2
  q_runestone_three: Int, // spirit stone of position 3
  q_runestone_four: Int, // spirit stone of position 4
  q_runestone_five: Int, // spirit stone of position 5
  q_runestone_six: Int, // spirit stone of position 6
  q_maxHp: Int,
  q_attack: Int,
  q_defense: Int,
  q_magAttack: Int,
  q_magDefence: Int,
  q_attackSpeed: Int,
  q_moveSpeed: Int,
  q_dodge: Int,
  q_hit: Int,
  q_crit: Int,
  q_negDefence: Int,
  q_negMagDefence: Int,
  q_suck: Int,
  q_holyDamage: Int,
  q_healingBonus: Int,
  q_mpLower: Int,
  q_auto_recover_hp: Int, // HP regained automatically every 5 seconds
  q_auto_recovery_mp_fight: Int, // spirit power regained every 5 seconds in fight
  q_skill_up: Int,
  q_resist_silence: Int,
}) {}
export class Q_flyhorse_remove extends table('q_flyhorse_remove', 'q_modelID', devoured) {}
export class Q_kylin_remove extends table('q_kylin_remove', 'q_modelID', devoured) {}
export class Q_magic_remove extends table('q_magic_remove', 'q_modelID', devoured) {}
export class Q_shadow_remove extends table('q_shadow_remove', 'q_modelID', devoured) {}
