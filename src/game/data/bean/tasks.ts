import { Int, Str, To } from '#engine/net/codec';
import { table } from '../table';

/** One task. */
export class Q_mission_base extends table('q_mission_base', 'q_mission_id', {
  q_mission_id: Int,
  q_name: Str,
  q_party_id: Int,
  q_party_name: Str,
  q_mission_name: Str,
  q_mission_mainType: Int,
  q_next_task: Int, // main task taken automatically after this one; 0 for none
  q_needLevel: Int, // character level needed to take the task; 0 for none
  q_needMission: Int, // task that must be finished first; 0 for none
  q_mission_type: Int,
  q_finish_information_int: Int,
  q_finish_information_str: Str,
  q_finish_iscollectitem: Int, // whether task items are taken back on completion
  q_finish_describe: Str,
  q_pathing: Str,
  q_coordinate: Str,
  q_reword_id: Int,
  q_receive_mission: Str,
  q_receive_bubble: Str,
  q_undeal_mission: Str,
  q_undeal_bubble: Str,
  q_deal_mission: Str,
  q_deal_bubble: Str,
  q_describe: Str,
  q_acc_show_npc: Str,
  q_acc_hide_npc: Str,
  q_end_show_npc: Str,
  q_end_hide_npc: Str,
  q_accomplish_show_npc: Str,
  q_accomplish_hide_npc: Str,
  q_drama_monster: Str,
  q_time_limit: Int, // time limit in seconds; 0 for none
  q_group: Int,
  q_accept: Int,
  q_completions: Int,
  q_reset_period: Int,
  q_complete_more: Int,
  q_accept_more: Int,
  q_self_motion: Int,
  q_auto_next: Int,
  q_auto_run: Int,
  q_npcword: Int, // art text id shown during NPC dialogue
}) {}

/** The reward of a task. */
export class Q_mission_reword extends table('q_mission_reword', 'q_reward_id', {
  q_reward_id: Int,
  q_reward: Str, // the task's rewards as an item list
}) {}

/** A band of levels of the daily tasks. */
export class Q_mission_section extends table('q_mission_section', 'q_mission_lvsec', {
  q_mission_lvsec: Str,
  q_mission_randomid: Str,
  q_single_reward: Str, // item list given for each task of this section
  q_sec_rewards: Str, // extra item list for the last task of the cycle
}) {}

/** A stage of a task. */
export class Q_mission_segment extends table('q_mission_segment', 'q_segment_id', {
  q_segment_id: Int,
  q_mission_npc: To('q_npc'),
  q_npcTalk_information: Str,
  q_palyerClickTalk: Str,
}) {}

/** A speech bubble over an NPC. */
export class Q_mission_bubble extends table('q_mission_bubble', 'q_bubble_id', {
  q_bubble_id: Int,
  q_bubble_npc: To('q_npc'),
  q_bubble_information: Str, // text
  q_map: Str, // map and cell area that triggers the bubble
  q_kill_monster: Str,
  q_delay: Int,
  q_disappear: Int,
  q_tween_time: Int,
  q_layout: Int,
}) {}
