import { Int, Str } from '#engine/net/codec';
import { table } from '../table';

/** What a member of a family adds to its owner. */
const bonusColumns = {
  q_name: Str,
  q_maxHp: Int,
  q_attack: Int,
  q_defense: Int,
  q_hit: Int,
  q_dodge: Int,
  q_crit: Int,
  q_antiCrit: Int,
};

/** At a star: the key is q_id and q_star. */
const starColumns = { q_modelID: Str, q_id: Int, q_star: Int, ...bonusColumns };

/** At a level: the key is q_id and q_level. */
const levelColumns = { q_modelID: Str, q_id: Int, q_level: Int, ...bonusColumns };

/** What a companion is itself. */
const ownColumns = {
  q_hp_own: Int,
  q_attack_own: Int,
  q_defense_own: Int,
  q_hit_own: Int,
  q_dodge_own: Int,
  q_crit_own: Int,
  q_antiCrit_own: Int,
  q_speed_own: Int,
};

/** What one gives that grows: the growths are percents. */
const growthColumns = {
  q_id: Str, // q_modelID and q_level
  q_name: Str,
  q_modelID: Int,
  q_level: Int, // star
  q_skillId: Int,
  q_maxHp: Int,
  q_attack: Int,
  q_defense: Int,
  q_magAttack: Int,
  q_magDefense: Int,
  q_growth_maxHp: Int,
  q_growth_attack_physical: Int,
  q_growth_defense_physical: Int,
  q_growth_attack_magic: Int,
  q_growth_defence_magic: Int,
};

/** One level of a beauty companion. */
export class Q_beauty_addition extends table('q_beauty_addition', 'q_modelID', { ...levelColumns, ...ownColumns }) {}

/** One level of a mount; q_speed is what it adds to its owner. */
export class Q_horse_addition extends table('q_horse_addition', 'q_modelID', {
  ...levelColumns,
  q_speed: Int,
  ...ownColumns,
}) {}

/** One level of an auspicious cloud. */
export class Q_cloud_addition extends table('q_cloud_addition', 'q_modelID', levelColumns) {}

/** One level of a rider. */
export class Q_weaponride_addition extends table('q_weaponride_addition', 'q_modelID', levelColumns) {}

/** One level of wings. */
export class Q_wing_addition extends table('q_wing_addition', 'q_modelID', levelColumns) {}

/** One star of a belt. */
export class Q_belt_addition extends table('q_belt_addition', 'q_modelID', starColumns) {}

/** One star of a cloak. */
export class Q_cloak_addition extends table('q_cloak_addition', 'q_modelID', starColumns) {}

/** One star of a flying mount. */
export class Q_flyhorse_addition extends table('q_flyhorse_addition', 'q_modelID', starColumns) {}

/** One star of a war seal. */
export class Q_godevil_addition extends table('q_godevil_addition', 'q_modelID', starColumns) {}

/** One star of a light weapon. */
export class Q_guangwu_addition extends table('q_guangwu_addition', 'q_modelID', starColumns) {}

/** One star of a kylin palm. */
export class Q_kylin_addition extends table('q_kylin_addition', 'q_modelID', starColumns) {}

/** One star of a demon possession. */
export class Q_magic_addition extends table('q_magic_addition', 'q_modelID', starColumns) {}

/** One star of a shadow. */
export class Q_shadow_addition extends table('q_shadow_addition', 'q_modelID', starColumns) {}

/** One star of a step. */
export class Q_step_addition extends table('q_step_addition', 'q_modelID', starColumns) {}

/** One star of an angel pendant. */
export class Q_uangel_addition extends table('q_uangel_addition', 'q_modelID', starColumns) {}

/** One star of a devil pendant. */
export class Q_udevil_addition extends table('q_udevil_addition', 'q_modelID', starColumns) {}

/** One star of an evil butcher. */
export class Q_uetu_addition extends table('q_uetu_addition', 'q_modelID', starColumns) {}

/** One star of a god burner. */
export class Q_ufenshen_addition extends table('q_ufenshen_addition', 'q_modelID', starColumns) {}

/** One star of a fiend buddha. */
export class Q_ushafo_addition extends table('q_ushafo_addition', 'q_modelID', starColumns) {}

/** One star of a savage slaughter. */
export class Q_uxionglu_addition extends table('q_uxionglu_addition', 'q_modelID', starColumns) {}

/** One star of a divine weapon. */
export class Q_magical_addition extends table('q_magical_addition', 'q_id', growthColumns) {}

/** One star of a demon form. */
export class Q_morph_addition extends table('q_morph_addition', 'q_id', { ...growthColumns, q_attackSpeed: Int }) {}
