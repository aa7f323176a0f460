import { Int, RowKey, ServerOnly, Str } from '#engine/net/codec';
import { table } from '../table';

/** One level of a guild. Needed for guilds (row 1): otherwise founding one is offered for 0 gold. */
export class Q_guild extends table('q_guild', 'q_id', {
  q_id: Int, // from 1
  q_gold: Int, // price of founding a guild, in the row of level 1
  q_member: Int, // members that it holds
  q_exp: Int, // experience to the next level
  q_time_offline: Int, // seconds of idling that members may claim each day
  q_reward: ServerOnly(Str), // daily
  q_monster_boss: RowKey('q_monster'), // other/banghui/boss/image/icon/body/<number>.png
  q_monster_time: ServerOnly(Int), // seconds to fight it
  q_item_show: Str, // [{"mod":item,"num":count,"bind":0 or 1}, ...]: what it drops
  q_attribute_member: Str, // {attribute:value,...}: for every member
  q_attribute_leader: Str, // {attribute:value,...}: for the leader besides
}) {}

/** One level of a guild skill. */
export class Q_guild_skill extends table('q_guild_skill', 'q_id', {
  q_id: Str, // q_skill_id and q_level: 3_0
  q_skill_id: Int, // other/banghui/skill/image/icon/<number>.png
  q_level: Int, // from 0
  q_name: Str,
  q_levelup: Int, // contribution to the next level
  q_attribute: Int, // attribute that it raises
  q_attribute_rate: Int, // by how much, in ten-thousandths
}) {}

/** A territory that guilds fight for. */
export class Q_manor extends table('q_manor', 'q_id', {
  q_id: RowKey('q_map'),
  q_artistic_font: Int, // number of the lettering of its name
  q_neutral: Int, // model of the neutral side
  q_monster: RowKey('q_monster'), // guard of the flag
  q_num: Int, // guards
  q_win_rewar: Str, // claimed once by the winners, however many territories they hold
  q_lose_reward: Str, // claimed once by guilds that hold none
  q_daily_bonus: Str, // while it is held
}) {}

/** A level of the boss that a guild summons. */
export class Q_forbidden_area extends table('q_forbidden_area', 'q_id', {
  q_id: Int,
  q_boss: RowKey('q_monster'),
  q_gold: Int, // experience that summoning it needs
  q_gift: Str, // boxes, of which one kind is drawn
  q_num: Int, // boxes that drop
  q_box: Int, // model of the box
  q_reward_super: Str, // of a super summoning
  q_member: Int, // gold of a super summoning
  q_boss_super: RowKey('q_monster'), // of a super summoning
  q_rank: Str, // rewards by rank
  q_drop: Str,
}) {}
