import { Int, Str } from '#engine/net/codec';
import { table } from '../table';

/** One illusion look. */
export class Q_illusion extends table('q_illusion', 'q_id', {
  q_id: Str, // the illusion type and the illusion id joined by "_" (type 102 and id 3 give 102_3). The illusion id is at most 127
  q_name: Str,
  q_need_id: Int, // the illusion id that must be owned before this one is offered; 0 when none
  q_order: Int, // place in the illusion screens, ascending; -1 keeps the row out of them
  q_type: Int,
  q_show_player: Int, // whether other players see it: 0 no, 1 yes
  q_head: Int, // number of the head icon
  q_show: Int, // number of the resource that shows the look in the scene and in the screens
  q_activate_type: Int, // how it is activated: 1 by recharge (first charge), 2 by VIP level, 3 by item, 4 by task
  q_activate_need: Str,
  q_skill: Int, // the skill that the illusion activates; 0 when none
  q_item_use: Str, // attribute pills that the illusion can take, a pair list
  q_attribute: Str, // the illusion's attributes, an attribute text
}) {}

/** One divine weapon. */
export class Q_godarms_base extends table('q_godarms_base', 'q_id', {
  q_id: Int, // the divine weapon, 1 to 4
  q_item_cost: Str, // the materials that raise the weapon, a pair list [[itemId, number], ...] in the order the page shows them
  q_skill_activate: Str, // the weapon's skills, a list [[level, skillId], ...]: each skill unlocks at that weapon level
  q_name: Int, // number of the art lettering of the name
  q_show: Int, // number of the weapon's animation
  q_name_word: Str,
}) {}

/** One level of a divine weapon. */
export class Q_godarms_up extends table('q_godarms_up', 'q_modelID', {
  q_modelID: Str, // the weapon id and the level joined by "_" (weapon 2 at level 15 gives 2_15)
  q_id: Int,
  q_star: Int,
  q_top: Int, // 1 on the weapon's highest level
  q_exp: Int,
  q_attribute: Str, // the weapon's attributes at this level, an attribute text
}) {}

/** One fashion. */
export class Q_fashion extends table('q_fashion', 'q_id', {
  q_id: Int, // the fashion id. Ids 1 to 100 are role fashions and ids above 100 weapon fashions in the fashion window
  q_type: Int, // 1 role fashion, 2 weapon fashion, 3 armour
  q_name: Str,
  q_name_show: Int, // number of the art lettering of the name
  q_item_show: Int, // number of the icon
  q_art: Str, // number of the resource; the scene effect and the screen image share it
  q_introduce: Str,
  q_activate: Str, // activation conditions, a list [[kind, target], ...]
  q_activate_item: Str, // the items that activate it, a pair list; empty for fashions without one
  q_time: Int, // how long one activation lasts, in seconds; -1 for permanent
  q_attribute: Str, // attributes that owning it gives, an attribute text; may be empty
  q_attribute_puton: Str, // attributes that wearing it gives, an attribute text
}) {}

/** One title over a player's head. */
export class Q_title extends table('q_title', 'q_id', {
  q_id: Int,
  q_subfield: Int, // the tab of the title screen that lists it, numbered from 1
  q_subfield_name: Str,
  q_web: Str,
  q_name: Str,
  q_art_type: Int, // how the title is drawn: 0 image, 1 effect
  q_art: Str,
  q_introduce: Str,
  q_activate: Str, // activation conditions, a list [[kind, target], ...]
  q_activate_item: Str, // the items that activate it, a pair list; empty when no item does
  q_time: Int, // how long one activation lasts, in seconds; -1 for permanent
  q_system_activity: Int,
  q_past_type: Int, // when an activity title expires: 1 each time the activity opens, 2 each time it ends
  q_is_mood: Int,
  q_exp: Int,
  q_attribute: Str, // the title's attributes, an attribute text
}) {}

/** One rank of head titles. */
export class Q_monicker extends table('q_monicker', 'q_level', {
  q_level: Int, // the rank, from 1; the head-title id that the server sends is this number
  q_name: Str,
  q_introduce: Str,
  q_fighting_capacity: Int,
  q_activate_item: Str,
  q_attribute: Str, // the rank's attributes, an attribute text
}) {}
