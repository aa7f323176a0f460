import { Q_npc } from '../../src/game/data/bean/npcs.ts';
import { gatherableBodies } from '../content/gatherables.ts';
import { mapList } from '../content/places.ts';
import { toJson } from './cells.ts';
import { cellInWar } from './cityWars.ts';
import { arrivalCell, type CellPoint } from './ground.ts';
import { allNpcs, gatherables } from './people.ts';
import { type Row, rows } from './rows.ts';
import { talkQuestIdsOf } from './tasks.ts';

/** NPCs of timed events, which place them on their maps. */
export const eventNpcIds = { swordGuide: 1032, chest: 1501, bossChest: 1502, treasure: 1503, seal: 1041 };

const npcRow = (id: number, name: string, map: number, [x, y]: CellPoint, otherColumns: Row<typeof Q_npc> = {}) => ({
  q_id: id,
  q_name: name,
  q_map: map,
  q_x: x,
  q_y: y,
  q_px: x * 50 + 25,
  q_py: y * 50 + 25,
  q_direction: 4,
  q_isvisible: 1,
  ...otherColumns,
});

const monsterPictureType = 1;
/** Bodies of NPCs with a woman's voice. */
const womenBodies: readonly number[] = [3, 6, 8, 14, 18];

/** Columns for things to gather: two seconds each, and ten until it can be gathered again. */
const gatherableColumns = {
  q_Interactive: 2,
  q_resource: 0,
  q_isminimap: 3,
  q_collecttime: 2000,
  q_cdtime: 10_000,
  q_type: 1,
  q_behavior: 42,
  q_collectscript: 47,
};

export const npcs = rows(Q_npc, [
  ...allNpcs.map(({ id, name, title, body, enemyBody, map, cell, direction, greeting, escortText }) =>
    npcRow(id, name, map, cell, {
      q_title: title,
      q_resource: enemyBody ?? body,
      q_resources: enemyBody ? monsterPictureType : 0,
      q_npctalk: womenBodies.includes(body) ? 2 : 1,
      q_head: body,
      q_dialog: escortText ?? greeting,
      q_speak: greeting,
      q_speak_time: 20_000,
      q_task: talkQuestIdsOf(id).join(';'),
      q_direction: direction ?? 4,
    }),
  ),
  ...Object.values(gatherables).map(({ id, name, look, place, cells }) =>
    npcRow(id, name, mapList[place].id, cells[0], {
      ...gatherableColumns,
      q_resource: gatherableBodies[look],
      q_pos: toJson(cells),
    }),
  ),
  npcRow(eventNpcIds.swordGuide, '问剑老人', 8007, arrivalCell('peak7'), { q_resource: 7, q_head: 7 }),
  npcRow(eventNpcIds.chest, '京城宝箱', mapList.siege.id, arrivalCell('siege'), {
    ...gatherableColumns,
    q_resource: 53,
  }),
  npcRow(eventNpcIds.bossChest, '首领宝箱', mapList.siege.id, arrivalCell('siege'), {
    ...gatherableColumns,
    q_resource: 55,
  }),
  npcRow(eventNpcIds.seal, '传国玉玺', 18_005, cellInWar('throneCourt', 'seal'), { q_resource: 1041 }),
  npcRow(eventNpcIds.treasure, '掌门宝箱', mapList.village.id, arrivalCell('village'), {
    ...gatherableColumns,
    q_resource: 53,
  }),
]);
