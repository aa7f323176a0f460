import { Int, RowKey, Str } from '#engine/net/codec';
import { table } from '../table';

const rankColumns = {
  q_name: Str,
  q_ismax: Int, // 1 at the top
  q_up_figure_level: Int, // character level that it needs
  q_level_max: Int, // highest level
};

const attemptColumns = {
  q_up_gold_num: Int, // silver for a try
  q_up_item_id: RowKey('q_item'),
  q_up_item_num: Int, // items for a try
  q_isreset: Int, // 1 if the blessing is lost at a set time
  q_up_num_min: Int, // tries that a success takes at least
  q_up_num_max: Int, // tries that a success takes at most
  q_up_probability: Int, // ten-thousandths
  q_up_clientshow_rate: Int, // chance that is shown
  q_blessnum_min: Int, // blessing that a failure adds at least
  q_blessnum_max: Int, // blessing that a failure adds at most
  q_blessnum_limit: Int, // full blessing
  q_up_fail_addexp: Int, // experience for a failure
  q_notice: Int, // 1 if a success is announced
  q_shop_data: Str, // [offer for free gold,offer for gold]: where the material is bought by itself
  q_replace_item: Str, // [item,item]: serve in place of q_up_item_id
  q_return_item: RowKey('q_item'), // given back when it rises to the next rank
  q_intensify_item: Str, // [[item,most],[item,most]]: pills that may be used
};

/** What raising a model to its next rank takes; q_skill_num is the number of skill slots open. */
const advanceColumns = { ...rankColumns, q_skill_num: Int, ...attemptColumns };

/** What raising takes in families that devour others: q_remove names the rows of their table of that. */
const devouringColumns = { q_modelID: Str, ...rankColumns, ...attemptColumns, q_remove: Str };

/** One rank of a beauty companion. */
export class Q_beauty_up extends table('q_beauty_up', 'q_modelID', {
  q_modelID: RowKey('q_beauty'),
  ...advanceColumns,
}) {}

/** One rank of an auspicious cloud. */
export class Q_cloud_up extends table('q_cloud_up', 'q_modelID', { q_modelID: RowKey('q_cloud'), ...advanceColumns }) {}

/** One rank of a mount. */
export class Q_horse_up extends table('q_horse_up', 'q_modelID', { q_modelID: Int, ...advanceColumns }) {}

/** One rank of a rider. */
export class Q_weaponride_up extends table('q_weaponride_up', 'q_modelID', { q_modelID: Int, ...advanceColumns }) {}

/** One rank of wings; q_super_up is the gold that leads straight to it. */
export class Q_wing_up extends table('q_wing_up', 'q_modelID', {
  q_modelID: Int,
  ...advanceColumns,
  q_super_up: Int,
}) {}

/** One rank of a belt. */
export class Q_belt_up extends table('q_belt_up', 'q_modelID', { q_modelID: Str, ...advanceColumns }) {}

/** One rank of a cloak. */
export class Q_cloak_up extends table('q_cloak_up', 'q_modelID', { q_modelID: Str, ...advanceColumns }) {}

/** One rank of a light weapon. */
export class Q_guangwu_up extends table('q_guangwu_up', 'q_modelID', { q_modelID: Str, ...advanceColumns }) {}

/** One rank of the steps. */
export class Q_step_up extends table('q_step_up', 'q_modelID', { q_modelID: Str, ...advanceColumns }) {}

/** One rank of an angel pendant. */
export class Q_uangel_up extends table('q_uangel_up', 'q_modelID', { q_modelID: Str, ...advanceColumns }) {}

/** One rank of a devil pendant. */
export class Q_udevil_up extends table('q_udevil_up', 'q_modelID', { q_modelID: Str, ...advanceColumns }) {}

/** One rank of an evil butcher. */
export class Q_uetu_up extends table('q_uetu_up', 'q_modelID', { q_modelID: Str, ...advanceColumns }) {}

/** One rank of a god burner. */
export class Q_ufenshen_up extends table('q_ufenshen_up', 'q_modelID', { q_modelID: Str, ...advanceColumns }) {}

/** One rank of a fiend buddha. */
export class Q_ushafo_up extends table('q_ushafo_up', 'q_modelID', { q_modelID: Str, ...advanceColumns }) {}

/** One rank of a savage slaughter. */
export class Q_uxionglu_up extends table('q_uxionglu_up', 'q_modelID', { q_modelID: Str, ...advanceColumns }) {}

/** One rank of a flying mount. */
export class Q_flyhorse_up extends table('q_flyhorse_up', 'q_modelID', devouringColumns) {}

/** One rank of a kylin palm. */
export class Q_kylin_up extends table('q_kylin_up', 'q_modelID', devouringColumns) {}

/** One rank of a demon possession. */
export class Q_magic_up extends table('q_magic_up', 'q_modelID', devouringColumns) {}

/** One rank of a shadow. */
export class Q_shadow_up extends table('q_shadow_up', 'q_modelID', devouringColumns) {}

/** One rank of a war seal. */
export class Q_godevil_up extends table('q_godevil_up', 'q_modelID', {
  q_modelID: Str,
  ...rankColumns,
  ...attemptColumns,
  q_title_place: Str, // title positions open
  q_up_place: Int, // the one that this rank adds
}) {}
