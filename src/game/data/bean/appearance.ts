import { Int, RowKey, ServerOnly, Str } from '#engine/net/codec';
import { table } from '../table';

/** One look of a cloak, pet, mount, wing or king. */
export class Q_illusion extends table('q_illusion', 'q_id', {
  q_id: Str, // type_number: 102_3; numbers up to 127
  q_name: Str,
  q_need_id: Int, // number that must be owned before; 0 for none
  q_order: Int, // place in the list; -1 hides it
  q_type: Int, // 100 cloak, 101 mount, 102 pet, 103 wing, 104 king
  q_show_player: ServerOnly(Int), // 1 if others see it
  q_head: Int, // of a pet: other/ziyuanxian/chongwutouxiang/<number>.png
  // number of the figure: a pet's in res/animation/parts/chongwu; a cloak's in windows, in
  // res/animation/effect/ui/roleshow/part/pifeng, is 1000 * job + this. On the map, in res/animation/parts/pifeng, it
  // is 1000 * job + the cloak's number in q_id
  q_show: Int,
  q_activate_type: ServerOnly(Int), // activated by: 1 first recharge, 2 VIP level, 3 item, 4 quest
  q_activate_need: Str, // text, VIP level, [item,count] or quest, as q_activate_type says
  q_skill: RowKey('q_skill_public'),
  q_item_use: ServerOnly(Str), // [[item,count], ...]: pills that it may take
  q_attribute: Str, // {attribute:value,...}
}) {}

/** One divine weapon. */
export class Q_godarms_base extends table('q_godarms_base', 'q_id', {
  q_id: Int, // 1 to 4
  q_item_cost: Str, // [[item,number], ...]: what raises it
  q_skill_activate: Str, // [[level,skill], ...]: what it learns
  q_name: ServerOnly(Int), // number of the lettering of its name
  q_show: Int, // number of its animation in res/animation/effect/ui
  q_name_word: Str, // name
}) {}

/** One level of a divine weapon. */
export class Q_godarms_up extends table('q_godarms_up', 'q_modelID', {
  q_modelID: Str, // q_id and q_star: 2_15
  q_id: ServerOnly(RowKey('q_godarms_base')),
  q_star: ServerOnly(Int), // level
  q_top: ServerOnly(Int), // 1 at the top
  q_exp: Int, // experience to the next level
  q_attribute: Str, // {attribute:value,...}
}) {}

/** One outfit. */
export class Q_fashion extends table('q_fashion', 'q_id', {
  q_id: Int, // up to 100 clothes, above weapons
  q_type: ServerOnly(Int), // 1 clothes, 2 weapon, 3 armour
  q_name: Str, // may hold markup
  q_name_show: ServerOnly(Int), // number of the lettering of its name
  q_item_show: ServerOnly(Int), // number of its icon
  // clothes: the figure of job 1 in res/animation/player, and its card other/outfits/<number>.png; those of job 2 have
  // the next number. Weapons: the card other/outfits/weapon<number>.png, for job 2 weapon<number>-2.png; the figure in
  // res/animation/parts/fashion/weapon is 100 * job + this
  q_art: Str,
  q_introduce: Str, // where it comes from
  q_activate: ServerOnly(Str), // [[kind,target], ...]
  q_activate_item: Str, // [[item,count], ...]
  q_time: ServerOnly(Int), // seconds that it lasts; -1 for ever
  q_attribute: Str, // {attribute:value,...}: for owning it
  q_attribute_puton: ServerOnly(Str), // {attribute:value,...}: for wearing it
}) {}

/** One title over a player's head. */
export class Q_title extends table('q_title', 'q_id', {
  q_id: Int,
  q_subfield: Int, // tab, from 1
  q_subfield_name: Str, // name of the tab, in the tab's first row
  q_web: Str, // platforms that have it; only those of all platforms, with nothing here, are on the title screen
  q_name: Str, // with font colour markup
  q_art_type: Int, // 0 picture, 1 effect
  q_art: Str, // other/zhujiemian/chenghao/<text>.png, or the effect's name
  q_introduce: Str,
  q_activate: ServerOnly(Str), // [[kind,target], ...]
  q_activate_item: Str, // [[item,count], ...]
  q_time: ServerOnly(Int), // seconds that it lasts; -1 for ever
  q_system_activity: ServerOnly(RowKey('q_system_activity')), // that it belongs to
  q_past_type: ServerOnly(Int), // it ends each time that the activity: 1 opens, 2 ends
  q_is_mood: ServerOnly(Int), // whether it is a mood
  q_exp: ServerOnly(Int), // experience bonus in ten-thousandths
  q_attribute: Str, // {attribute:value,...}
}) {}

/** One rank of the head titles. */
export class Q_monicker extends table('q_monicker', 'q_level', {
  q_level: Int, // from 1; other/touxian/word/<number>.png
  q_name: ServerOnly(Str),
  q_introduce: ServerOnly(Str),
  q_fighting_capacity: Int, // combat power that it needs
  q_activate_item: Str, // [item,count] that it costs; [] for none
  q_attribute: Str, // {attribute:value,...}
}) {}
