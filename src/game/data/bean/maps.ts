import { Int, Str, To } from '#engine/net/codec';
import { table } from '../table';

/** One map of the world. */
export class Q_map extends table('q_map', 'q_map_id', {
  q_map_name: Str,
  q_map_id: Int,
  q_mapresid: Int, // resource id of the map's files
  q_map_width: Int, // map width in map pixels
  q_map_height: Int, // map height in map pixels
  q_map_min_level: Int,
  q_map_max_level: Int,
  q_map_reincarnation_min: Int,
  q_map_reincarnation_max: Int,
  q_map_vip: Int,
  q_map_currency: Str,
  q_map_safe: Int, // 1: the whole map is a safe area; other values: safety comes from the cells of the map grid
  q_map_sit: Int, // meditation allowed (1) or not (0)
  q_map_jump: Int, // jumping allowed (1) or not (0)
  q_map_ride: Int, // riding allowed (1) or not (0)
  q_map_buff: Int,
  q_map_pk: Int,
  q_map_pkprotection: Int,
  q_map_hangprotection: Int,
  q_map_die: Int,
  q_map_die_x: Int, // cell x of that point
  q_map_die_y: Int, // cell y of that point
  q_rnd_die_xy: Str,
  q_map_quit: Int,
  q_map_quit_x: Int, // cell x of that point
  q_map_quit_y: Int, // cell y of that point
  q_rnd_quit_xy: Str,
  q_map_lines: Int,
  q_map_public: Int,
  q_map_zones: Int, // 1 for a dungeon map, 0 otherwise
  q_max_online: Int,
  q_default_flag: To('q_monster'), // monster id of the guild flag standing on the map; 0 for none
  q_flag_pos: Str,
  q_default_line: Int,
  q_poll_num: Int,
  q_music: Str,
  q_map_subsidiary: Int, // 1 when the map belongs to a main map
  q_subsidiary_main: Int,
  q_boss_id: Int,
  q_rose_resurrection: Int,
  q_merge_thread_day: Int,
  q_target_mapid: Int,
  q_areaMode: Int,
  q_dark_fog: Int,
  q_mapzone_type: Int,
}) {}

/** One portal from a map to another. */
export class Q_map_transfer extends table('q_map_transfer', 'q_tran_id', {
  q_tran_id: Int,
  q_tran_from_map: Int,
  q_tran_from_x: Int, // cell x of the portal
  q_tran_from_y: Int, // cell y of the portal
  q_tran_from_range: Int, // trigger radius in cells
  q_tran_to_map: Int,
  q_tran_to_x: Int, // destination cell x
  q_tran_to_y: Int, // destination cell y
  q_tran_to_range: Int, // landing radius in cells
  q_tran_icon: Str, // effect resource number of the portal's scene effect (decimal text)
  q_tran_hide: Int,
  q_mapdesc: Int,
  q_tran_type: Int, // portal kind; 1 = jump portal
  q_scriptid: Int,
}) {}

/** What the small map of a map shows. */
export class Q_minimapshow extends table('q_minimapshow', 'q_mapid', {
  q_mapid: Int,
  q_monster_coord: Str, // monster spawn list of the map
  q_min_lv: Int,
  q_max_lv: Int,
  q_movepoint: Str,
  q_noappear: Str,
}) {}

/** The bonus of hunting on a map. */
export class Q_map_bonus extends table('q_map_bonus', 'q_id', {
  q_id: Int,
  q_type: Int,
  q_period: Int, // interval in seconds
  q_exp: Int,
  q_rest_time: Int,
  q_buff: Str,
}) {}
