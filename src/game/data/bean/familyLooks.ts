import { Int, RowKey, Str } from '#engine/net/codec';
import { table } from '../table';

/** What every family says of a look. */
const lookColumns = {
  q_id: Int,
  q_name: Str,
  q_name_color: Str, // may hold markup
  q_name_artistic: Int, // number of the lettering of its name
  q_hit: Int, // 1 if it can be attacked
  q_hp_lose: Int, // HP that attacks can take from it, a point each
  q_head_ico_id: Int, // number of its head icon
  q_panel_show_id: Int, // number of its figure in screens
  q_scene_show_id: Int, // number of its figure in the scene
  q_effect: Int, // number of its effect
  q_introduce: Str,
};

/** A look that brings a skill. */
const skilledLookColumns = { ...lookColumns, q_skill: RowKey('q_skill_public') };

/** A look that is raised by stars. */
const starredLookColumns = {
  q_modelID: Int,
  q_name: Str,
  q_name_color: Str, // may hold markup
  q_scene_show_id: Int, // number of its figure in the scene
  q_panel_show_id: Int, // number of its figure in screens
  q_head_ico_id: Int, // number of its head icon
  q_introduce: Str,
  q_level_max: Int, // most stars
  q_level_initial: Int, // stars at first
  q_activate_soul_need: Int, // soul fragments that activate it
  q_up_soul_need: Str, // count|count|count|count: soul fragments for stars 2 to 5
  q_soulID: Int, // its soul fragment
};

/** One look of a mount. */
export class Q_horse extends table('q_horse', 'q_id', {
  q_id: Int, // 100 * q_modelID + q_transformation_id
  q_modelID: Int, // number of the mount
  q_transformation_id: Int, // number of the look; 1 is the usual one
  q_name: Str,
  q_name_color: Str, // may hold markup
  q_name_artistic: Int, // number of the lettering of its name
  q_is_ridingwar: Int, // 1 if players can fight on it
  q_head_ico_id: Int, // number of its head icon
  q_panel_show_id: Int, // number of its figure in screens
  q_scene_show_id: Int, // number of its figure in the scene
  q_huf_wirkung: Int, // number of the light at its hooves
  q_introduce: Str,
  q_output: Str, // how it is activated
  q_soulID: Int, // soul fragment that the look takes
  q_soul_num: Int, // how many of them
  q_skill: RowKey('q_skill_public'), // learnt with it
  q_skill_own: RowKey('q_skill_public'), // its own
}) {}

/** One look of a rider. */
export class Q_weaponride extends table('q_weaponride', 'q_id', {
  q_id: Int, // 100 * q_modelID + q_transformation_id
  q_modelID: Int, // number of the rider
  q_transformation_id: Int, // number of the look; 1 is the usual one
  q_name: Str,
  q_name_color: Str, // may hold markup
  q_name_artistic: Int, // number of the lettering of its name
  q_is_riding: Int, // 1 if it helps only a mounted player
  q_buy_cost: Int, // gold
  q_time_last: Int, // seconds; -1 for ever
  q_head_ico_id: Int, // number of its head icon
  q_icon_drop_id: Int, // number of its icon on the ground
  q_panel_show_id: Int, // number of its figure in screens
  q_scene_show_id: Int, // number of its figure in the scene
  q_effect: Int, // number of its effect
  q_introduce: Str,
  q_guide: Str, // how it is activated; names of divine weapons open their tips
  q_soulID: Int, // soul fragment that refines it
  q_soul_num: Int, // how many of them
  q_skill: RowKey('q_skill_public'), // learnt with it
}) {}

/** One look of wings. */
export class Q_wing extends table('q_wing', 'q_id', {
  q_id: Int, // 100 * q_modelID + q_transformation_id
  q_modelID: Int, // number of the wings
  q_transformation_id: Int, // number of the look; 1 is the usual one
  q_name: Str,
  q_name_color: Str, // may hold markup
  q_name_artistic: Int, // number of the lettering of their name
  q_head_ico_id: Int, // number of their head icon
  q_panel_show_id: Int, // number of their figure in screens
  q_scene_show_id: Int, // number of their figure in the scene
  q_effect: Int, // number of their effect
  q_introduce: Str,
  q_skill: RowKey('q_skill_public'), // learnt with them
}) {}

/** One beauty companion; q_skill_own is her own skill. */
export class Q_beauty extends table('q_beauty', 'q_id', {
  ...skilledLookColumns,
  q_skill_own: RowKey('q_skill_public'),
}) {}

/** One belt. */
export class Q_belt extends table('q_belt', 'q_id', skilledLookColumns) {}

/** One cloak. */
export class Q_cloak extends table('q_cloak', 'q_id', skilledLookColumns) {}

/** One auspicious cloud. */
export class Q_cloud extends table('q_cloud', 'q_id', skilledLookColumns) {}

/** One light weapon. */
export class Q_guangwu extends table('q_guangwu', 'q_id', skilledLookColumns) {}

/** One angel pendant. */
export class Q_uangel extends table('q_uangel', 'q_id', skilledLookColumns) {}

/** One devil pendant. */
export class Q_udevil extends table('q_udevil', 'q_id', skilledLookColumns) {}

/** One evil butcher. */
export class Q_uetu extends table('q_uetu', 'q_id', skilledLookColumns) {}

/** One god burner. */
export class Q_ufenshen extends table('q_ufenshen', 'q_id', skilledLookColumns) {}

/** One fiend buddha. */
export class Q_ushafo extends table('q_ushafo', 'q_id', skilledLookColumns) {}

/** One savage slaughter. */
export class Q_uxionglu extends table('q_uxionglu', 'q_id', skilledLookColumns) {}

/** One flying mount. */
export class Q_flyhorse extends table('q_flyhorse', 'q_id', lookColumns) {}

/** One war seal. */
export class Q_godevil extends table('q_godevil', 'q_id', lookColumns) {}

/** One kylin palm. */
export class Q_kylin extends table('q_kylin', 'q_id', lookColumns) {}

/** One demon possession. */
export class Q_magic extends table('q_magic', 'q_id', lookColumns) {}

/** One shadow. */
export class Q_shadow extends table('q_shadow', 'q_id', lookColumns) {}

/** One divine weapon. */
export class Q_magical extends table('q_magical', 'q_modelID', starredLookColumns) {}

/** One demon form. */
export class Q_morph extends table('q_morph', 'q_modelID', starredLookColumns) {}

/** What a cell makes. */
export class Q_step extends table('q_step', 'q_id', {
  q_id: Int, // the cell
  q_reward: Str, // items
}) {}
