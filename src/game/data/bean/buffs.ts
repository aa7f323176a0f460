import { Int, ServerOnly, Str } from '#engine/net/codec';
import { table } from '../table';

/** One model of buff. */
export class Q_buff extends table('q_buff', 'q_buff_id', {
  q_buff_id: Int, // its icons are in res/ui/icon/buff/<number>
  q_buff_name: Str,
  q_effect_prompt: ServerOnly(Str), // told to the target
  q_target: ServerOnly(Int), // self, target, both, self and team, or master
  q_user_prompt: ServerOnly(Str), // told to the caster
  q_cast_type: Int, // 0 hides it
  q_effect_type: ServerOnly(Int), // neutral, good, bad, or not stopped by the inner-force shield
  q_show_type: Int, // 2 if its icon goes when it ends
  q_clear_type: ServerOnly(Int), // whether it can be cleansed
  q_action_type: Int, // kind of effect; 907 and 910 are shields
  q_trigger_prob: ServerOnly(Int), // chance of getting it, in ten-thousandths
  q_effect_value: ServerOnly(Int), // may be below 0; of a shield the damage that each hit does to it
  q_effect_ratio: ServerOnly(Int), // ten-thousandths; may be below 0
  q_effect_time: ServerOnly(Int), // seconds; -1 for ever
  q_effect_maxvalue: Int, // what it can give in all; of a shield what it holds
  q_effect_cooldown: ServerOnly(Int), // ms between its effects
  q_overlay: Int, // 1 if a new one replaces the old
  q_overlay_maxcount: ServerOnly(Int), // how many add up; -1 without limit
  q_replace_type: ServerOnly(Int), // group of buffs that replace each other
  q_replace_level: ServerOnly(Int), // level within that group
  q_effect_dieordown_clear: ServerOnly(Int), // whether it ends when its holder dies, leaves or changes the map
  q_user_dieordown_clear: ServerOnly(Int), // whether it ends when its caster dies or leaves
  q_small_ico: ServerOnly(Str), // number of the effect when it is gained
  q_ico: ServerOnly(Str), // icon
  q_swf: ServerOnly(Str), // animation on its holder
  q_tips: ServerOnly(Str), // description, with markup
  q_attribute: ServerOnly(Str), // attributes that it adds
  q_Bonus_skill: ServerOnly(Str), // skills that it works with
  q_Line_time: ServerOnly(Int), // whether its time runs while the player is away
  q_trigger_probability: ServerOnly(Int), // chance of acting, in ten-thousandths
  q_vip_bonus: ServerOnly(Int), // whether VIPs hold it longer
  q_script_id: ServerOnly(Int), // number of the server's script
  q_target_type: ServerOnly(Int), // 1 players
  q_colour: ServerOnly(Int), // whether it tints its holder
  q_fihgt: ServerOnly(Int), // whether it counts in combat power
  q_other: ServerOnly(Str), // related skill
}) {}
