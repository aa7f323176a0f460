import { Int, RowKey, ServerOnly, Str } from '#engine/net/codec';
import { table } from '../table';

/** One quest. */
export class Q_mission_base extends table('q_mission_base', 'q_mission_id', {
  // known by id: 10030 and 10072 lead into the dungeons 10001 and 10002, whatever the row says; side quests of
  // dungeons: from 60001 advancement, 61001 story, 62001 experience, 63001 tower
  q_mission_id: Int,
  q_name: Str, // the tracker shows a side quest's only with `sideQuestNames` or `interludes` in `q_extra`
  q_party_id: ServerOnly(Int), // chapter
  q_party_name: ServerOnly(Str), // name of the chapter
  q_mission_name: ServerOnly(Str), // second name; of an interlude with its scene, as the tracker shows it
  q_mission_mainType: Int, // 1 main, 2 daily, 3 guild, 4 bounty, 5 branch
  q_next_task: RowKey('q_mission_base'), // main quest, or part of an interlude, that follows by itself
  q_needLevel: Int, // character level that it needs
  q_needMission: ServerOnly(RowKey('q_mission_base')), // must be finished before
  // 1 talk, 2 kill, 3 kill for items, 4 gather, 5 use an item, 6 enter a dungeon, 7 clear a dungeon
  q_mission_type: Int,
  q_finish_information_int: ServerOnly(Int), // number to reach
  q_finish_information_str: Str, // target,count;target,count;...: monsters, gathered things, items or dungeons
  q_finish_iscollectitem: ServerOnly(Int), // whether the items are taken at the end
  q_finish_describe: Str, // text;text;...: one for each target
  q_pathing: Str, // map,x,y;map,x,y,target;...: cells; a talk needs it for the map, and takes the cell from its NPC
  // [[map,[move,[x,y],move,[x,y],...]], ...]: way in cells; move 0 walk, 1 jump, after dismounting 2 and 3
  q_coordinate: Str,
  q_reword_id: RowKey('q_mission_reword'),
  q_receive_mission: RowKey('q_mission_segment', Str), // where and with what words it is taken
  q_receive_bubble: ServerOnly(Str), // speech bubbles when it is taken
  q_undeal_mission: Str, // words while it runs; of a bounty the NPC where it goes on
  q_undeal_bubble: ServerOnly(Str), // speech bubbles while it runs
  q_deal_mission: Str, // row of q_mission_segment where it is handed in; of a bounty the NPC
  q_deal_bubble: ServerOnly(Str), // speech bubbles when it is handed in
  q_describe: Str, // with markup; told where q_deal_mission names no words
  q_acc_show_npc: ServerOnly(Str), // NPCs that appear when it is taken
  q_acc_hide_npc: ServerOnly(Str), // NPCs that disappear when it is taken
  q_end_show_npc: ServerOnly(Str), // NPCs that appear when it is completed
  q_end_hide_npc: ServerOnly(Str), // NPCs that disappear when it is completed
  q_accomplish_show_npc: ServerOnly(Str), // NPCs that appear when its targets are reached
  q_accomplish_hide_npc: ServerOnly(Str), // NPCs that disappear when its targets are reached
  q_drama_monster: ServerOnly(Str), // monsters that come when it is taken
  q_time_limit: ServerOnly(Int), // seconds; 0 for none
  q_group: ServerOnly(Int),
  q_accept: ServerOnly(Int), // times that it may be taken each period
  q_completions: Int, // times that it may be completed each period
  q_reset_period: ServerOnly(Int), // that period
  q_complete_more: ServerOnly(Int), // whether it may be completed again
  q_accept_more: ServerOnly(Int), // whether it may be taken again
  q_self_motion: ServerOnly(Int), // whether it completes by itself
  q_auto_next: ServerOnly(Int), // whether the next one is taken by itself
  q_auto_run: ServerOnly(Int), // whether the player walks there automatically
  q_npcword: ServerOnly(Int), // number of the lettering while the NPC talks
}) {}

/** The reward of a quest. */
export class Q_mission_reword extends table('q_mission_reword', 'q_reward_id', {
  q_reward_id: Int,
  q_reward: Str, // [{"mod":item,"num":count,"bind":0 or 1,"job":optional}, ...]
}) {}

/** What quests of a kind give at a character level. */
export class Q_mission_section extends table('q_mission_section', 'q_mission_lvsec', {
  q_mission_lvsec: Str, // level_kind_0: bounties at level 80 are 80_4_0
  q_mission_randomid: ServerOnly(Str), // quests of which one is drawn
  q_single_reward: Str, // [{"mod":item,"num":count,"bind":0 or 1}, ...]: for each quest
  q_sec_rewards: Str, // [{"mod":item,"num":count,"bind":0 or 1}, ...]: added to the last quest of the day
}) {}

/** Where a quest is taken or handed in, and what is said there. */
export class Q_mission_segment extends table('q_mission_segment', 'q_segment_id', {
  q_segment_id: Int,
  q_mission_npc: RowKey('q_npc'),
  q_npcTalk_information: Str, // what the NPC says
  q_palyerClickTalk: ServerOnly(Str), // what the player answers
}) {}

/** A speech bubble over an NPC. */
export class Q_mission_bubble extends table('q_mission_bubble', 'q_bubble_id', {
  q_bubble_id: Int,
  q_bubble_npc: RowKey('q_npc'),
  q_bubble_information: Str, // text
  q_map: Str, // map and cells where it appears
  q_kill_monster: Str, // monsters whose death lets it appear
  q_delay: Int, // until it appears
  q_disappear: Int, // how long it stays
  q_tween_time: Int, // how long it takes to appear
  q_layout: Int, // corner of the screen
}) {}
