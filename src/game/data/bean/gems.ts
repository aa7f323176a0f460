import { Int, RowKey, Str } from '#engine/net/codec';
import { table } from '../table';

/** Which gems a kind of gear takes. */
export class Q_gem_limit extends table('q_gem_limit', 'q_id', {
  q_id: Str, // type_subtype of the gear
  q_item: Str, // kinds of gems
}) {}

/** What gems of a level give together. */
export class Q_gem_suit extends table('q_gem_suit', 'q_id', {
  q_id: Str, // type_level: type of the gear, level of the gems
  q_item: Str, // the gems
  q_num: Int, // gems that it takes
  q_max_hp: Int,
  q_attack: Int,
  q_defence: Int,
  q_hit: Int,
  q_dodge: Int,
  q_crit: Int,
  q_antiCrit: Int,
}) {}

/** One level of gem upgrading. */
export class Q_gem_upgrate extends table('q_gem_upgrate', 'q_id', {
  q_id: Int,
  q_item: RowKey('q_item'),
  q_num: Int, // how many of them
  q_name: Str,
  q_maxHp: Int,
  q_attack: Int,
  q_defense: Int,
  q_hit: Int,
  q_dodge: Int,
  q_crit: Int,
  q_antiCrit: Int,
}) {}

/** The box for a number of cells. */
export class Q_legend_box extends table('q_legend_box', 'q_id', {
  q_id: Int, // cells
  q_box_type: Int, // 1 small, 2 medium, 3 large
  q_max_num: Int, // most rewards at a time
  q_reward_sure: Str, // always given
  q_reward_random: Str, // sometimes given
}) {}

/** One step of legend forging. */
export class Q_legend_compound extends table('q_legend_compound', 'q_id', {
  q_id: Str, // grade_part
  q_add_base: Int, // percent added to the part's own attributes
  q_siver: Int, // silver
  q_magic: Int, // inner energy
  q_item_one: RowKey('q_item'),
  q_num_one: Int,
  q_item_two: RowKey('q_item'),
  q_num_two: Int,
  q_item_three: RowKey('q_item'),
  q_num_three: Int,
}) {}

/** What legend-forged parts give to a growth family. */
export class Q_legend_equip extends table('q_legend_equip', 'q_id', {
  q_id: Str, // grade_parts_family_rank: grade 1 legend, 2 galaxy
  // family: 2 mount, 3 talisman ghost, 5 cloak, 6 rider, 8 beauty companion, 17 light wing, 19 auspicious cloud,
  // 20 belt, 21 to 24 stones, 25 angel pendant, 26 devil pendant, 29 war seal, 30 demon possession, 32 light weapon,
  // 33 footprint, 34 flying mount
  q_type: Int,
  q_maxHp: Int,
  q_attack: Int,
  q_defense: Int,
  q_hit: Int,
  q_dodge: Int,
  q_crit: Int,
  q_antiCrit: Int,
}) {}
