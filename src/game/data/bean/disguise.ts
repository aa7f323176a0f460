import { Int, Str, To } from '#engine/net/codec';
import { table } from '../table';

/** One disguise. */
export class Q_disguise extends table('q_disguise', 'q_id', {
  q_id: Int, // disguise id, 1 to 127 at most
  q_name: Str,
  q_order: Int, // place in the disguise screen's list, ascending; -1 hides the row
  q_hefu: Int,
  q_type: Int, // disguise kind; 1 = disguise
  q_change: Int,
  q_job: Int, // job that may use it: 0 any, 1 male, 2 female
  q_activate_mark: Int, // number of the art of the activation mark
  q_head: Int, // number of the head picture
  q_show: Int, // number of the body model
  q_activate_type: Int, // activation kind: 1 recharge (first charge), 2 VIP level, 3 item, 4 main task
  q_activate_need: Str,
  q_skill: Int,
  q_attribute: Str, // base attributes that activation grants (attribute text)
}) {}

/** A star of a disguise. */
export class Q_disguise_upgrade extends table('q_disguise_upgrade', 'q_indexes', {
  q_indexes: Str,
  q_id: Int,
  q_level: Int,
  q_star: Int,
  q_max: Int, // full flag: 0 no, 1 yes
  q_default: Int, // head quality: 1 green, 2 blue, 3 purple, 4 orange, 5 red
  q_item_upgrade: To('q_item'),
  q_item_num: Int,
  q_probability: Int, // success chance in ten-thousandths (5000 = 50 %)
  q_skill: Int,
  q_skill_int: Str, // skill description text
  q_attribute: Str, // attributes that the step adds (attribute text)
}) {}

/** A rank of disguises. */
export class Q_disguise_advance extends table('q_disguise_advance', 'q_indexes', {
  q_indexes: Str,
  q_id: Int,
  q_level: Int,
  q_max: Int,
  q_default: Int, // head quality: 1 green, 2 blue, 3 purple, 4 orange, 5 red
  q_item_upgrade: To('q_item'),
  q_item_num: Int,
  q_attribute: Str, // attributes of the rank (attribute text)
  q_skill: Int,
  q_skill_int: Str, // skill description text
}) {}
