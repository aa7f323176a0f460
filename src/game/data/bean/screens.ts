import { Int, Str } from '#engine/net/codec';
import { table } from '../table';

/** A piece of random names; a name is a surname, a piece of kind 2 and one of kind 3. */
export class Q_role_random_name extends table('q_role_random_name', 'q_id', {
  q_id: Int,
  q_type: Int, // 2 or 3; any other is a surname
  q_value: Str,
}) {}

/** How a kind of tip looks. */
export class Q_tipconfig extends table('q_tipconfig', 'tipsID', {
  tipsID: Str, // its name
  classID: Str, // class that draws it
  width: Int, // -1 for automatic
  heigth: Int, // -1 for automatic
  html: Str, // template
}) {}

/** One panel. */
export class Q_panel_data extends table('q_panel_data', 'q_id', {
  q_id: Int,
  q_panel_xml: Str, // layout
  q_panel_id: Str,
  q_explain: Str, // description and name
}) {}

/** A band of values and its ratio. */
export class Q_rangevalue extends table('q_rangevalue', 'q_id', {
  q_id: Int,
  q_floor: Int, // 0 to 100
  q_ceiling: Int, // 0 to 100
  q_ratio: Int,
  q_groupid: Int,
  dazuocof: Int, // added to meditation, in ten-thousandths
}) {}
