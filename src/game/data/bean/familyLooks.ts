import { Int, Str } from '#engine/net/codec';
import { table } from '../table';

/** What one model of a family looks like. */
const look = {
  q_id: Int,
  q_name: Str,
  q_name_color: Str, // the colour of the name; the cell may hold HTML-style colour markup
  q_name_artistic: Int, // number of the art lettering that shows the name in the family's screen
  q_hit: Int, // whether the model can be attacked: 0 no, 1 yes
  q_hp_lose: Int,
  q_head_ico_id: Int, // resource number of its head icon
  q_panel_show_id: Int, // resource number of the model shown in screens
  q_scene_show_id: Int, // resource number of the model shown in the scene
  q_effect: Int,
  q_introduce: Str,
};

export class Q_horse extends table('q_horse', 'q_id', {
  q_id: Int, // mount number times 100 plus transformation number
  q_modelID: Int,
  q_transformation_id: Int, // the number of this transformation (an alternative look of the mount); 1 is the default look
  q_name: Str,
  q_name_color: Str,
  q_name_artistic: Int,
  q_is_ridingwar: Int, // whether fighting while mounted is allowed: 0 no, 1 yes
  q_head_ico_id: Int, // head icon resource number
  q_panel_show_id: Int, // model resource number in screens
  q_scene_show_id: Int, // model resource number in the scene
  q_huf_wirkung: Int, // resource of the light effect at the hooves in the scene
  q_introduce: Str,
  q_output: Str,
  q_soulID: Int,
  q_soul_num: Int,
  q_skill: Int,
  q_skill_own: Int,
}) {}
export class Q_weaponride extends table('q_weaponride', 'q_id', {
  q_id: Int, // rider number times 100 plus transformation number
  q_modelID: Int,
  q_transformation_id: Int, // the number of this transformation; 1 is the default look
  q_name: Str,
  q_name_color: Str,
  q_name_artistic: Int,
  q_is_riding: Int, // whether its attribute bonus needs the player to be riding the mount: 0 no, 1 yes
  q_buy_cost: Int,
  q_time_last: Int, // how long it lasts, in seconds; -1 means for ever
  q_head_ico_id: Int, // head icon resource number
  q_icon_drop_id: Int, // resource number of the icon shown while it lies dropped in the scene
  q_panel_show_id: Int, // model resource number in screens
  q_scene_show_id: Int, // model resource number in the scene
  q_effect: Int, // effect resource number
  q_introduce: Str,
  q_guide: Str, // how the rider is activated; a divine-weapon name in the text is shown underlined and opens its tip
  q_soulID: Int,
  q_soul_num: Int,
  q_skill: Int,
}) {}
export class Q_belt extends table('q_belt', 'q_id', { ...look, q_skill: Int }) {}
export class Q_cloak extends table('q_cloak', 'q_id', { ...look, q_skill: Int }) {}
export class Q_cloud extends table('q_cloud', 'q_id', { ...look, q_skill: Int }) {}
export class Q_guangwu extends table('q_guangwu', 'q_id', { ...look, q_skill: Int }) {}
export class Q_uangel extends table('q_uangel', 'q_id', { ...look, q_skill: Int }) {}
export class Q_udevil extends table('q_udevil', 'q_id', { ...look, q_skill: Int }) {}
export class Q_uetu extends table('q_uetu', 'q_id', { ...look, q_skill: Int }) {}
export class Q_ufenshen extends table('q_ufenshen', 'q_id', { ...look, q_skill: Int }) {}
export class Q_ushafo extends table('q_ushafo', 'q_id', { ...look, q_skill: Int }) {}
export class Q_uxionglu extends table('q_uxionglu', 'q_id', { ...look, q_skill: Int }) {}
export class Q_flyhorse extends table('q_flyhorse', 'q_id', { ...look }) {}
export class Q_godevil extends table('q_godevil', 'q_id', { ...look }) {}
export class Q_kylin extends table('q_kylin', 'q_id', { ...look }) {}
export class Q_magic extends table('q_magic', 'q_id', { ...look }) {}
export class Q_shadow extends table('q_shadow', 'q_id', { ...look }) {}
export class Q_beauty extends table('q_beauty', 'q_id', { ...look, q_skill: Int, q_skill_own: Int }) {}
export class Q_magical extends table('q_magical', 'q_modelID', {
  q_modelID: Int,
  q_name: Str,
  q_name_color: Str,
  q_scene_show_id: Int, // model resource number in the scene
  q_panel_show_id: Int, // model resource number in screens
  q_head_ico_id: Int, // head icon resource number
  q_introduce: Str,
  q_level_max: Int,
  q_level_initial: Int,
  q_activate_soul_need: Int,
  q_up_soul_need: Str, // soul fragments for activation and star raising, as the counts needed to reach star 2, star 3, star 4 and star 5, in that order, separated by "|"
  q_soulID: Int,
}) {}
export class Q_morph extends table('q_morph', 'q_modelID', {
  q_modelID: Int,
  q_name: Str,
  q_name_color: Str,
  q_scene_show_id: Int, // model resource number in the scene
  q_panel_show_id: Int, // model resource number in screens
  q_head_ico_id: Int, // head icon resource number
  q_introduce: Str,
  q_level_max: Int,
  q_level_initial: Int,
  q_activate_soul_need: Int,
  q_up_soul_need: Str, // soul fragments for activation and star raising, as the counts needed to reach star 2, star 3, star 4 and star 5, in that order, separated by "|"
  q_soulID: Int,
}) {}
export class Q_wing extends table('q_wing', 'q_id', {
  q_id: Int, // wing number times 100 plus transformation number
  q_modelID: Int,
  q_transformation_id: Int, // 1 is the default look
  q_name: Str,
  q_name_color: Str, // the colour of the name; the cell may hold HTML-style colour markup
  q_name_artistic: Int, // number of the art lettering that shows the name in the family's screen
  q_head_ico_id: Int, // resource number of its head icon
  q_panel_show_id: Int, // resource number of the model shown in screens
  q_scene_show_id: Int, // resource number of the model shown in the scene
  q_effect: Int,
  q_introduce: Str,
  q_skill: Int,
}) {}
export class Q_step extends table('q_step', 'q_id', {
  q_id: Int, // cell number
  q_reward: Str, // items that the cell generates
}) {}
