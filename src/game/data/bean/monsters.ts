import { Id, Int, Str } from '#engine/net/codec';
import { table } from '../table';

/** One model of monster. */
export class Q_monster extends table('q_monster', 'q_id', {
  q_id: Int,
  q_name: Str,
  q_monster_dropdesc: Str,
  q_isminimap: Int,
  q_monster_type: Int, // monster kind: 1 ordinary, 2 elite, 3 field boss, 4 runs and never fights, 5 guild field boss
  q_drop_type: Int,
  q_is_enter_bag: Int,
  q_evasive_style: Int,
  q_sculpt_resid: Str, // body animation resource of the monster
  q_head_resid: Str, // portrait resource number
  q_fire_soundid: Str,
  q_underfire_soundid: Str,
  q_die_soundid: Str,
  q_is_direction_fixed: Int,
  q_tosay_timeinterval: Int, // interval of the monster's speech in milliseconds; 0 for none
  q_say_condition: Str,
  q_hprate: Int,
  q_grade: Int,
  q_maxhp: Id,
  q_holyDamage: Int,
  q_immunity_buff: Str,
  q_attack: Id,
  q_defense: Id,
  q_crt: Id,
  q_antiCrit: Id,
  q_hit: Id,
  q_dodge: Id,
  q_attack_speed: Int,
  q_speed: Int,
  q_recover_hp_type: Int,
  q_recover_hp_period: Int, // regeneration interval in milliseconds
  q_auto_recover_hp: Int,
  q_eyeshot: Int, // sight radius in cells
  q_patrol: Int, // patrol radius in cells
  q_patrol_time: Int, // patrol interval in milliseconds
  q_patrol_pro: Int,
  q_pursuit: Int, // pursuit radius in cells
  q_default_skill: Str,
  q_special_skill: Str,
  q_fixed_hurt: Int,
  q_fiexd_value: Int,
  q_carry_exp: Int,
  q_isexclude: Int,
  q_refreshtime: Str,
  q_revive_time: Int, // respawn time in seconds
  q_survival_time: Int,
  q_script_id: Int,
  q_info_sync: Int,
  q_rank_show: Int,
  q_kill: Int,
  q_exchange: Int, // 1: the model is drawn mirrored
  q_ai: Int,
}) {}

/** What a monster may drop. */
export class Q_monster_dropprob extends table('q_monster_dropprob', 'q_monsterid', {
  q_monsterid: Int,
  q_name: Str,
  q_drop_show: Str, // drops to show, as a JSON item list
  q_goods: Str, // items the monster drops
  q_drop_hefu: Str,
}) {}

/** A monster's page of hints. */
export class Q_monster_introduce extends table('q_monster_introduce', 'q_id', {
  q_id: Int,
  q_name: Str,
  q_int: Str,
  q_strategy: Str,
  q_show: Str, // items shown with their counts
}) {}

/** Items dropped together. */
export class Q_monster_dropgroup extends table('q_monster_dropgroup', 'q_id', {
  q_id: Int,
  q_groups: Str, // items dropped in order
  q_time_type: Int,
  q_time: Int,
}) {}
