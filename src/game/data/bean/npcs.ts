import { Int, Str, To } from '#engine/net/codec';
import { table } from '../table';

/** One model of NPC. */
export class Q_npc extends table('q_npc', 'q_id', {
  q_id: Int,
  q_map: To('q_map'),
  q_x: Int, // cell x of the NPC
  q_y: Int, // cell y of the NPC
  q_pos: Str, // list of spawn points
  q_name: Str, // NPC name: shown over the NPC, as the title of the dialogue screen, at the NPC's mark on the area map (as markup text) and in the escort task's line
  q_title: Str,
  q_function: Str, // functions offered, each a function type and an option text joined by a vertical bar, entries separated by ";"
  q_npcdesc: Str, // mini-map tip text
  q_isminimap: Int, // 0 shown on the mini map and in the list, 1 mini map only, 2 list only, 3 neither
  q_shop: Int,
  q_transfer: Str,
  q_task: Str, // ids of the tasks taken or handed in at this NPC, separated by ";"
  q_dialog: Str, // dialogue text of the NPC dialogue screen when the screen opens without a task (the NPC manager opens it so only for the last NPC of a running escort)
  q_speak: Str, // lines spoken in the scene, separated by ";"
  q_speak_time: Int, // interval of those lines in ms
  q_resources: Int, // model kind: 0 NPC model, 1 monster model, 2 pet model, 3 player model; chooses the folder of the body animation
  q_isturn: Int, // 1 draws the model mirrored
  q_direction: Int, // facing of the NPC, 0 to 7 clockwise; it replaces the direction sent by the server whenever the row exists
  q_resource: Str, // body resource number, used when the server sends no resource number for the NPC (0)
  q_head: Str, // head picture number
  q_access_play: Str,
  q_complete_play: Str,
  q_isvisible: Int, // 0 hidden, 1 visible
  q_behavior: Int, // default behaviour (42 gathering)
  q_follow: Int, // 1 when the NPC follows the player
  q_clickplay: Int,
  q_playerstate: Int,
  q_clickscriptid: Int,
  q_viewplay: Int,
  q_field: Int,
  q_collectscript: Int, // script run after gathering (47 by default)
  q_collecttime: Int, // gathering time in ms; greater than 0 marks a gathering NPC, which never turns to face the player
  q_displaynpc: Str,
  q_cdtime: Int, // gathering cooldown in ms, empty for none
  q_acquisition_item: Int,
  q_type: Int, // NPC type (1 gathering NPC without shadow and with a breathing light)
  q_px: Int, // pixel x
  q_py: Int, // pixel y
  q_acquisition_task: Int,
  q_Interactive: Int, // talk distance in cells; 0 means the default of 5 cells
  q_ai: Int,
  q_npctalk: Int, // sound id played as an NPC-talk sound when the NPC's service list arrives; 0 plays none
  q_collection_icon: Int,
  q_patrolgrid: Int, // cells per patrol step, 0 to 6
  q_patrolPro: Int,
  q_speed: Int,
  q_patrolcd: Int, // pause after a patrol step in ms
}) {}

/** Where to hunt at a character level. */
export class Q_target extends table('q_target', 'q_level', {
  q_level: Int,
  q_mapid: Int,
  q_monsterid: Str, // JSON array of one-element arrays, the monster id of each point
  q_target: Str, // JSON array of [x, y] cell points; auto-fight walks to the first point of q_mapid and fights there
}) {}

/** One level of a card of the monster atlas. */
export class Q_tujian extends table('q_tujian', 'q_id', {
  q_id: Str, // card id and level joined by an underscore
  q_main_type: Int, // main tab: 1 field atlas, 2 cross-server atlas
  q_second_type: Int, // sub tab within the main tab; the atlas groups the level-0 rows by main and sub tab
  q_show_level: Int,
  q_monster_show: Int, // card picture "other/tujianxitong/image/boss/" + this number + ".png"
  q_item: Int,
  q_num: Int, // number of items needed to reach this row's level; progress is shown against it
  q_monster_id: Int,
  q_position: Str, // JSON array [map id, x, y]: where auto-walking goes to hunt the monster (cell x, y)
  q_attribute: Str,
}) {}

/** What meditation gives at a character level. */
export class Q_rest extends table('q_rest', 'q_level', {
  q_level: Int,
  q_period: Int, // reward interval in seconds
  q_exp: Int,
  q_double: Int, // double-cultivation bonus, percent
  q_recover: Int, // faster life and mana recovery while meditating, percent
  q_critical: Int, // critical chance of meditation, percent
}) {}

/** How a character model meditates. */
export class Q_rest_effect extends table('q_rest_effect', 'q_id', {
  q_id: Int,
  q_alone_action: Int,
  q_double_action: Int,
  q_alone_effect: Int,
  q_double_effect: Int,
}) {}

/** A monster's place on a map. */
export class Q_scene_monster extends table('q_scene_monster', 'q_id', {
  q_id: Int,
  q_mapid: Int,
  q_monster_model: To('q_monster'),
  q_x: Int,
  q_y: Int,
  q_relive: Int, // respawn seconds overriding the monster table, 0 keeps it
  q_attack: Int, // 0 keeps the monster's attack kind, 1 passive, 2 aggressive
  q_patrol_time: Int,
  q_patrol_pro: Int,
  q_whether_display: Int,
}) {}

/** An area in which monsters appear. */
export class Q_scene_monster_area extends table('q_scene_monster_area', 'q_id', {
  q_id: Int,
  q_mapid: Int,
  q_monster_model: Int,
  q_monster_num: Int,
  q_center_x: Int,
  q_center_y: Int, // centre cell
  q_radius: Int, // radius in cells
  q_relive: Int,
  q_attack: Int,
  q_patrol_time: Int,
  q_patrol_pro: Int,
  q_whether_display: Int,
}) {}

/** Monsters that come at set times. */
export class Q_scene_obj extends table('q_scene_obj', 'q_id', {
  q_id: Int,
  q_monster_id: Str,
  q_refresh_time: Str,
  q_refresh_map: Int,
  q_map_line: Int, // map line, -1 every line
  q_refresh_coordinate: Str,
}) {}
