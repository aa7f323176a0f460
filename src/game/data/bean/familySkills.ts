import { Int, RowKey, Str } from '#engine/net/codec';
import { table } from '../table';

const skillColumns = {
  q_id: Str, // q_skillId and q_level
  q_skillId: RowKey('q_skill_public'),
  q_level: Int,
  q_item: RowKey('q_item'), // book or experience item
  q_addexp: Int, // experience that it gives when devoured
  q_exp: Int, // experience to the next level
};

const levelColumns = {
  q_level: Int,
  q_character_level_need: Int, // that the next level needs
  q_exp: Int, // experience to the next level
};

const nameColumns = {
  q_id: Str, // q_modelID and q_quality_level
  q_modelID: Int,
  q_quality_level: Int,
  q_name: Str,
  q_name_color: Str, // may hold markup
};

const attributeColumns = {
  q_runestone_one: RowKey('q_item'),
  q_runestone_two: RowKey('q_item'),
  q_runestone_three: RowKey('q_item'),
  q_runestone_four: RowKey('q_item'),
  q_runestone_five: RowKey('q_item'),
  q_runestone_six: RowKey('q_item'),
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
  q_negDefence: Int, // defence that is ignored
  q_negMagDefence: Int, // magic defence that is ignored
  q_suck: Int, // life stolen
  q_holyDamage: Int,
  q_healingBonus: Int, // ten-thousandths
  q_mpLower: Int, // energy that skills take less, in ten-thousandths
  q_auto_recover_hp: Int, // HP recovered every 5 seconds
  q_auto_recovery_mp_fight: Int, // energy recovered every 5 seconds of a fight
  q_skill_up: Int, // levels added to skills
  q_resist_silence: Int, // ten-thousandths
};

const qualityColumns = { ...nameColumns, ...attributeColumns };

const devouredColumns = {
  q_modelID: Str, // one of the numbers in q_remove of the family's ranks
  q_maxHp: Int,
  q_attack: Int,
  q_defense: Int,
  q_hit: Int,
  q_dodge: Int,
  q_crit: Int,
  q_antiCrit: Int,
  q_skill_name: Str,
};

/** One level of a beauty companion's skill. */
export class Q_beauty_skills extends table('q_beauty_skills', 'q_id', skillColumns) {}

/** One level of a belt's skill. */
export class Q_belt_skills extends table('q_belt_skills', 'q_id', skillColumns) {}

/** One level of a cloak's skill. */
export class Q_cloak_skills extends table('q_cloak_skills', 'q_id', skillColumns) {}

/** One level of an auspicious cloud's skill. */
export class Q_cloud_skills extends table('q_cloud_skills', 'q_id', skillColumns) {}

/** One level of a light weapon's skill. */
export class Q_guangwu_skills extends table('q_guangwu_skills', 'q_id', skillColumns) {}

/** One level of a mount's skill. */
export class Q_horse_skills extends table('q_horse_skills', 'q_id', skillColumns) {}

/** One level of a kylin palm's skill. */
export class Q_kylin_skills extends table('q_kylin_skills', 'q_id', skillColumns) {}

/** One level of a skill of the steps. */
export class Q_step_skills extends table('q_step_skills', 'q_id', skillColumns) {}

/** One level of a rider's skill. */
export class Q_weaponride_skills extends table('q_weaponride_skills', 'q_id', skillColumns) {}

/** One level of a skill of the wings. */
export class Q_wing_skills extends table('q_wing_skills', 'q_id', skillColumns) {}

/** One level of a couple's pendant's skill. */
export class Q_pendant_skill extends table('q_pendant_skill', 'q_id', skillColumns) {}

/** One level of a skill of the savage slaughter. */
export class Q_ustone_skills extends table('q_ustone_skills', 'q_id', skillColumns) {}

/** What raising a cloak from a level takes. */
export class Q_cloak_level extends table('q_cloak_level', 'q_level', levelColumns) {}

/** What raising a mount from a level takes. */
export class Q_horse_level extends table('q_horse_level', 'q_level', levelColumns) {}

/** What raising a divine weapon from a level takes. */
export class Q_magical_level extends table('q_magical_level', 'q_level', levelColumns) {}

/** What raising a demon form from a level takes. */
export class Q_morph_level extends table('q_morph_level', 'q_level', levelColumns) {}

/** One quality of a cloak. */
export class Q_cloak_update extends table('q_cloak_update', 'q_id', qualityColumns) {}

/** One quality of a divine weapon. */
export class Q_magical_update extends table('q_magical_update', 'q_id', qualityColumns) {}

/** One quality of a demon form. */
export class Q_morph_update extends table('q_morph_update', 'q_id', qualityColumns) {}

/** One quality of a mount. */
export class Q_horse_update extends table('q_horse_update', 'q_id', {
  ...nameColumns,
  q_skillId: RowKey('q_skill_public'),
  ...attributeColumns,
}) {}

/** What a flying mount gains from something devoured. */
export class Q_flyhorse_remove extends table('q_flyhorse_remove', 'q_modelID', devouredColumns) {}

/** What a kylin palm gains from something devoured. */
export class Q_kylin_remove extends table('q_kylin_remove', 'q_modelID', devouredColumns) {}

/** What a shadow gains from something devoured. */
export class Q_shadow_remove extends table('q_shadow_remove', 'q_modelID', devouredColumns) {}

/**
 * What a demon possession gains from something devoured. Numbers: 1 mount, 2 rider, 3 beauty, 4 light wing,
 * 5 auspicious cloud, 6 waist armour, 7 savage slaughter, 8 god burner, 9 evil butcher, 10 fiend buddha, 11 angel,
 * 12 devil.
 */
export class Q_magic_remove extends table('q_magic_remove', 'q_modelID', devouredColumns) {}
