import { Int, Str } from '#engine/net/codec';
import { table } from '../table';

/** What a member adds to its owner at a grade. */
const grade = {
  q_name: Str,
  q_maxHp: Int,
  q_attack: Int,
  q_defense: Int,
  q_hit: Int,
  q_dodge: Int,
  q_crit: Int,
  q_antiCrit: Int,
};

export class Q_beauty_addition extends table('q_beauty_addition', 'q_modelID', {
  q_modelID: Str,
  q_id: Int,
  q_level: Int,
  ...grade,
  q_hp_own: Int,
  q_attack_own: Int,
  q_defense_own: Int,
  q_hit_own: Int,
  q_dodge_own: Int,
  q_crit_own: Int,
  q_antiCrit_own: Int,
  q_speed_own: Int,
}) {}
export class Q_belt_addition extends table('q_belt_addition', 'q_modelID', {
  q_modelID: Str,
  q_id: Int,
  q_star: Int,
  ...grade,
}) {}
export class Q_cloak_addition extends table('q_cloak_addition', 'q_modelID', {
  q_modelID: Str,
  q_id: Int,
  q_star: Int,
  ...grade,
}) {}
export class Q_cloud_addition extends table('q_cloud_addition', 'q_modelID', {
  q_modelID: Str,
  q_id: Int,
  q_level: Int,
  ...grade,
}) {}
export class Q_flyhorse_addition extends table('q_flyhorse_addition', 'q_modelID', {
  q_modelID: Str,
  q_id: Int,
  q_star: Int,
  ...grade,
}) {}
export class Q_godevil_addition extends table('q_godevil_addition', 'q_modelID', {
  q_modelID: Str,
  q_id: Int,
  q_star: Int,
  ...grade,
}) {}
export class Q_guangwu_addition extends table('q_guangwu_addition', 'q_modelID', {
  q_modelID: Str,
  q_id: Int,
  q_star: Int,
  ...grade,
}) {}
export class Q_horse_addition extends table('q_horse_addition', 'q_modelID', {
  q_modelID: Str,
  q_id: Int,
  q_level: Int,
  ...grade,
  q_speed: Int,
  q_hp_own: Int,
  q_attack_own: Int,
  q_defense_own: Int,
  q_hit_own: Int,
  q_dodge_own: Int,
  q_crit_own: Int,
  q_antiCrit_own: Int,
  q_speed_own: Int,
}) {}
export class Q_kylin_addition extends table('q_kylin_addition', 'q_modelID', {
  q_modelID: Str,
  q_id: Int,
  q_star: Int,
  ...grade,
}) {}
export class Q_magic_addition extends table('q_magic_addition', 'q_modelID', {
  q_modelID: Str,
  q_id: Int,
  q_star: Int,
  ...grade,
}) {}
export class Q_magical_addition extends table('q_magical_addition', 'q_id', {
  q_id: Str, // key of the row: the member number, "_", and the star stage (field 4), both in decimal
  q_name: Str,
  q_modelID: Int,
  q_level: Int,
  q_skillId: Int, // skill number of the member
  q_maxHp: Int,
  q_attack: Int,
  q_defense: Int,
  q_magAttack: Int,
  q_magDefense: Int,
  q_growth_maxHp: Int, // growth rate of HP, in percent
  q_growth_attack_physical: Int, // growth rate of physical attack, in percent
  q_growth_defense_physical: Int, // growth rate of physical defence, in percent
  q_growth_attack_magic: Int, // growth rate of magic attack, in percent
  q_growth_defence_magic: Int, // growth rate of magic defence, in percent
}) {}
export class Q_morph_addition extends table('q_morph_addition', 'q_id', {
  q_id: Str, // key of the row: the member number, "_", and the star stage (field 4), both in decimal
  q_name: Str,
  q_modelID: Int,
  q_level: Int,
  q_skillId: Int, // skill number of the member
  q_maxHp: Int,
  q_attack: Int,
  q_defense: Int,
  q_magAttack: Int,
  q_magDefense: Int,
  q_growth_maxHp: Int, // growth rate of HP, in percent
  q_growth_attack_physical: Int, // growth rate of physical attack, in percent
  q_growth_defense_physical: Int, // growth rate of physical defence, in percent
  q_growth_attack_magic: Int, // growth rate of magic attack, in percent
  q_growth_defence_magic: Int, // growth rate of magic defence, in percent
  q_attackSpeed: Int,
}) {}
export class Q_shadow_addition extends table('q_shadow_addition', 'q_modelID', {
  q_modelID: Str,
  q_id: Int,
  q_star: Int,
  ...grade,
}) {}
export class Q_step_addition extends table('q_step_addition', 'q_modelID', {
  q_modelID: Str,
  q_id: Int,
  q_star: Int,
  ...grade,
}) {}
export class Q_uangel_addition extends table('q_uangel_addition', 'q_modelID', {
  q_modelID: Str,
  q_id: Int,
  q_star: Int,
  ...grade,
}) {}
export class Q_udevil_addition extends table('q_udevil_addition', 'q_modelID', {
  q_modelID: Str,
  q_id: Int,
  q_star: Int,
  ...grade,
}) {}
export class Q_uetu_addition extends table('q_uetu_addition', 'q_modelID', {
  q_modelID: Str,
  q_id: Int,
  q_star: Int,
  ...grade,
}) {}
export class Q_ufenshen_addition extends table('q_ufenshen_addition', 'q_modelID', {
  q_modelID: Str,
  q_id: Int,
  q_star: Int,
  ...grade,
}) {}
export class Q_ushafo_addition extends table('q_ushafo_addition', 'q_modelID', {
  q_modelID: Str,
  q_id: Int,
  q_star: Int,
  ...grade,
}) {}
export class Q_uxionglu_addition extends table('q_uxionglu_addition', 'q_modelID', {
  q_modelID: Str,
  q_id: Int,
  q_star: Int,
  ...grade,
}) {}
export class Q_weaponride_addition extends table('q_weaponride_addition', 'q_modelID', {
  q_modelID: Str,
  q_id: Int,
  q_level: Int,
  ...grade,
}) {}
export class Q_wing_addition extends table('q_wing_addition', 'q_modelID', {
  q_modelID: Str,
  q_id: Int,
  q_level: Int,
  ...grade,
}) {}
