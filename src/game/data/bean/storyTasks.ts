import { Int, Str } from '#engine/net/codec';
import { table } from '../table';

/** A part of a chapter of the main story. */
export class Q_task_main extends table('q_task_main', 'q_taskid', {
  q_chapter: Int,
  q_chapter_name: Str,
  q_taskid: Int,
  q_name: Str,
  q_finsh_type: Int, // hand-in kind: 1 automatic, 2 at an NPC
  q_task_type: Int, // task kind: 1 talk, 2 kill, 3 kill for a dropped item, 4 gather, 5 carry an item between NPCs, 6 progress bar with an effect, 7 rename
  q_task_desc: Str,
  q_start_chat: Str,
  q_task_desc2: Str,
  q_endnpc: Int,
  q_end_need_goods: Str, // items needed: item id, count and auto-walk link joined by "_", entries separated by ";"
  q_end_need_killmonster: Str, // monsters to kill: monster id, count and auto-walk link joined by "_", entries separated by ";"
  q_end_need_achieve: Str, // achievements needed: achievement id and auto-walk link joined by "_", entries separated by ";"
  q_end_resume_goods: Str, // items taken at hand-in: item id and count joined by "_", entries separated by ";"
  q_next_task: Int,
  q_accept_needmingrade: Int,
  q_rewards_achieve: Str, // achievements granted, ids separated by ";"
  q_rewards_exp: Int,
  q_rewards_coin: Int,
  q_rewards_zq: Int,
  q_rewards_exploit: Int,
  q_rewards_prestige: Int,
  q_rewards_bindYuanBao: Int,
  q_rewards_goods: Str,
  q_taskfinlishboss: Int,
  q_ispromp: Int, // 1 when an automatic task opens the hand-in window on completion
  q_end_need_horselevel: Int,
  q_end_need_conquertaskcount: Int,
  q_end_need_dailytaskcount: Int,
  q_rewards_pet: Int,
  q_task_brush_monid: Int,
  q_brush_mon_map: Int,
  q_brush_mon_xy: Str,
  q_acc_show: Str,
  q_acc_hide: Str,
  q_end_show: Str,
  q_end_hide: Str,
  q_end_needaction: Int, // 1 when completing needs an action, any other value not
  q_rewards_scrpt: Int,
  q_accomplish_show: Str,
  q_accomplish_hide: Str,
  q_collection_target: Int,
  q_end_show_moster: Str,
}) {}

/** One bounty task. */
export class Q_task_conquer extends table('q_task_conquer', 'q_id', {
  q_id: Int,
  q_mingrade: Int,
  q_maxgrade: Int,
  q_scroll_type: Int, // scroll colour 0 white, 1 yellow, 2 green, 3 blue, 4 purple (higher is easier and pays more)
  q_image: Int, // picture number
  q_monstercount: Str, // monsters to kill: monster id, count and auto-walk link joined by "_"
  q_accept_needAchieve: Str, // achievements needed to take the task, ids separated by ";"
  q_accept_prompt: Str,
  q_rewards_achieve: Str, // achievements granted, ids separated by ";"
  q_rewards_exp: Int,
  q_rewards_coin: Int,
  q_rewards_zq: Int,
  q_rewards_prestige: Int,
  q_rewards_bindyuanbao: Int,
  q_rewards_goods: Str,
  q_man_rewards_goods: Str, // item rewards for male characters, the same fields joined by "_"
  q_women_rewards_goods: Str, // item rewards for female characters, the same fields joined by "_"
  q_devour_able: Int, // 1 when another task may devour this one
  q_devour_prop: Int,
}) {}

/** A condition of the daily tasks. */
export class Q_task_daily_cond extends table('q_task_daily_cond', 'q_id', {
  q_id: Int,
  q_mingrade: Int,
  q_maxgrade: Int,
  q_end_needgoods: Str, // items needed: item id, count and an auto-walk link of map id, x and y, joined by "_", entries separated by ";"
  q_end_needkillmonster: Str,
  q_end_needachieve: Str, // achievements needed: id and auto-walk link joined by "_", separated by ";"
  q_hard: Int,
  q_resume_goods: Str, // items taken on completion: item id and count joined by "_", separated by ";"
}) {}

/** A reward of the daily tasks. */
export class Q_task_daily_rewards extends table('q_task_daily_rewards', 'q_id', {
  q_id: Int,
  q_mingrade: Int,
  q_maxgrade: Int,
  q_rich: Int,
  q_rewards_achieve: Str,
  q_rewards_exp: Int,
  q_rewards_coin: Int,
  q_rewards_zq: Int,
  q_rewards_prestige: Int,
  q_rewards_bindyuanbao: Int,
  q_rewards_goods: Str, // item rewards: item id, count, sex requirement, strengthen level and extra attributes joined by "_", entries separated by ";"
}) {}

/** What finishing all daily tasks adds. */
export class Q_task_extra_rewards extends table('q_task_extra_rewards', 'q_id', {
  q_id: Int,
  q_mingrade: Int,
  q_maxgrade: Int,
  q_rewards_achieve: Str,
  q_rewards_exp: Int,
  q_rewards_coin: Int,
  q_rewards_zq: Int,
  q_rewards_prestige: Int,
  q_rewards_bindyuanbao: Int,
  q_rewards_goods: Str,
}) {}

/** An entry of the guide to tasks. */
export class Q_quest_guide extends table('q_quest_guide', 'q_id', {
  q_id: Int,
  q_title: Int, // art-font title picture
  q_des: Str,
  q_quest_id: Str, // task ids in square brackets separated by ","; the first one's state decides when the entry shows
  q_level: Str,
  q_item_show: Str, // shown reward: kind and id joined by "_", kinds 1 equipment, 2 mount, 3 ghost
  q_reward: Str, // reward items
}) {}
