import { Int, RowKey, Str } from '#engine/net/codec';
import { table } from '../table';

/** One quest of the main story's chapters. */
export class Q_task_main extends table('q_task_main', 'q_taskid', {
  q_chapter: Int,
  q_chapter_name: Str,
  q_taskid: Int,
  q_name: Str,
  q_finsh_type: Int, // handed in: 1 by itself, 2 at an NPC
  q_task_type: Int, // 1 talk, 2 kill, 3 kill for an item, 4 gather, 5 carry an item, 6 progress bar, 7 rename
  q_task_desc: Str, // with markup that leads to places and NPCs
  q_start_chat: Str, // words when it is taken
  q_task_desc2: Str, // the same in the list of quests
  q_endnpc: RowKey('q_npc'), // where it is handed in
  q_end_need_goods: Str, // item_count_link;...
  q_end_need_killmonster: Str, // monster_count_link;...
  q_end_need_achieve: Str, // achievement_link;...
  q_end_resume_goods: Str, // item_count;...: taken at the end
  q_next_task: RowKey('q_task_main'), // follows by itself
  q_accept_needmingrade: Int, // character level that it needs
  q_rewards_achieve: Str, // achievement;achievement;...
  q_rewards_exp: Int,
  q_rewards_coin: Int, // copper
  q_rewards_zq: Int, // true energy
  q_rewards_exploit: Int, // merit
  q_rewards_prestige: Int,
  q_rewards_bindYuanBao: Int,
  q_rewards_goods: Str, // item_count_sex_strengthening_attribute|ratio,...;...: "!" before one leaves it unbound
  q_taskfinlishboss: RowKey('q_monster'), // comes when it is taken
  q_ispromp: Int, // 1 if a quest that is handed in by itself opens its window
  q_end_need_horselevel: Int, // mount's rank
  q_end_need_conquertaskcount: Int, // bounties to complete
  q_end_need_dailytaskcount: Int, // daily quests to complete
  q_rewards_pet: Int, // pet
  q_task_brush_monid: RowKey('q_monster'), // boss of the story
  q_brush_mon_map: RowKey('q_map'), // where its monsters come
  q_brush_mon_xy: Str, // places there
  q_acc_show: Str, // NPCs that appear when it is taken
  q_acc_hide: Str, // NPCs that disappear when it is taken
  q_end_show: Str, // NPCs that appear when it is completed
  q_end_hide: Str, // NPCs that disappear when it is completed
  q_end_needaction: Int, // 1 if completing it takes an action
  q_rewards_scrpt: Int, // number of the server's script
  q_accomplish_show: Str, // appears when its targets are reached
  q_accomplish_hide: Str, // disappears when its targets are reached
  q_collection_target: RowKey('q_npc'), // gathered from
  q_end_show_moster: Str, // monsters that appear when it is completed
}) {}

/** One bounty. */
export class Q_task_conquer extends table('q_task_conquer', 'q_id', {
  q_id: Int,
  q_mingrade: Int, // character levels that may take it
  q_maxgrade: Int,
  q_scroll_type: Int, // 0 white, 1 yellow, 2 green, 3 blue, 4 purple: easier and better paid
  q_image: Int, // number of its picture
  q_monstercount: Str, // monster_count_link
  q_accept_needAchieve: Str, // achievement;achievement;...
  q_accept_prompt: Str, // told when it is taken
  q_rewards_achieve: Str, // achievement;achievement;...
  q_rewards_exp: Int,
  q_rewards_coin: Int, // copper
  q_rewards_zq: Int, // true energy
  q_rewards_prestige: Int,
  q_rewards_bindyuanbao: Int,
  q_rewards_goods: Str, // chance_item,count,sex,bound,expiry,strengthening,attributes;...
  q_man_rewards_goods: Str, // for men: item_count_...
  q_women_rewards_goods: Str, // for women: item_count_...
  q_devour_able: Int, // 1 if another bounty may devour it
  q_devour_prop: Int, // part of its reward that is kept then
}) {}

/** What a daily quest asks. */
export class Q_task_daily_cond extends table('q_task_daily_cond', 'q_id', {
  q_id: Int,
  q_mingrade: Int, // character levels that may take it
  q_maxgrade: Int,
  q_end_needgoods: Str, // item_count_map_x_y;...
  q_end_needkillmonster: Str, // monster_count_map_x_y;...
  q_end_needachieve: Str, // achievement_link;...
  q_hard: Int, // difficulty
  q_resume_goods: Str, // item_count;...: taken at the end
}) {}

/** What a daily quest gives. */
export class Q_task_daily_rewards extends table('q_task_daily_rewards', 'q_id', {
  q_id: Int,
  q_mingrade: Int, // character levels that earn it
  q_maxgrade: Int,
  q_rich: Int, // how rich it is
  q_rewards_achieve: Str, // achievement;achievement;...
  q_rewards_exp: Int,
  q_rewards_coin: Int, // copper
  q_rewards_zq: Int, // true energy
  q_rewards_prestige: Int,
  q_rewards_bindyuanbao: Int,
  q_rewards_goods: Str, // item_count_sex_strengthening_attributes;...
}) {}

/** What daily quests give besides. */
export class Q_task_extra_rewards extends table('q_task_extra_rewards', 'q_id', {
  q_id: Int,
  q_mingrade: Int, // character levels that earn it
  q_maxgrade: Int,
  q_rewards_achieve: Str, // achievement;achievement;...
  q_rewards_exp: Int,
  q_rewards_coin: Int, // copper
  q_rewards_zq: Int, // true energy
  q_rewards_prestige: Int,
  q_rewards_bindyuanbao: Int,
  q_rewards_goods: Str, // item_count_sex_strengthening_attributes;...
}) {}

/** An entry of the guide to quests. */
export class Q_quest_guide extends table('q_quest_guide', 'q_id', {
  q_id: Int, // place in the list
  q_title: Int, // number of the title's picture
  q_des: Str,
  q_quest_id: Str, // [quest,quest,...]: the first decides when it is shown
  q_level: Str, // character level to reach
  q_item_show: Str, // kind_number: 1 gear, 2 mount, 3 ghost
  q_reward: Str,
}) {}
