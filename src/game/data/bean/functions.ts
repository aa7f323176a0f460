import { Int, Str } from '#engine/net/codec';
import { table } from '../table';

/** One function that opens in the course of play. */
export class Q_newfunc extends table('q_newfunc', 'q_id', {
  q_id: Int, // function id: main group times 100 plus sub id
  q_string_name: Str,
  q_main_type: Str, // the group the function belongs to, as text
  q_level: Int, // lowest player level; 0 sets no level condition
  q_need_taskid: Int,
  q_hefu: Int, // number of server merges required; 0 sets none
  q_kaifu: Int, // number of days the server must have been open; 0 sets none
  q_show_panel: Int,
  q_info: Str,
  q_img_url: Str, // image references separated by "
}) {}

/** A notice of a function to come. */
export class Q_newfuc_hint extends table('q_newfuc_hint', 'q_id', {
  q_id: Int,
  q_target: Int,
  q_show_begin: Str,
  q_name_res: Str, // name art of the main-screen notice (1 advancement, 2 claim)
  q_head_res: Str,
  q_word_show: Str, // art-word resource
  q_capacity: Int,
  q_attribute: Str,
  q_skill: Str,
  q_introduce: Str,
}) {}
