import { Int, Str, To } from '#engine/net/codec';
import { table } from '../table';

/** How many gems a piece may hold. */
export class Q_gem_limit extends table('q_gem_limit', 'q_id', {
  q_id: Str,
  q_item: Str,
}) {}

/** What gems of a level grant together. */
export class Q_gem_suit extends table('q_gem_suit', 'q_id', {
  q_id: Str,
  q_item: Str,
  q_num: Int, // number of such gems that the bonus needs
  q_max_hp: Int,
  q_attack: Int,
  q_defence: Int,
  q_hit: Int,
  q_dodge: Int,
  q_crit: Int,
  q_antiCrit: Int,
}) {}

/** What raising a gem takes. */
export class Q_gem_upgrate extends table('q_gem_upgrate', 'q_id', {
  q_id: Int,
  q_item: To('q_item'),
  q_num: Int,
  q_name: Str,
  q_maxHp: Int,
  q_attack: Int,
  q_defense: Int,
  q_hit: Int,
  q_dodge: Int,
  q_crit: Int,
  q_antiCrit: Int,
}) {}

/** A chest of legends. */
export class Q_legend_box extends table('q_legend_box', 'q_id', {
  q_id: Int, // key: number of cells
  q_box_type: Int, // kind of box shown for the cells: 1 small, 2 medium, 3 large
  q_max_num: Int,
  q_reward_sure: Str,
  q_reward_random: Str,
}) {}

/** A composition of legends. */
export class Q_legend_compound extends table('q_legend_compound', 'q_id', {
  q_id: Str,
  q_add_base: Int, // percentage of the part's base attributes that forging adds, as the numerator of a percentage
  q_siver: Int,
  q_magic: Int,
  q_item_one: To('q_item'),
  q_num_one: Int,
  q_item_two: To('q_item'),
  q_num_two: Int,
  q_item_three: To('q_item'),
  q_num_three: Int,
}) {}

/** A legendary piece. */
export class Q_legend_equip extends table('q_legend_equip', 'q_id', {
  q_id: Str, // key: forging grade (1 legend, 2 galaxy), number of forged parts, growth-line type and line rank
  q_type: Int,
  q_maxHp: Int,
  q_attack: Int,
  q_defense: Int,
  q_hit: Int,
  q_dodge: Int,
  q_crit: Int,
  q_antiCrit: Int,
}) {}
