import { Int, Str, To } from '#engine/net/codec';
import { table } from '../table';

/** What raising a model to its next rank takes. */
const advance = {
  q_name: Str,
  q_ismax: Int, // whether this model is the top rank: 0 no, 1 yes
  q_up_figure_level: Int,
  q_level_max: Int,
  q_skill_num: Int,
  q_up_gold_num: Int,
  q_up_item_id: To('q_item'),
  q_up_item_num: Int,
  q_isreset: Int, // whether the blessing value is reset at a set time: 0 no, 1 yes
  q_up_num_min: Int,
  q_up_num_max: Int,
  q_up_probability: Int,
  q_up_clientshow_rate: Int,
  q_blessnum_min: Int,
  q_blessnum_max: Int,
  q_blessnum_limit: Int,
  q_up_fail_addexp: Int,
  q_notice: Int, // whether a success is announced to the whole server: 0 no, 1 yes
  q_shop_data: Str, // shop entry numbers for buying the material automatically with ingots during an advance: a list of two, [bound-ingot entry, ingot entry]
  q_replace_item: Str, // items that may stand in for the advance material: a list of item ids, [item id, item id]
  q_return_item: To('q_item'),
  q_intensify_item: Str, // caps on the use of enhancement items: a list of pairs, [[item id, cap], [item id, cap]]
};

export class Q_beauty_up extends table('q_beauty_up', 'q_modelID', { q_modelID: Int, ...advance }) {}
export class Q_cloud_up extends table('q_cloud_up', 'q_modelID', { q_modelID: Int, ...advance }) {}
export class Q_horse_up extends table('q_horse_up', 'q_modelID', { q_modelID: Int, ...advance }) {}
export class Q_weaponride_up extends table('q_weaponride_up', 'q_modelID', { q_modelID: Int, ...advance }) {}
export class Q_belt_up extends table('q_belt_up', 'q_modelID', { q_modelID: Str, ...advance }) {}
export class Q_cloak_up extends table('q_cloak_up', 'q_modelID', { q_modelID: Str, ...advance }) {}
export class Q_guangwu_up extends table('q_guangwu_up', 'q_modelID', { q_modelID: Str, ...advance }) {}
export class Q_step_up extends table('q_step_up', 'q_modelID', { q_modelID: Str, ...advance }) {}
export class Q_uangel_up extends table('q_uangel_up', 'q_modelID', { q_modelID: Str, ...advance }) {}
export class Q_udevil_up extends table('q_udevil_up', 'q_modelID', { q_modelID: Str, ...advance }) {}
export class Q_uetu_up extends table('q_uetu_up', 'q_modelID', { q_modelID: Str, ...advance }) {}
export class Q_ufenshen_up extends table('q_ufenshen_up', 'q_modelID', { q_modelID: Str, ...advance }) {}
export class Q_ushafo_up extends table('q_ushafo_up', 'q_modelID', { q_modelID: Str, ...advance }) {}
export class Q_uxionglu_up extends table('q_uxionglu_up', 'q_modelID', { q_modelID: Str, ...advance }) {}
export class Q_flyhorse_up extends table('q_flyhorse_up', 'q_modelID', {
  q_modelID: Str, // the family's model number, as the family's look table  numbers its models (the step family's look table lists cells instead)
  q_name: Str,
  q_ismax: Int, // whether this model is the top rank: 0 no, 1 yes
  q_up_figure_level: Int,
  q_level_max: Int,
  q_up_gold_num: Int,
  q_up_item_id: To('q_item'),
  q_up_item_num: Int,
  q_isreset: Int, // whether the blessing value is reset at a set time: 0 no, 1 yes
  q_up_num_min: Int,
  q_up_num_max: Int,
  q_up_probability: Int,
  q_up_clientshow_rate: Int,
  q_blessnum_min: Int,
  q_blessnum_max: Int,
  q_blessnum_limit: Int,
  q_up_fail_addexp: Int,
  q_notice: Int, // whether a success is announced to the whole server: 0 no, 1 yes
  q_shop_data: Str, // shop entry numbers for buying the material automatically with ingots during an advance: a list of two, [bound-ingot entry, ingot entry]
  q_replace_item: Str, // items that may stand in for the advance material: a list of item ids, [item id, item id]
  q_return_item: To('q_item'),
  q_intensify_item: Str, // caps on the use of enhancement items: a list of pairs, [[item id, cap], [item id, cap]]
  q_remove: Str,
}) {}
export class Q_kylin_up extends table('q_kylin_up', 'q_modelID', {
  q_modelID: Str, // the family's model number, as the family's look table  numbers its models (the step family's look table lists cells instead)
  q_name: Str,
  q_ismax: Int, // whether this model is the top rank: 0 no, 1 yes
  q_up_figure_level: Int,
  q_level_max: Int,
  q_up_gold_num: Int,
  q_up_item_id: To('q_item'),
  q_up_item_num: Int,
  q_isreset: Int, // whether the blessing value is reset at a set time: 0 no, 1 yes
  q_up_num_min: Int,
  q_up_num_max: Int,
  q_up_probability: Int,
  q_up_clientshow_rate: Int,
  q_blessnum_min: Int,
  q_blessnum_max: Int,
  q_blessnum_limit: Int,
  q_up_fail_addexp: Int,
  q_notice: Int, // whether a success is announced to the whole server: 0 no, 1 yes
  q_shop_data: Str, // shop entry numbers for buying the material automatically with ingots during an advance: a list of two, [bound-ingot entry, ingot entry]
  q_replace_item: Str, // items that may stand in for the advance material: a list of item ids, [item id, item id]
  q_return_item: To('q_item'),
  q_intensify_item: Str, // caps on the use of enhancement items: a list of pairs, [[item id, cap], [item id, cap]]
  q_remove: Str,
}) {}
export class Q_magic_up extends table('q_magic_up', 'q_modelID', {
  q_modelID: Str, // the family's model number, as the family's look table  numbers its models (the step family's look table lists cells instead)
  q_name: Str,
  q_ismax: Int, // whether this model is the top rank: 0 no, 1 yes
  q_up_figure_level: Int,
  q_level_max: Int,
  q_up_gold_num: Int,
  q_up_item_id: To('q_item'),
  q_up_item_num: Int,
  q_isreset: Int, // whether the blessing value is reset at a set time: 0 no, 1 yes
  q_up_num_min: Int,
  q_up_num_max: Int,
  q_up_probability: Int,
  q_up_clientshow_rate: Int,
  q_blessnum_min: Int,
  q_blessnum_max: Int,
  q_blessnum_limit: Int,
  q_up_fail_addexp: Int,
  q_notice: Int, // whether a success is announced to the whole server: 0 no, 1 yes
  q_shop_data: Str, // shop entry numbers for buying the material automatically with ingots during an advance: a list of two, [bound-ingot entry, ingot entry]
  q_replace_item: Str, // items that may stand in for the advance material: a list of item ids, [item id, item id]
  q_return_item: To('q_item'),
  q_intensify_item: Str, // caps on the use of enhancement items: a list of pairs, [[item id, cap], [item id, cap]]
  q_remove: Str,
}) {}
export class Q_shadow_up extends table('q_shadow_up', 'q_modelID', {
  q_modelID: Str, // the family's model number, as the family's look table  numbers its models (the step family's look table lists cells instead)
  q_name: Str,
  q_ismax: Int, // whether this model is the top rank: 0 no, 1 yes
  q_up_figure_level: Int,
  q_level_max: Int,
  q_up_gold_num: Int,
  q_up_item_id: To('q_item'),
  q_up_item_num: Int,
  q_isreset: Int, // whether the blessing value is reset at a set time: 0 no, 1 yes
  q_up_num_min: Int,
  q_up_num_max: Int,
  q_up_probability: Int,
  q_up_clientshow_rate: Int,
  q_blessnum_min: Int,
  q_blessnum_max: Int,
  q_blessnum_limit: Int,
  q_up_fail_addexp: Int,
  q_notice: Int, // whether a success is announced to the whole server: 0 no, 1 yes
  q_shop_data: Str, // shop entry numbers for buying the material automatically with ingots during an advance: a list of two, [bound-ingot entry, ingot entry]
  q_replace_item: Str, // items that may stand in for the advance material: a list of item ids, [item id, item id]
  q_return_item: To('q_item'),
  q_intensify_item: Str, // caps on the use of enhancement items: a list of pairs, [[item id, cap], [item id, cap]]
  q_remove: Str,
}) {}
export class Q_godevil_up extends table('q_godevil_up', 'q_modelID', {
  q_modelID: Str, // the family's model number, as the family's look table  numbers its models (the step family's look table lists cells instead)
  q_name: Str,
  q_ismax: Int, // whether this model is the top rank: 0 no, 1 yes
  q_up_figure_level: Int,
  q_level_max: Int,
  q_up_gold_num: Int,
  q_up_item_id: To('q_item'),
  q_up_item_num: Int,
  q_isreset: Int, // whether the blessing value is reset at a set time: 0 no, 1 yes
  q_up_num_min: Int,
  q_up_num_max: Int,
  q_up_probability: Int,
  q_up_clientshow_rate: Int,
  q_blessnum_min: Int,
  q_blessnum_max: Int,
  q_blessnum_limit: Int,
  q_up_fail_addexp: Int,
  q_notice: Int, // whether a success is announced to the whole server: 0 no, 1 yes
  q_shop_data: Str, // shop entry numbers for buying the material automatically with ingots during an advance: a list of two, [bound-ingot entry, ingot entry]
  q_replace_item: Str, // items that may stand in for the advance material: a list of item ids, [item id, item id]
  q_return_item: To('q_item'),
  q_intensify_item: Str, // caps on the use of enhancement items: a list of pairs, [[item id, cap], [item id, cap]]
  q_title_place: Str,
  q_up_place: Int,
}) {}
export class Q_wing_up extends table('q_wing_up', 'q_modelID', { q_modelID: Int, ...advance, q_super_up: Int }) {}
