import { Int, Str } from '#engine/net/codec';
import { table } from '../table';

/** One model of buff. */
export class Q_buff extends table('q_buff', 'q_buff_id', {
  q_buff_id: Int,
  q_buff_name: Str,
  q_effect_prompt: Str, // told to the target
  q_target: Int, // self, target, both, self and team, or master
  q_user_prompt: Str, // told to the caster
  q_cast_type: Int, // 0 hides it
  q_effect_type: Int, // neutral, good, bad, or not stopped by the inner-force shield
  q_show_type: Int, // 2 if its icon goes when it ends
  q_clear_type: Int, // whether it can be cleansed
  q_action_type: Int, // kind of effect; 907 and 910 are shields
  q_trigger_prob: Int, // chance of getting it, in ten-thousandths
  q_effect_value: Int, // may be below 0; of a shield the damage that each hit does to it
  q_effect_ratio: Int, // ten-thousandths; may be below 0
  q_effect_time: Int, // seconds; -1 for ever
  q_effect_maxvalue: Int, // what it can give in all; of a shield what it holds
  q_effect_cooldown: Int, // ms between its effects
  q_overlay: Int, // 1 if a new one replaces the old
  q_overlay_maxcount: Int, // how many add up; -1 without limit
  q_replace_type: Int, // group of buffs that replace each other
  q_replace_level: Int, // level within that group
  q_effect_dieordown_clear: Int, // whether it ends when its holder dies, leaves or changes the map
  q_user_dieordown_clear: Int, // whether it ends when its caster dies or leaves
  q_small_ico: Str, // number of the effect when it is gained
  q_ico: Str, // icon
  q_swf: Str, // animation on its holder
  q_tips: Str, // description, with markup
  q_attribute: Str, // attributes that it adds
  q_Bonus_skill: Str, // skills that it works with
  q_Line_time: Int, // whether its time runs while the player is away
  q_trigger_probability: Int, // chance of acting, in ten-thousandths
  q_vip_bonus: Int, // whether VIPs hold it longer
  q_script_id: Int, // number of the server's script
  q_target_type: Int, // 1 players
  q_colour: Int, // whether it tints its holder
  q_fihgt: Int, // whether it counts in combat power
  q_other: Str, // related skill
}) {}
