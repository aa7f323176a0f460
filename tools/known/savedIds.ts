import { EnumTaskType } from '../../src/game/module/task/taskTypes.ts';
import { functionIcon, gearIcons, itemIcon, seriesIcons, skillIcon } from '../../world/content/icons.ts';
import { allDeals } from '../../world/features/promotions/promotions.ts';
import { achievementKinds } from '../../world/tables/achievements.ts';
import { content } from '../../world/tables/all.ts';
import { groupByTable } from '../../world/tables/check.ts';
import { interludeIds } from '../../world/tables/interludeIds.ts';

type Row = Readonly<Record<string, any>>;

const tables = groupByTable(content);
const rowsOf = (table: string): readonly Row[] => tables.get(table)!.list;

const monsterNames = new Map(rowsOf('q_monster').map((row) => [row.q_id, row.q_name]));
const lightWings = JSON.parse(rowsOf('q_global').find((row) => row.q_id === 1029)!.q_string_value);

/** The column with the id that is saved, and the column with a name that tells its row from others. */
const columns: Readonly<Record<string, readonly [id: string, name: string]>> = {
  q_item: ['q_id', 'q_name'],
  q_title: ['q_id', 'q_name'],
  q_disguise: ['q_id', 'q_name'],
  q_fashion: ['q_id', 'q_name'],
  q_illusion: ['q_id', 'q_name'],
  q_achievement: ['q_id', 'q_name'],
  q_zone: ['q_id', 'q_name'],
  q_map: ['q_map_id', 'q_map_name'],
  q_skill_model: ['q_skillID', 'q_skillName'],
  q_buff: ['q_buff_id', 'q_buff_name'],
  q_monster: ['q_id', 'q_name'],
  q_godarms_base: ['q_id', 'q_name_word'],
  q_guild_skill: ['q_skill_id', 'q_name'],
  q_special: ['q_id', 'q_name'],
  q_upgrade: ['q_id', 'q_level'],
  q_lucky_draw_total: ['q_id', 'q_name'],
};

const isInterludeId = (id: number) => id >= interludeIds[0] && id < interludeIds[1];
const { TYPE_MAIN, TYPE_BRANCH } = EnumTaskType;
/** Main quests and side quests, which stay saved. Other quests last for a day or a level. */
const lastingQuests = rowsOf('q_mission_base').filter(
  ({ q_mission_id: id, q_mission_mainType: type }) =>
    (type === TYPE_MAIN || type === TYPE_BRANCH) && !isInterludeId(id),
);

const withoutMarkup = (name: unknown): string => String(name).replace(/<.*?>/g, '');

/** The numbers of pictures, by which publishers' own atlases and tables refer to them. */
const iconNumbers = { itemicon: itemIcon, skillicon: skillIcon, functionicon: functionIcon };

/**
 * The ids and names by which saved worlds refer to rows, each with the name that players know. Also the numbers of
 * icons, each with the name of its picture.
 */
export const savedIds: readonly (readonly [list: string, id: string | number, name: string])[] = [
  ...Object.entries(columns).flatMap(([table, [id, name]]) =>
    rowsOf(table).map((row) => [table, row[id], withoutMarkup(row[name])] as const),
  ),
  // A card's key ends in its level.
  ...rowsOf('q_tujian').map((row) => ['q_tujian', parseInt(row.q_id, 10), monsterNames.get(row.q_monster_id)] as const),
  ...lastingQuests.map((row) => ['q_mission_base', row.q_mission_id, row.q_name] as const),
  ...[...allDeals.values()].map(({ id, text }) => ['deal', id, text] as const),
  ...lightWings.map(([id, name]: [number, string]) => ['wings', id, name]),
  ...Object.entries(achievementKinds).map(([name, [, text]]) => ['counted', name, text] as const),
  ...Object.entries(iconNumbers).flatMap(([list, numbers]) =>
    Object.entries(numbers).map(([name, number]) => [list, number, name] as const),
  ),
  ...Object.entries({ ...gearIcons, ...seriesIcons }).map(([number, name]) => ['itemicon', number, name] as const),
];
