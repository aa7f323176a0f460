import { Int, Str } from '#engine/net/codec';
import { table } from '../table';

/** A task of inviting friends. */
export class Q_zuli_invite extends table('q_zuli_invite', 'q_id', {
  q_id: Int,
  q_reward_type: Int, // 0 one-time task, 1 daily
  q_introduce: Str,
  q_quest_type: Int, // 1 invite friends each day, 2 level reached by invited friends
  q_time: Int,
  q_reward: Str, // item list
}) {}

/** A gift of the platform. */
export class Q_zuli_pf extends table('q_zuli_pf', 'q_id', {
  q_id: Int,
  q_type: Int, // 1 newcomer gift, 2 daily gift, 3 level-up gift, 4 weekly gift
  q_reward_type: Int, // claim period: 0 once for ever, 1 per day, 2 per week, 3 per month, 4 per year
  q_pf: Str,
  q_level: Int,
  q_value_blue: Str,
}) {}

/** A task of the platform. */
export class Q_zuli_quest extends table('q_zuli_quest', 'q_id', {
  q_id: Int,
  q_condition_type: Int,
  q_condition_num: Int,
  q_int: Str, // mail text
  q_reward: Str, // reward items
}) {}

/** A task of sharing. */
export class Q_zulishare_quest extends table('q_zulishare_quest', 'q_id', {
  q_id: Int,
  q_reward_type: Int, // 0 one-time task, 1 daily
  q_title: Int, // tab: 1 daily tasks, 2 level goals, 3 advance goals
  q_title_url: Str, // resource path of the tab
  q_introduce: Str,
  q_quest_type: Int,
  q_time: Int,
  q_reward: Str, // item list
  q_content: Str, // default text of the share dialog
  q_story: Str,
  q_name: Str,
  q_url: Str, // address of the picture shown in the share dialog
}) {}

/** A gift of a membership level. */
export class Q_wemb_level extends table('q_wemb_level', 'q_id', {
  q_id: Int,
  q_level: Int,
  q_value_blue: Str,
}) {}

/** Daily gift of a membership tier. */
export class Q_yellow_daily extends table('q_yellow_daily', 'q_id', {
  q_id: Int, // yellow membership grade, 100 the yearly membership
  q_value_yellow: Str,
}) {}

/** Membership gift for a character level. */
export class Q_yellow_level extends table('q_yellow_level', 'q_id', {
  q_id: Int,
  q_level: Int,
  q_value_yellow: Str,
}) {}
