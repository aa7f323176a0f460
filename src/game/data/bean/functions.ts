import { Int, RowKey, ServerOnly, Str } from '#engine/net/codec';
import { table } from '../table';

/**
 * One function that opens in the course of play. Needed for all functions: otherwise their buttons, tabs and pages are
 * missing.
 */
export class Q_newfunc extends table('q_newfunc', 'q_id', {
  // 100 * group + number. The tabs of the mount, the light weapon, the talisman and the book boy's mount need 3001, 3002,
  // 3003 and 3005
  q_id: Int,
  q_string_name: Str,
  q_main_type: ServerOnly(Str), // group
  q_level: Int, // character level
  q_need_taskid: RowKey('q_mission_base'), // main quest, or any later one, that must be finished
  q_hefu: Int, // server merges
  q_kaifu: Int, // days since the server opened
  // shown when it opens: 0 nothing, 1 cue and screen, 2 model, 3 cue, 4 model and screen, 5 reminder to save
  q_show_panel: Int,
  q_info: Str, // description, with markup
  // icon;name icon;model: files of other/xingongnengkaiqi/image/tubiao/ and the model's number. The list 变强 has the
  // same icons, so functions that open silently need one, too: without it, 1.png is shown
  q_img_url: Str,
}) {}

/** One notice of a function to come; the first that holds is shown. */
export class Q_newfuc_hint extends table('q_newfuc_hint', 'q_id', {
  q_id: Int, // place in that order
  q_target: RowKey('q_newfunc'),
  q_show_begin: Str, // 1_level or 2_task: from when on
  q_name_res: ServerOnly(Str), // lettering: 1 advancement, 2 claim
  q_head_res: ServerOnly(Str), // picture
  q_word_show: ServerOnly(Str), // lettering
  q_capacity: ServerOnly(Int), // combat power that the function brings
  q_attribute: ServerOnly(Str), // attributes that it brings
  q_skill: ServerOnly(Str), // skill that it brings
  q_introduce: ServerOnly(Str),
}) {}
