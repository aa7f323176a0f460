import { Id, Int, RowKey, ServerOnly, Str } from '#engine/net/codec';
import { table } from '../table';

/** One model of monster. */
export class Q_monster extends table('q_monster', 'q_id', {
  q_id: Int, // known by id: 6000 the flag of the city war
  q_name: Str,
  q_monster_dropdesc: ServerOnly(Str), // whether its name and HP are shown at first
  q_isminimap: ServerOnly(Int), // whether the minimap shows it
  q_monster_type: Int, // 1 ordinary, 2 elite, 3 field boss, 4 runs and never fights, 5 guild boss
  q_drop_type: ServerOnly(Int), // who owns what it drops
  q_is_enter_bag: ServerOnly(Int), // whether that goes straight into the bag
  q_evasive_style: ServerOnly(Int), // attacks by itself, when attacked, or never
  q_sculpt_resid: Str, // number of its figure in res/animation/monster
  // other/head/monster/<number>.png; of bosses also other/shijieboss/image/head/<number>.png, and on their page
  // other/shijieboss/image/da/<number>.png
  q_head_resid: Str,
  q_fire_soundid: ServerOnly(Str), // when it attacks
  q_underfire_soundid: ServerOnly(Str), // when it is hit
  q_die_soundid: ServerOnly(Str), // when it dies
  q_is_direction_fixed: Int, // -2 makes it always face up
  q_tosay_timeinterval: Int, // ms between the sounds of q_say_condition; 0 for none
  q_say_condition: Str, // name of a boss-talk sound
  q_hprate: ServerOnly(Int), // multiplier of very large HP
  q_grade: Int, // level
  q_maxhp: ServerOnly(Id),
  q_holyDamage: ServerOnly(Int), // damage that ignores defence
  q_immunity_buff: ServerOnly(Str), // kinds of buffs that it is immune to
  q_attack: ServerOnly(Id),
  q_defense: ServerOnly(Id),
  q_crt: ServerOnly(Id),
  q_antiCrit: ServerOnly(Id),
  q_hit: ServerOnly(Id),
  q_dodge: ServerOnly(Id),
  q_attack_speed: ServerOnly(Int),
  q_speed: Int,
  q_recover_hp_type: ServerOnly(Int), // rule of recovery
  q_recover_hp_period: ServerOnly(Int), // ms
  q_auto_recover_hp: ServerOnly(Int), // HP recovered each q_recover_hp_period
  q_eyeshot: ServerOnly(Int), // cells that it sees
  q_patrol: ServerOnly(Int), // cells that it strolls from its place
  q_patrol_time: ServerOnly(Int), // ms between strolls
  q_patrol_pro: ServerOnly(Int), // chance of a stroll in ten-thousandths
  q_pursuit: ServerOnly(Int), // cells that it pursues
  q_default_skill: ServerOnly(Str), // skill and level
  q_special_skill: ServerOnly(Str), // further skills, with weights
  q_fixed_hurt: ServerOnly(Int), // whether each hit takes q_fiexd_value
  q_fiexd_value: ServerOnly(Int),
  q_carry_exp: ServerOnly(Int), // experience for killing it
  q_isexclude: ServerOnly(Int), // whether that experience falls off with the level
  q_refreshtime: ServerOnly(Str), // set times at which a boss returns
  q_revive_time: ServerOnly(Int), // seconds until it returns
  q_survival_time: ServerOnly(Int), // how long it stays
  q_script_id: ServerOnly(Int), // number of the server's script
  q_info_sync: ServerOnly(Int), // whether the boss contest shows details
  q_rank_show: ServerOnly(Int), // whether the damage dealt to it is ranked
  q_kill: ServerOnly(Int), // whether killing it counts in the boss ranking
  q_exchange: Int, // 1 mirrors it
  q_ai: ServerOnly(Int), // how a boss uses its skills
}) {}

/** What a monster drops. */
export class Q_monster_dropprob extends table('q_monster_dropprob', 'q_monsterid', {
  q_monsterid: RowKey('q_monster'),
  q_name: ServerOnly(Str),
  q_drop_show: Str, // [{"mod":item,"num":count,"bind":0 or 1}, ...]: what the boss screens show, at most 8
  q_goods: ServerOnly(Str), // what it really drops
  q_drop_hefu: ServerOnly(Str), // the same while servers are being merged
}) {}

/** What is told of a monster. */
export class Q_monster_introduce extends table('q_monster_introduce', 'q_id', {
  q_id: RowKey('q_monster'),
  q_name: Str,
  q_int: Str, // description
  q_strategy: Str, // how to beat it
  q_show: Str, // items and their counts
}) {}

/** Items that drop in turn. */
export class Q_monster_dropgroup extends table('q_monster_dropgroup', 'q_id', {
  q_id: Int,
  q_groups: Str, // items in their order
  q_time_type: Int, // period in which q_time counts
  q_time: Int, // drops in each period
}) {}
