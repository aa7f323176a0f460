import { Int, Str } from '#engine/net/codec';
import { table } from '../table';

/** One achievement. */
export class Q_achievement extends table('q_achievement', 'q_id', {
  q_id: Int,
  q_subfield: Int, // main tab; the tab 1 is the overview, whose rows are the milestones of the total points
  q_subfield_name: Str,
  q_smaller_subfield: Int,
  q_smaller_subfield_name: Str,
  q_title_show: Int,
  q_name: Str,
  q_introduce: Str,
  q_type: Int,
  q_value: Int,
  q_num: Int, // achievement points gained; 0 hides the points mark
  q_reward: Str, // reward: a JSON item list ; the list shows its first element
  q_reward_type: Int, // how the reward is given: 0 claimed, 1 sent by mail
  q_get_approach: Int,
}) {}

/** A tab of achievements. */
export class Q_achievement_type extends table('q_achievement_type', 'q_id', {
  q_id: Int,
  q_type: Int,
  q_value: Int,
  q_judge: Int, // comparison: 1 equal, 2 greater than or equal
  q_name: Str,
  q_introduce: Str,
}) {}
