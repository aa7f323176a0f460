import { Int, RowKey, ServerOnly, Str } from '#engine/net/codec';
import { table } from '../table';

/**
 * One dungeon. Needed for guild events (row 7001, whose first map is the guild's): otherwise they have no trackers, and
 * their end leads nobody out.
 */
export class Q_zone extends table('q_zone', 'q_id', {
  // known by id: 7001 the guild's, 9001 of linked servers, 10013 is never listed, 12004 to 12006 city war, 16001 the
  // timed event of the villains' valley, whose maps can't be 50001 and 50002; story dungeons count from 1001 by level,
  // and their page shows only complete threes
  q_id: Int,
  // 1 story, 2 advancement, 3 experience, 4 VIP, 5 tower, 6 cross-server team, 7 guild boss, 8 sword trial,
  // 9 linked-server team, 10 inner demon, 12 guild war, 13 royal city war, 17 villain valley, 101 bounty
  q_zone_type: Int,
  q_mapid: Str, // [map, ...]: the first is the one entered
  q_name: Str,
  q_name_artistic: ServerOnly(Int), // number of the lettering of its name
  q_inset: ServerOnly(Int), // number of the background of its screen
  q_exist_time: Int, // ms to clear it; 0 without limit
  q_check_time: ServerOnly(Int), // ms after which it is closed when empty; 0 never
  q_reset_time: ServerOnly(Str), // when its count begins anew
  q_level: Int, // character level that it needs
  q_min_num: ServerOnly(Int), // players that it needs
  q_max_num: ServerOnly(Int), // players that it holds
  q_isscript: ServerOnly(Int), // number of the server's script
  q_x: ServerOnly(Int), // where players enter
  q_y: ServerOnly(Int),
  q_vip: ServerOnly(Int), // VIP level that it needs
  q_Explain: ServerOnly(Str),
}) {}

/** What a story, advancement or VIP dungeon needs and gives. */
export class Q_story extends table('q_story', 'q_id', {
  q_id: RowKey('q_zone'),
  q_pre_story: RowKey('q_zone'), // must have been cleared before
  q_base_id: ServerOnly(Int), // the same for all dungeons of a chapter
  q_level_id: ServerOnly(Int), // place in the chapter, from 1
  q_challenge_num: Int, // clears each day
  q_num_buy: Int, // further clears that can be bought each day
  q_cost_buy: Str, // [[gold], ...]: price of the first, second, ... of them; the last one holds on
  q_map_boss: ServerOnly(Str), // bosses and their places
  q_introduce: Str, // description; of a VIP dungeon the VIP level that it needs: other/shizhuang/word/<text>.png
  q_introduce_monster: Str, // title of the page of story dungeons that this one begins
  q_item_show: Str, // [[item,count,bound], ...]: what may drop
  q_reward: Str, // [{"mod":item,"num":count,"bind":0 or 1}, ...]: for clearing an advancement or VIP dungeon
  q_first_reward: Str, // [{"mod":item,"num":count,"bind":0 or 1}, ...]: for clearing a story dungeon for the first time
  q_drop_monsterid: ServerOnly(Str), // monsters whose drops a sweep gives
  q_succeed_type: ServerOnly(Str), // what clears it
}) {}

/** What a cross-server team dungeon gives. */
export class Q_raid extends table('q_raid', 'q_id', {
  q_id: RowKey('q_zone'),
  q_challenge_num: ServerOnly(Int), // players recommended
  q_introduce: ServerOnly(Str),
  q_item_show: Str, // [{"mod":item,"num":count,"bind":0 or 1}, ...]: what may drop
  q_daily_reward: Str, // [{"mod":item,"num":count,"bind":0 or 1}, ...]: for clearing it
  q_first_reward: Str, // [{"mod":item,"num":count,"bind":0 or 1}, ...]: added for the first time each day
  q_name_artistic: ServerOnly(Int), // number of the lettering of its name
  q_challenge_time: ServerOnly(Str), // seconds to beat the boss
}) {}

/** One floor of the tower. */
export class Q_temple extends table('q_temple', 'q_id', {
  q_id: Int, // from 1, without gaps
  q_zone: RowKey('q_zone'),
  q_target_map: ServerOnly(Int), // number of the map within the dungeon
  q_name: Str,
  q_model_show: ServerOnly(Int), // number of the boss's figure
  q_id_boss: Str, // [monster,x,y]: cells
  q_reward_daily: Str, // [{"mod":item,"num":count,"bind":0 or 1}, ...]: for clearing it
  q_reward_first: Str, // [{"mod":item,"num":count,"bind":0 or 1}, ...]: added the first time
  q_ability: Int, // combat power recommended
  q_name_artistic: ServerOnly(Int), // number of the lettering of its name
}) {}

/** One group of monsters of a wave of a dungeon. */
export class Q_scene_monter_zone extends table('q_scene_monter_zone', 'q_id', {
  q_id: Int,
  q_refresh: ServerOnly(Int), // comes: 1 when the wave before is dead, 2 after q_time
  q_time: ServerOnly(Int), // seconds since the dungeon was opened
  q_zone: RowKey('q_zone'),
  q_order: Int, // wave
  q_monster: RowKey('q_monster'),
  q_num: Int,
  q_center_x: Int, // cells
  q_center_y: Int, // cells
  q_radius: ServerOnly(Int), // cells
  q_location_jump: ServerOnly(Str), // from where they jump
  q_location_appear: ServerOnly(Str), // where they land
  q_nextTime: ServerOnly(Int), // delay of the next wave when this one is dead
}) {}

/** One floor of the other tower. */
export class Q_vacant extends table('q_vacant', 'q_id', {
  q_id: Int, // from 1
  q_zone: RowKey('q_zone'),
  q_name: Str,
  q_model_show: Int, // number of the boss's figure
  q_level: Int, // character level that it needs
  q_id_boss: Str, // boss and its place
  q_id_monster: Str, // monster, x, y, count and radius in cells of the others
  q_reward_first: Str, // for the day's first clear
  q_reward_random: Str, // what the boss drops
  q_ability: Int, // combat power recommended
  q_name_artistic: Int, // number of the lettering of its name
}) {}
