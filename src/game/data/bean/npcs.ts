import { Int, RowKey, ServerOnly, Str } from '#engine/net/codec';
import { table } from '../table';

/** One model of NPC. */
export class Q_npc extends table('q_npc', 'q_id', {
  q_id: Int, // known by id: 1021 a chest, 1041 the seal of the royal war
  q_map: RowKey('q_map'),
  q_x: Int, // cells
  q_y: Int, // cells
  q_pos: ServerOnly(Str), // places where it may stand
  q_name: Str,
  q_title: ServerOnly(Str), // shown with its name
  q_function: ServerOnly(Str), // function|text;function|text;...: what it offers
  q_npcdesc: ServerOnly(Str), // tip on the minimap
  q_isminimap: ServerOnly(Int), // shown: 0 on the minimap and in the list, 1 on the minimap, 2 in the list, 3 nowhere
  q_shop: ServerOnly(Int), // number of the shop that it keeps
  q_transfer: ServerOnly(Str), // places that it sends to, with prices
  q_task: Str, // quest;quest;...: taken or handed in here
  q_dialog: Str, // what it says to players without a quest here
  q_speak: ServerOnly(Str), // line;line;...: what it says by itself
  q_speak_time: ServerOnly(Int), // ms between those lines
  // where its figure is: 0 res/animation/npc, 1 res/animation/monster, 2 res/animation/parts/attendant,
  // 3 res/animation/player
  q_resources: Int,
  q_isturn: Int, // 1 mirrors it
  q_direction: Int, // 0 to 7, clockwise from up
  q_resource: Str, // number of its figure there
  q_head: Str, // number of its portrait
  q_access_play: ServerOnly(Str), // quest, and the action played when it is taken
  q_complete_play: ServerOnly(Str), // quest, and the action played when it is completed
  q_isvisible: ServerOnly(Int), // 1 if it is seen
  q_behavior: ServerOnly(Int), // 42 for what is gathered
  q_follow: ServerOnly(Int), // 1 if it follows the player
  q_clickplay: ServerOnly(Int), // action when it is tapped
  q_playerstate: ServerOnly(Int),
  q_clickscriptid: ServerOnly(Int), // script when it is tapped
  q_viewplay: ServerOnly(Int), // action when it comes into view
  q_field: ServerOnly(Int), // how far it sees
  q_collectscript: ServerOnly(Int), // script after gathering, usually 47
  q_collecttime: Int, // ms of gathering; above 0 it never turns to the player
  q_displaynpc: ServerOnly(Str), // whether it is shown
  q_cdtime: ServerOnly(Int), // ms until it can be gathered again
  q_acquisition_item: ServerOnly(RowKey('q_item')), // gained by gathering
  q_type: ServerOnly(Int), // 1 for what is gathered: no shadow, a breathing light
  q_px: ServerOnly(Int), // pixels
  q_py: ServerOnly(Int), // pixels
  q_acquisition_task: ServerOnly(RowKey('q_mission_base')), // completed by gathering
  q_Interactive: Int, // cells within which players can talk to it; 0 for 5
  q_ai: ServerOnly(Int),
  q_npctalk: Int, // number of the sound of its voice; 0 for none
  q_collection_icon: ServerOnly(Int), // shown while gathering
  q_patrolgrid: ServerOnly(Int), // cells that it strolls at a time, 0 to 6
  q_patrolPro: ServerOnly(Int), // chance of strolling in ten-thousandths
  q_speed: ServerOnly(Int),
  q_patrolcd: ServerOnly(Int), // ms between strolls
}) {}

/**
 * Where auto-fight hunts at a character level. Needed for auto-fight: otherwise no button leads players to monsters of
 * their level.
 */
export class Q_target extends table('q_target', 'q_level', {
  q_level: Int, // character level; above the last row that row holds
  q_mapid: RowKey('q_map'),
  q_monsterid: ServerOnly(Str), // [[monster], ...]: one for each point
  q_target: Str, // [[x,y], ...]: cells; auto-fight takes the first
}) {}

/** One level of a card of the monster album. */
export class Q_tujian extends table('q_tujian', 'q_id', {
  q_id: Str, // card_level: 12_0; level 0 says how the card looks and where it is listed
  q_main_type: Int, // 1 field, 2 cross server
  q_second_type: Int, // tab within the main tab; other/tujianxitong/image/tu/<number>.png
  q_show_level: Int, // character level that opens the tab
  q_monster_show: Int, // other/tujianxitong/image/boss/<number>.png
  q_item: RowKey('q_item'), // spent on the card
  q_num: Int, // items that reaching this level takes
  q_monster_id: RowKey('q_monster'),
  q_position: Str, // [map,x,y]: where it is hunted, in cells
  q_attribute: Str, // {attribute:value,...}: at this level
}) {}

/** What meditation gives at a character level. Needed for escorts: otherwise the experience shown is 0. */
export class Q_rest extends table('q_rest', 'q_level', {
  q_level: Int,
  q_period: ServerOnly(Int), // seconds between rewards
  q_exp: Int, // experience of one reward; an escort gives a multiple of it
  q_double: ServerOnly(Int), // percent more for two who meditate together
  q_recover: ServerOnly(Int), // percent by which life and energy return faster
  q_critical: ServerOnly(Int), // percent chance of a critical
}) {}

/** How a figure meditates, alone and with another. */
export class Q_rest_effect extends table('q_rest_effect', 'q_id', {
  q_id: Int, // the character's figure
  q_alone_action: Int, // number of the action
  q_double_action: Int, // number of the action
  q_alone_effect: Int, // number of the effect
  q_double_effect: Int, // number of the effect
}) {}

/** One monster's place on a map. */
export class Q_scene_monster extends table('q_scene_monster', 'q_id', {
  q_id: Int,
  q_mapid: RowKey('q_map'),
  q_monster_model: RowKey('q_monster'),
  q_x: Int,
  q_y: Int,
  q_relive: Int, // seconds until it returns; 0 as the monster's own row says
  q_attack: Int, // 0 as the monster's own row says, 1 waits, 2 attacks by itself
  q_patrol_time: Int, // interval of strolls
  q_patrol_pro: Int, // chance of a stroll
  q_whether_display: Int, // flag of a hidden monster
}) {}

/** A circle in which monsters of one kind live. */
export class Q_scene_monster_area extends table('q_scene_monster_area', 'q_id', {
  q_id: Int,
  q_mapid: RowKey('q_map'),
  q_monster_model: RowKey('q_monster'),
  q_monster_num: Int,
  q_center_x: Int, // cells
  q_center_y: Int, // cells
  q_radius: Int, // cells
  q_relive: Int, // seconds until one returns; 0 as the monster's own row says
  q_attack: Int, // 0 as the monster's own row says, 1 wait, 2 attack by themselves
  q_patrol_time: Int, // interval of strolls
  q_patrol_pro: Int, // chance of a stroll
  q_whether_display: Int, // flag of hidden monsters
}) {}

/** Monsters that come to a map at set times. */
export class Q_scene_obj extends table('q_scene_obj', 'q_id', {
  q_id: Int,
  q_monster_id: Str, // monsters and their counts
  q_refresh_time: Str, // times of day
  q_refresh_map: RowKey('q_map'),
  q_map_line: Int, // copy of the map; -1 for all
  q_refresh_coordinate: Str, // places
}) {}
