import { Int, Str } from '#engine/net/codec';
import { table } from '../table';

/** One model of buff. */
export class Q_buff extends table('q_buff', 'q_buff_id', {
  q_buff_id: Int,
  q_buff_name: Str,
  q_effect_prompt: Str,
  q_target: Int,
  q_user_prompt: Str,
  q_cast_type: Int, // broadcast kind; 0 is a hidden buff
  q_effect_type: Int,
  q_show_type: Int,
  q_clear_type: Int,
  q_action_type: Int,
  q_trigger_prob: Int,
  q_effect_value: Int,
  q_effect_ratio: Int,
  q_effect_time: Int, // duration in seconds; -1 for permanent
  q_effect_maxvalue: Int,
  q_effect_cooldown: Int, // interval between repeated applications in milliseconds
  q_overlay: Int,
  q_overlay_maxcount: Int, // stack limit; -1 for none
  q_replace_type: Int,
  q_replace_level: Int,
  q_effect_dieordown_clear: Int,
  q_user_dieordown_clear: Int,
  q_small_ico: Str,
  q_ico: Str,
  q_swf: Str,
  q_tips: Str,
  q_attribute: Str,
  q_Bonus_skill: Str,
  q_Line_time: Int,
  q_trigger_probability: Int,
  q_vip_bonus: Int,
  q_script_id: Int,
  q_target_type: Int, // kind of target (1 players)
  q_colour: Int,
  q_fihgt: Int,
  q_other: Str,
}) {}
