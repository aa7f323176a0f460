import { Int, RowKey, ServerOnly, Str } from '#engine/net/codec';
import { table } from '../table';

/** One achievement. */
export class Q_achievement extends table('q_achievement', 'q_id', {
  q_id: Int,
  // main tab; 1 holds the milestones of all points, which have no button: the server has to claim them, or the red dot
  // stays
  q_subfield: Int,
  q_subfield_name: Str, // its name
  q_smaller_subfield: Int, // second-level tab. Give all rows of a main tab the same: only the first is shown
  q_smaller_subfield_name: Str, // its name
  q_title_show: RowKey('q_title'), // that a milestone brings
  q_name: Str,
  q_introduce: Str, // what to do; the progress follows by itself
  q_type: Int, // what is counted; other/chengjiu/iamge/icon/<number>.png
  q_value: Int, // count to reach; of a milestone the points
  q_num: Int, // points that it gives
  q_reward: Str, // [{"mod":item,"num":count,"bind":0 or 1}, ...]
  q_reward_type: ServerOnly(Int), // 0 claimed, 1 sent by mail
  q_get_approach: ServerOnly(Int), // number of the place where it is earned
}) {}

/** A count of an achievement and how it is compared. */
export class Q_achievement_type extends table('q_achievement_type', 'q_id', {
  q_id: Int,
  q_type: Int, // what is counted
  q_value: Int, // count to reach
  q_judge: Int, // 1 equal, 2 at least
  q_name: Str,
  q_introduce: Str,
}) {}
