import { Int, Str, To } from '#engine/net/codec';
import { table } from '../table';

/** One level of a guild. */
export class Q_guild extends table('q_guild', 'q_id', {
  q_id: Int, // guild level, from 1
  q_gold: Int, // gold to create a guild; only the level-1 row's value is used
  q_member: Int,
  q_exp: Int,
  q_time_offline: Int, // offline idling time the members may claim each day, in seconds
  q_reward: Str,
  q_monster_boss: To('q_monster'),
  q_monster_time: Int, // time to fight the guild boss, in seconds
  q_item_show: Str, // items that the guild boss screen shows as its drops, an item list
  q_attribute_member: Str,
  q_attribute_leader: Str, // extra attributes of the leader, a loose object text
}) {}

/** One level of a guild skill. */
export class Q_guild_skill extends table('q_guild_skill', 'q_id', {
  q_id: Str,
  q_skill_id: Int,
  q_level: Int, // level of this row, from 0
  q_name: Str,
  q_levelup: Int,
  q_attribute: Int,
  q_attribute_rate: Int,
}) {}

/** A territory that guilds fight for. */
export class Q_manor extends table('q_manor', 'q_id', {
  q_id: Int,
  q_artistic_font: Int, // art text of the map name
  q_neutral: Int,
  q_monster: Int,
  q_num: Int,
  q_win_rewar: Str,
  q_lose_reward: Str,
  q_daily_bonus: Str,
}) {}

/** A level of the forbidden ground. */
export class Q_forbidden_area extends table('q_forbidden_area', 'q_id', {
  q_id: Int,
  q_boss: Int,
  q_gold: Int,
  q_gift: Str,
  q_num: Int,
  q_box: Int,
  q_reward_super: Str,
  q_member: Int,
  q_boss_super: Int,
  q_rank: Str,
  q_drop: Str,
}) {}
