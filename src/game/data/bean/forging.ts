import { Int, Str, To } from '#engine/net/codec';
import { table } from '../table';

/** What strengthening to a level costs and adds. */
export class Q_attribute_rise extends table('q_attribute_rise', 'q_id', {
  q_id: Str,
  q_max_level_rise: Int,
  q_attribute: Str, // attribute text of what strengthening adds at this level to the item's base attributes
  q_up_item_id: To('q_item'),
  q_up_item_num: Int,
  q_success: Int, // success rate of that step, in percent
}) {}

/** What forging makes of a piece. */
export class Q_equip_forge extends table('q_equip_forge', 'q_id', {
  q_id: Str,
  q_name: Str,
  q_material: Str, // materials of forging to this star: a JSON list of at most three [item id, count] pairs
  q_rank: Int,
}) {}

/** What a suit grants by its pieces. */
export class Q_equip_suit_bonus extends table('q_equip_suit_bonus', 'q_id', {
  q_id: Str,
  q_name: Str,
  q_attribute: Str, // attribute text of the bonus of that many pieces
}) {}

/** A divine piece of equipment. */
export class Q_equip_holy extends table('q_equip_holy', 'q_id', {
  q_id: Int,
  q_item_get: To('q_item'),
  q_item_cost: Str, // cost of the upgrade: a JSON list [item id, count]
  q_item_add: Str, // what dismantling the piece gives: a JSON list [item id, count]
}) {}

/** A recipe. */
export class Q_item_forge extends table('q_item_forge', 'q_item_id', {
  q_item_id: Int,
  q_main_type: Int, // main tab: 1 gems, 2 treasures, 3 role equipment, 4 book-boy equipment
  q_main_name: Str,
  q_level: Int,
  q_name: Str,
  q_job: Int, // job that the recipe is shown to: 0 all, 1 male roles, 2 female roles
  q_material_main: To('q_item'),
  q_material_main_num: Int,
  q_material_minor_one: To('q_item'), // item id of the first minor material; 0 for none
  q_material_minor_one_num: Int,
  q_material_minor_two: To('q_item'), // item id of the second minor material; 0 for none
  q_material_minor_two_num: Int,
  q_success: Int,
}) {}

/** What a level of melting grants. */
export class Q_melt_attribute extends table('q_melt_attribute', 'q_level', {
  q_level: Int,
  q_exp: Int,
  q_attribute: Str, // attribute text of what this melting level grants
}) {}

/** A suit of equipment. */
export class Q_suit extends table('q_suit', 'q_id', {
  q_id: Int,
  q_name: Str,
  q_part: Str, // names of the suit's pieces separated by semicolons
  q_attribute_group: Str,
  q_suit_fashion: Str,
}) {}

/** What a blueprint makes. */
export class Q_equipt_compound extends table('q_equipt_compound', 'q_id', {
  q_id: Int,
  q_num: Int,
  q_equipt: Str,
  q_level_up: Str,
}) {}

/** The same for universal strengthening. */
export class Q_attribute_rise_add extends table('q_attribute_rise_add', 'q_id', {
  q_id: Str,
  q_max_level_rise: Int,
  q_max_hp: Int,
  q_attack: Int,
  q_defence: Int,
  q_hit: Int,
  q_dodge: Int,
  q_crit: Int,
  q_antiCrit: Int,
  q_up_item_id: Int,
  q_up_item_num: Int,
  q_up_gold_num: Int,
  q_success: Int, // success rate in percent
  q_zhenqi: Int,
}) {}

/** Equipment raised after a rebirth. */
export class Q_equip_reincarnation extends table('q_equip_reincarnation', 'q_id', {
  q_id: Str,
  q_item: Int,
  q_level: Int,
  q_item_cost: Str,
  q_attribute: Str,
}) {}

/** The equipment in a scroll, by job. */
export class Q_equipt_phone extends table('q_equipt_phone', 'q_id', {
  q_id: Int,
  q_num: Int,
  q_job1: Int, // the equipment item that the scroll gives to a role of job 1, 2, 3 and 4
  q_job2: Int, // the equipment item that the scroll gives to a role of job 1, 2, 3 and 4
  q_job3: Int, // the equipment item that the scroll gives to a role of job 1, 2, 3 and 4
  q_job4: Int, // the equipment item that the scroll gives to a role of job 1, 2, 3 and 4
  q_universal: Int,
}) {}

/** What melting has added in all. */
export class Q_tempered_att extends table('q_tempered_att', 'q_id', {
  q_id: Int,
  q_max_hp: Int,
  q_attack: Int,
  q_defence: Int,
  q_hit: Int,
  q_dodge: Int,
  q_crit: Int,
  q_antiCrit: Int,
  q_max: Int,
}) {}
