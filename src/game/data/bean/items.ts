import { Int, Str, To } from '#engine/net/codec';
import { table } from '../table';

/** One model of item. */
export class Q_item extends table('q_item', 'q_id', {
  q_id: Int,
  q_name: Str,
  q_type: Int,
  q_rank: Int,
  q_location: Int, // sub-type code: for gems and refine stones the stone's attribute kind
  q_job: Int, // who may wear it: 0 anyone, 1 male roles, 2 female roles
  q_bind: Int, // bind rule: 0 not bound, 1 bound when obtained, 2 bound when used
  q_max: Int, // largest stack (0 and 1 both mean not stackable; at most 9999)
  q_sell: Int,
  q_sell_price: Int,
  q_sell_confirm: Int, // ask before selling: 0 no, 1 yes
  q_recycle: Int, // price to buy it back from the recent-sales list
  q_drop: Int, // may be thrown away: 0 no, 1 yes
  q_drop_confirm: Int, // ask before throwing away: 0 no, 1 yes
  q_shortcut: Int, // may be placed on the item quick bar: 0 no, 1 yes
  q_kind: Int,
  q_level: Int,
  q_max_strengthen: Int, // highest strengthening level; 0 or less means the item cannot be strengthened
  q_cooldown: Int, // use cool-down in milliseconds
  q_cooldown_level: Int,
  q_cooldown_type: Int, // length in milliseconds of the shared cool-down of the group
  q_script: Int, // number of the script that a use runs
  q_skill: Int,
  q_gift: Int, // number of the gift pack that a use opens
  q_notice: Int,
  q_log: Int, // record its output and use in the logs: 0 no, 1 yes
  q_default: Int, // quality and name colour: 0 white, 1 green, 2 blue, 3 purple, 4 orange, 5 red, 6 pink
  q_append: Str,
  q_describe: Str, // description text (may hold markup), shown in tips
  q_tiny_icon: Int, // icon number: the icon is "itemicon/" + number + ".png"; 0 means no icon of its own
  q_auto_use: Int, // 1: the item is used as soon as it enters the bag
  q_whether_batch: Int, // 1 or more: the item may be used several at a time
  q_save_warehouse: Int, // may be stored in the warehouse: 0 yes, 1 no (inverted)
  q_item_limit: Int,
  q_output: Str, // text telling where the item comes from, shown in tips
  q_crossUse: Int, // where a use takes effect: 0 default, 1 cross server first, 2 both the home and the cross server
  q_drop_num: Int, // how many of it may drop when a player's bag is taken from (0 none)
  q_melt_num: Int, // melting value; 0 means it cannot be melted
  q_get_approach: Str, // the ways to obtain it, as a JSON array of way ids; the way-finder pop-up makes one button per id
}) {}

/** What an item grants. */
export class Q_item_simpact extends table('q_item_simpact', 'q_id', {
  q_id: Int,
  q_name: Str, // item name, unique across items
  q_buff: Str, // buff ids granted on use, separated by ";"
  q_attribute: Str,
  q_attributeRatios: Str,
  q_transfer: Int, // teleport scroll kind: 1 return to town, 2 random teleport, 3 fixed point of a map, 4 return to the guild
  q_transfer_map: To('q_map'),
  q_transfer_position: Str, // teleport points, a JSON array of [x, y] pairs
  q_magic: Str, // demonising or enchanting attributes as kind, attribute and value separated by vertical bars (kind 1 demonise, 2 enchant)
  q_group: Int, // the suit that the slot belongs to (slots 0 to 5 suit 1, 6 and 7 suit 2, 8 and 9 suit 3)
  q_isholy: Int, // holy equipment: 1 yes, 0 no
  q_hp_regain: Int,
  q_extraNum: Str, // weights of 0, 1, 2, 3 ... extra attribute lines, a JSON array
  q_extraAttributes: Str, // attributes that each extra line adds, in the loose object text of q_attribute
  q_strengthen: Str, // weights of the strengthening level 0, 1, 2 ... given to a dropped item, a JSON array
}) {}

/** When and at what price a cell of the bag or warehouse opens. */
export class Q_backpack_grid extends table('q_backpack_grid', 'q_backpack_q_grid', {
  q_backpack_q_grid: Str, // the key: system number, "_", cell number, both in decimal (for example the backpack's cell 61 is the key text 1_61)
  q_backpack: Int, // system: 1 backpack cell, 2 warehouse cell
  q_grid: Int, // cell number
  q_time: Int, // seconds after which the cell opens by itself
  q_cost: Int,
  q_exp: Int,
}) {}
