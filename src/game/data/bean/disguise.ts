import { Int, RowKey, ServerOnly, Str } from '#engine/net/codec';
import { table } from '../table';

/** One disguise. */
export class Q_disguise extends table('q_disguise', 'q_id', {
  q_id: Int, // up to 127
  q_name: Str,
  q_order: Int, // place in the list; -1 hides it
  q_hefu: ServerOnly(Int), // server merges before it is shown
  q_type: ServerOnly(Int), // 1 for a disguise
  q_change: ServerOnly(RowKey('q_disguise')), // what it becomes when the job changes
  q_job: ServerOnly(Int), // 0 anybody, 1 men, 2 women
  q_activate_mark: ServerOnly(Int), // number of the mark's picture
  q_head: Int, // other/head/yirong/<number>.png, other/ziyuanxian/yirongtouxiang/<number>.png
  // number of its figure in res/animation/player, of that in windows in res/animation/effect/ui/roleshow/player, and of
  // its card other/outfits/<number>.png
  q_show: Int,
  q_activate_type: Int, // activated by: 1 first recharge, 2 VIP level, 3 item, 4 main quest
  q_activate_need: Str, // text, VIP level, [item,count] or quest, as q_activate_type says
  q_skill: RowKey('q_skill_public'),
  q_attribute: Str, // {attribute:value,...,}: for having it; the last comma matters
}) {}

/** One star of a disguise: what it costs and adds. */
export class Q_disguise_upgrade extends table('q_disguise_upgrade', 'q_indexes', {
  q_indexes: Str, // q_id, q_level and q_star: 12_4_8; ranks from 1, stars 0 to 10
  q_id: ServerOnly(RowKey('q_disguise')),
  q_level: Int, // rank
  q_star: ServerOnly(Int), // 0 is the step into the rank
  q_max: ServerOnly(Int), // 1 at the top
  q_default: ServerOnly(Int), // colour of the head: 1 green, 2 blue, 3 purple, 4 orange, 5 red
  q_item_upgrade: RowKey('q_item'),
  q_item_num: Int,
  q_probability: Int, // ten-thousandths
  q_skill: ServerOnly(Int), // level of the disguise's skill
  q_skill_int: ServerOnly(Str), // description of the skill
  q_attribute: Str, // {attribute:value,...,}: what this star adds; the last comma matters
}) {}

/** One rank of a disguise. */
export class Q_disguise_advance extends table('q_disguise_advance', 'q_indexes', {
  q_indexes: Str, // q_id and q_level
  q_id: ServerOnly(RowKey('q_disguise')),
  q_level: ServerOnly(Int), // rank
  q_max: ServerOnly(Int), // 1 at the top
  q_default: ServerOnly(Int), // colour of the head: 1 green, 2 blue, 3 purple, 4 orange, 5 red
  q_item_upgrade: ServerOnly(RowKey('q_item')),
  q_item_num: ServerOnly(Int),
  q_attribute: Str, // {attribute:value,...,}; the last comma matters
  q_skill: Int, // level of the disguise's skill
  q_skill_int: ServerOnly(Str), // description of the skill
}) {}
