import { Int, RowKey, ServerOnly, Str } from '#engine/net/codec';
import { table } from '../table';
import { Q_item } from './items';

/** One strengthening level of a piece of gear, or of all pieces of a type and slot. */
export class Q_attribute_rise extends table('q_attribute_rise', 'q_id', {
  q_id: Str, // item_level: 121_3; for all items of a kind q_type, q_kind and level: 1_0_5
  q_max_level_rise: ServerOnly(Int), // highest level
  q_attribute: Str, // {attribute:value,...}: all that strengthening to this level adds
  q_up_item_id: RowKey('q_item'), // spent on the step to this level
  q_up_item_num: Int,
  q_success: Int, // percent
}) {
  /** An item without a row of its own uses the row of its type and kind. */
  static override Get<T>(this: new () => T, key: number | string): T | undefined {
    const GetRow = (id: number | string) => super.Get(id) as T | undefined;
    const row = GetRow(key);
    if (row) return row;
    const [itemId, level] = String(key).split('_');
    const item = Q_item.Get(itemId);
    return item && GetRow(`${item.q_type}_${item.q_kind}_${level}`);
  }
}

/** One suit star of a slot. */
export class Q_equip_forge extends table('q_equip_forge', 'q_id', {
  q_id: Str, // suit star, then q_kind and q_type of the item: 1_0_1
  q_name: Str, // put before the item's name
  q_material: Str, // [[item,count], ...]: at most three
  q_rank: ServerOnly(Int), // grade that the piece needs
}) {}

/**
 * What pieces of a suit star give together. Pieces of a higher star don't count for the lower ones. Each number of
 * pieces from 2 to 10 needs a row, also if it gives no more than the one before.
 */
export class Q_equip_suit_bonus extends table('q_equip_suit_bonus', 'q_id', {
  q_id: Str, // suit star, suit (1 gear, 2 charms, 3 rings), number of pieces, q_type of the items: 1_1_3_1
  q_name: Str,
  q_attribute: Str, // {attribute:value,...}: including what fewer pieces give
}) {}

/** One piece of divine gear. */
export class Q_equip_holy extends table('q_equip_holy', 'q_id', {
  q_id: RowKey('q_item'),
  q_item_get: RowKey('q_item'), // what it is raised to
  q_item_cost: Str, // [item,count]: for raising it
  q_item_add: Str, // [item,count]: for dismantling it
}) {}

/** One recipe. */
export class Q_item_forge extends table('q_item_forge', 'q_item_id', {
  q_item_id: RowKey('q_item'), // what it makes
  q_main_type: Int, // 1 gems, 2 treasures, 3 gear, 4 book boy's gear, 5 cloaks
  q_main_name: Str, // name of that tab
  q_level: Int, // group within the tab
  q_name: Str, // name of the group
  q_job: ServerOnly(Int), // shown to: 0 everybody, 1 men, 2 women
  q_material_main: RowKey('q_item'),
  q_material_main_num: Int,
  q_material_minor_one: RowKey('q_item'),
  q_material_minor_one_num: Int,
  q_material_minor_two: RowKey('q_item'),
  q_material_minor_two_num: Int,
  q_success: ServerOnly(Int), // ten-thousandths
}) {}

/** One level of melting. */
export class Q_melt_attribute extends table('q_melt_attribute', 'q_level', {
  q_level: Int, // from 0
  q_exp: Int, // melting value to the next level
  q_attribute: Str, // {attribute:value,...}
}) {}

/** A suit of gear. */
export class Q_suit extends table('q_suit', 'q_id', {
  q_id: Int,
  q_name: Str,
  q_part: Str, // name;name;...: of its pieces
  q_attribute_group: Str, // pieces,attribute,value;pieces,attribute,value;...
  q_suit_fashion: Str, // look that the whole suit gives
}) {}

/** What a blueprint makes. */
export class Q_equipt_compound extends table('q_equipt_compound', 'q_id', {
  q_id: RowKey('q_item'), // the blueprint
  q_num: Int, // blueprints spent
  q_equipt: Str, // gear that it makes
  q_level_up: Str, // that gear when raised
}) {}

/** What strengthening adds to each value. */
export class Q_attribute_rise_add extends table('q_attribute_rise_add', 'q_id', {
  q_id: Str, // item_level
  q_max_level_rise: Int, // highest level
  q_max_hp: Int,
  q_attack: Int,
  q_defence: Int,
  q_hit: Int,
  q_dodge: Int,
  q_crit: Int,
  q_antiCrit: Int,
  q_up_item_id: RowKey('q_item'),
  q_up_item_num: Int,
  q_up_gold_num: Int, // silver
  q_success: Int, // percent
  q_zhenqi: Int, // inner energy
}) {}

/** Gear after rebirths. */
export class Q_equip_reincarnation extends table('q_equip_reincarnation', 'q_id', {
  q_id: Str, // q_item and q_level
  q_item: RowKey('q_item'),
  q_level: Int, // rebirths
  q_item_cost: Str, // item and count
  q_attribute: Str, // attributes added
}) {}

/** What an gear scroll gives, by job. */
export class Q_equipt_phone extends table('q_equipt_phone', 'q_id', {
  q_id: RowKey('q_item'), // the scroll
  q_num: Int, // scrolls spent
  q_job1: RowKey('q_item'),
  q_job2: RowKey('q_item'),
  q_job3: RowKey('q_item'),
  q_job4: RowKey('q_item'),
  q_universal: RowKey('q_item'), // for every job
}) {}

/** One bonus for all that was melted. */
export class Q_tempered_att extends table('q_tempered_att', 'q_id', {
  q_id: Int, // number of bonuses
  q_max_hp: Int,
  q_attack: Int,
  q_defence: Int,
  q_hit: Int,
  q_dodge: Int,
  q_crit: Int,
  q_antiCrit: Int,
  q_max: Int, // melting value in all
}) {}
