import { Int, RowKey, ServerOnly, Str } from '#engine/net/codec';
import { table } from '../table';

/** One map of the world. */
export class Q_map extends table('q_map', 'q_map_id', {
  q_map_name: Str,
  // known by id: 1002 and 1003 of the sword casting, 12001 to 12003 of the bounty bosses, 18006 to 18008 outside the royal
  // city, 18010 to 18012 of the city war, 50001 and 50002 of the villains' valley
  q_map_id: Int,
  q_mapresid: Int, // number of its files: res/map/<number>/, res/data/map/<number>.res
  q_map_width: Int, // pixels
  q_map_height: Int, // pixels
  q_map_min_level: Int,
  q_map_max_level: ServerOnly(Int),
  q_map_reincarnation_min: ServerOnly(Int), // rebirths of those who may enter
  q_map_reincarnation_max: ServerOnly(Int),
  q_map_vip: ServerOnly(Int), // VIP level that entering needs
  q_map_currency: ServerOnly(Str), // currency and amount that entering needs
  q_map_safe: Int, // 1 if all of it is safe, else its grid says where
  q_map_sit: ServerOnly(Int), // 1 if players may meditate
  q_map_jump: ServerOnly(Int), // 1 if players may jump
  q_map_ride: ServerOnly(Int), // 1 if players may ride
  q_map_buff: ServerOnly(RowKey('q_buff')), // given to a player whom another kills here
  // rule for players of very different levels; where this and q_map_pkprotection are 1, the map is shown as peaceful
  q_map_pk: Int,
  q_map_pkprotection: Int, // not 0 protects players of low level
  q_map_hangprotection: ServerOnly(Int), // protection of players who idle at night
  q_map_die: ServerOnly(RowKey('q_map')), // where the dead return to
  q_map_die_x: ServerOnly(Int), // cells
  q_map_die_y: ServerOnly(Int), // cells
  q_rnd_die_xy: ServerOnly(Str), // further points to return to, one drawn at random
  q_map_quit: ServerOnly(RowKey('q_map')), // where a player appears who logged out here
  q_map_quit_x: ServerOnly(Int), // cells
  q_map_quit_y: ServerOnly(Int), // cells
  q_rnd_quit_xy: ServerOnly(Str), // further such points, one drawn at random
  q_map_lines: ServerOnly(Int), // parallel copies of the map
  q_map_public: ServerOnly(Int), // which kinds of server share it: own, linked, cross-server
  q_map_zones: ServerOnly(Int), // 1 for the map of a dungeon
  q_max_online: ServerOnly(Int), // players that it holds
  q_default_flag: ServerOnly(RowKey('q_monster')), // guild flag that stands here
  q_flag_pos: ServerOnly(Str),
  q_default_line: ServerOnly(Int), // copies open at first
  q_poll_num: ServerOnly(Int), // player count by which players are spread over the copies
  q_music: ServerOnly(Str), // background music, with pauses
  q_map_subsidiary: ServerOnly(Int), // 1 if it belongs to q_subsidiary_main
  q_subsidiary_main: ServerOnly(RowKey('q_map')),
  q_boss_id: ServerOnly(RowKey('q_monster')),
  q_rose_resurrection: ServerOnly(Int), // seconds until the dead get up by themselves; 0 leaves it to them
  q_merge_thread_day: ServerOnly(Int), // days after the server's opening at which the copies are merged
  q_target_mapid: ServerOnly(RowKey('q_map')), // into whose copies they are merged
  q_areaMode: ServerOnly(Int), // one region or many
  q_dark_fog: ServerOnly(Int), // normal or restricted sight
  q_mapzone_type: ServerOnly(Int), // kind of dungeon
}) {}

/** One exit from a map to another. */
export class Q_map_transfer extends table('q_map_transfer', 'q_tran_id', {
  q_tran_id: Int,
  q_tran_from_map: RowKey('q_map'),
  q_tran_from_x: Int, // cells
  q_tran_from_y: Int, // cells
  q_tran_from_range: ServerOnly(Int), // radius in cells
  q_tran_to_map: RowKey('q_map'), // the area map names it only once, however many exits lead there
  q_tran_to_x: ServerOnly(Int), // cells
  q_tran_to_y: ServerOnly(Int), // cells
  q_tran_to_range: ServerOnly(Int), // radius in cells
  q_tran_icon: Str, // number of its effect in res/animation/effect/other; the drawn exit is 1
  q_tran_hide: Int, // flag of a hidden exit
  q_mapdesc: ServerOnly(Int), // number of the tip on the minimap
  q_tran_type: Int, // 1 is entered by stepping on its cell
  q_scriptid: ServerOnly(Int), // server script in place of the plain passage
}) {}

/** What the map screen tells of a map. Needed for world map: otherwise the map can't be chosen there. */
export class Q_minimapshow extends table('q_minimapshow', 'q_mapid', {
  q_mapid: RowKey('q_map'),
  q_monster_coord: Str, // monster_x_y;monster_x_y;...: cells
  q_min_lv: Int, // character levels that it suits
  q_max_lv: Int,
  q_movepoint: ServerOnly(Str), // way points of walks across maps
  q_noappear: ServerOnly(Str), // monsters that are not shown
}) {}

/** What staying on a map gives. */
export class Q_map_bonus extends table('q_map_bonus', 'q_id', {
  q_id: RowKey('q_map'),
  q_type: Int, // kind of reward
  q_period: Int, // seconds
  q_exp: Int, // experience each q_period
  q_rest_time: Int, // multiple of what meditation gives
  q_buff: Str, // held while on the map
}) {}
