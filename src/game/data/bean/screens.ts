import { Int, Str } from '#engine/net/codec';
import { table } from '../table';

/** Parts of random role names. */
export class Q_role_random_name extends table('q_role_random_name', 'q_id', {
  q_id: Int,
  q_type: Int, // kind of piece: 2 and 3 are the two given-name kinds; 1, and every value other than 2 and 3, is a surname
  q_value: Str, // the text of the piece
}) {}

/** Which class draws a tip. */
export class Q_tipconfig extends table('q_tipconfig', 'tipsID', {
  tipsID: Str,
  classID: Str,
  width: Int, // fixed width, -1 for automatic), heigth Int (fixed height, -1 for automatic), html String (markup template of the tip
  heigth: Int, // fixed height, -1 for automatic), html String (markup template of the tip
  html: Str,
}) {}

/** Where a panel stands. */
export class Q_panel_data extends table('q_panel_data', 'q_id', {
  q_id: Int,
  q_panel_xml: Str,
  q_panel_id: Str,
  q_explain: Str,
}) {}

/** A picture for a range of values. */
export class Q_rangevalue extends table('q_rangevalue', 'q_id', {
  q_id: Int,
  q_floor: Int, // lowest value, 0 to 100
  q_ceiling: Int, // highest value, 0 to 100
  q_ratio: Int,
  q_groupid: Int,
  dazuocof: Int,
}) {}
