import { Int, RowKey, ServerOnly, Str } from '#engine/net/codec';
import { table } from '../table';

/** One model of item. */
export class Q_item extends table('q_item', 'q_id', {
  // known by id: 101 renames the player, 102 and 116 add time for offline hunting, 103 opens the mystery box, 106 changes
  // the gender, 120 pays a better cart, 123 the treasure hunt, 1001 the wheel, 500101 strengthening; 130 to 138 show a
  // fixed gain of experience when they are opened; 508001 to 508999 are for divine weapons, 510101 to 510103 for light
  // wings, 511001 to 511010 and 511101 to 511110 for suits; a currency's row has its number in EnumMoney
  q_id: Int,
  q_name: Str, // up to nine characters; the part from a "_" on is not shown
  q_type: Int, // EnumItemType
  q_rank: Int, // a gem's level, a gear's grade (suits need 4), the rank that a growth line's gear needs
  q_location: Int, // gem, refine stone: attribute; material: 100 + growth line; script item: growth line; pill: 1
  q_job: Int, // who may wear it: 0 anyone, 1 male, 2 female
  q_bind: Int, // bound: 0 never, 1 when obtained, 2 when used
  q_max: ServerOnly(Int), // largest stack, up to 9999; 0 and 1 do not stack
  q_sell: ServerOnly(Int), // 1 if shops buy it
  q_sell_price: ServerOnly(Int), // what a shop pays
  q_sell_confirm: ServerOnly(Int), // 1 asks before selling
  q_recycle: ServerOnly(Int), // price of buying it back
  q_drop: ServerOnly(Int), // 1 if it may be thrown away
  q_drop_confirm: ServerOnly(Int), // 1 asks before throwing it away
  q_shortcut: ServerOnly(Int), // 1 if it may be placed on the quick bar
  // slot: 0 weapon, 1 clothes, 2 bracelet, 3 helmet, 4 leg guards, 5 shoes, 6 and 7 charms, 8 and 9 rings,
  // 10 to 13 treasures; a growth line's gear: 0 to 3
  q_kind: Int,
  q_level: Int, // character level that it needs; for a growth line's gear the line's rank
  q_max_strengthen: Int, // highest strengthening level; 0 if it cannot be strengthened
  q_cooldown: Int, // ms
  q_cooldown_level: Int, // group of items that cool down together
  q_cooldown_type: Int, // ms for which using one of the group blocks this item
  q_script: ServerOnly(Int), // number of the server's script
  q_skill: ServerOnly(RowKey('q_skill_public')), // learnt by using it
  q_gift: ServerOnly(RowKey('q_gift')), // opened by using it
  // told when it drops: 0 nobody; the player in 1 chat, 2 chat and top line; the server in 3 chat, 4 chat and top line
  q_notice: ServerOnly(Int),
  q_log: ServerOnly(Int), // 1 if the server logs where it comes from and goes
  q_default: Int, // quality: 0 white, 1 green, 2 blue, 3 purple, 4 orange, 5 red, 6 pink
  q_append: Str, // one line on what kind of thing it is
  q_describe: Str, // with markup; parts separated by "|", of which short descriptions show the first
  q_tiny_icon: Int, // itemicon/<number>.png; 0 for the default icon
  q_auto_use: Int, // 1 uses it as soon as it is obtained
  q_whether_batch: Int, // 1 if several may be used at once
  q_save_warehouse: ServerOnly(Int), // 0 if it may be stored in the warehouse, 1 if not
  q_item_limit: Int, // times that it may be used, before what levels add (pills, armour)
  q_output: Str, // where it comes from
  q_crossUse: ServerOnly(Int), // takes effect: 0 default, 1 on the cross server first, 2 on both servers
  q_drop_num: ServerOnly(Int), // how many a player may lose from the bag; 0 none
  q_melt_num: ServerOnly(Int), // melting value; 0 if it cannot be melted
  q_get_approach: Str, // [way, ...]: a button for each way to obtain it
}) {}

/** What an item gives to the player who wears or uses it. */
export class Q_item_simpact extends table('q_item_simpact', 'q_id', {
  q_id: RowKey('q_item'),
  q_name: ServerOnly(Str), // unique
  q_buff: ServerOnly(Str), // buff;buff;...
  q_attribute: Str, // {attribute:value,...}
  // {line:{attribute:ratio,...},...}: ten-thousandths; line 0 is the character, others growth lines
  q_attributeRatios: Str,
  q_transfer: ServerOnly(Int), // scroll leading 1 to town, 2 anywhere, 3 to a point of q_transfer_map, 4 to the guild
  q_transfer_map: ServerOnly(RowKey('q_map')),
  q_transfer_position: ServerOnly(Str), // [[x,y], ...]
  q_magic: ServerOnly(Str), // kind|attribute|value: kind 1 demonises, 2 enchants
  q_group: ServerOnly(Int), // suit of its slot: 1 for slots 0 to 5, 2 for 6 and 7, 3 for 8 and 9
  q_isholy: ServerOnly(Int), // 1 for divine gear
  q_hp_regain: ServerOnly(Int), // HP restored
  q_extraNum: ServerOnly(Str), // [weight, ...] of having 0, 1, 2, ... extra attributes
  q_extraAttributes: Str, // {attribute:value,...}: what each extra attribute adds
  q_strengthen: ServerOnly(Str), // [weight, ...] of dropping at strengthening level 0, 1, 2, ...
}) {}

/** When, and for how much, a cell of the bag or warehouse opens. */
export class Q_backpack_grid extends table('q_backpack_grid', 'q_backpack_q_grid', {
  q_backpack_q_grid: Str, // q_backpack and q_grid: 1_61
  q_backpack: Int, // 1 bag, 2 warehouse
  q_grid: Int, // number of the cell
  q_time: Int, // seconds until it opens by itself
  q_cost: Int, // gold that opens it at once
  q_exp: Int, // experience for opening it
}) {}
