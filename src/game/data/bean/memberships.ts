import { Int, Str } from '#engine/net/codec';
import { table } from '../table';

/** A task of inviting friends. */
export class Q_zuli_invite extends table('q_zuli_invite', 'q_id', {
  q_id: Int,
  q_reward_type: Int, // 0 once, 1 each day
  q_introduce: Str,
  q_quest_type: Int, // 1 friends invited each day, 2 level that they reach
  q_time: Int, // times
  q_reward: Str, // [{"mod":item,"num":count,"bind":0 or 1}, ...]
}) {}

/** A gift for players who come through a launcher or browser. */
export class Q_zuli_pf extends table('q_zuli_pf', 'q_id', {
  q_id: Int,
  q_type: Int, // 1 for newcomers, 2 each day, 3 for a level, 4 each week
  q_reward_type: Int, // claimed: 0 once, 1 each day, 2 week, 3 month, 4 year
  q_pf: Str, // code of the launcher or browser
  q_level: Int, // character level that it needs
  q_value_blue: Str, // reward
}) {}

/** A task of the platform. */
export class Q_zuli_quest extends table('q_zuli_quest', 'q_id', {
  q_id: Int,
  // 1 character level, 2 single dungeon, 3 team dungeon, 4 mount's rank, 5 three basic skills at level 4, 6 void gate
  q_condition_type: Int,
  q_condition_num: Int, // level, rank or count
  q_int: Str, // text of the mail
  q_reward: Str,
}) {}

/** A task that can be shared. */
export class Q_zulishare_quest extends table('q_zulishare_quest', 'q_id', {
  q_id: Int,
  q_reward_type: Int, // 0 once, 1 each day
  q_title: Int, // tab: 1 daily tasks, 2 levels, 3 advances
  q_title_url: Str, // picture of the tab
  q_introduce: Str,
  // 1 dungeons, 2 arena, 3 daily tasks, 4 guild tasks, 5 escorts, 6 demon realm, 7 character level; advances of
  // 8 mount, 9 beauty, 10 cavalry, 11 light wing
  q_quest_type: Int,
  q_time: Int, // times
  q_reward: Str, // [{"mod":item,"num":count,"bind":0 or 1}, ...]
  q_content: Str, // text to share
  q_story: Str, // summary to share
  q_name: Str, // title to share
  q_url: Str, // address of the picture to share
}) {}

/** What the game platform gives at a character level. */
export class Q_wemb_level extends table('q_wemb_level', 'q_id', {
  q_id: Int,
  q_level: Int,
  q_value_blue: Str, // reward
}) {}

/** What a yellow membership earns each day. */
export class Q_yellow_daily extends table('q_yellow_daily', 'q_id', {
  q_id: Int, // grade; 100 for the yearly one
  q_value_yellow: Str, // reward
}) {}

/** What a yellow membership earns at a character level. */
export class Q_yellow_level extends table('q_yellow_level', 'q_id', {
  q_id: Int,
  q_level: Int,
  q_value_yellow: Str, // reward
}) {}
