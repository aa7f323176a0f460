import { Q_item_forge } from '#game/data/bean/forging';
import { Q_item } from '#game/data/bean/items';
import { StoneAttributeEnum } from '#game/utils/forgeRules';

/** What recipes are for. */
export const EnumItemForgeType = { STONE: 1, PLAYER_EQUIP: 2, EQUIP_PLAYER: 3, EQUIP_SHUTONG: 4, CLOAK: 5 } as const;

const { STONE, EQUIP_PLAYER, EQUIP_SHUTONG } = EnumItemForgeType;
const kinds: readonly number[] = Object.values(StoneAttributeEnum);
/** Better gems can't be made. */
export const highestGem = 9;

/** By item, how many one piece takes; what is named twice counts twice. */
export function GetItemForgeCondition(row: Q_item_forge | undefined): Map<number, number> {
  const needs = new Map<number, number>();
  if (!row) return needs;
  for (const [item, num] of [
    [row.q_material_main, row.q_material_main_num],
    [row.q_material_minor_one, row.q_material_minor_one_num],
    [row.q_material_minor_two, row.q_material_minor_two_num],
  ])
    if (item) needs.set(item, (needs.get(item) ?? 0) + num);
  return needs;
}

/** Divine gear has pages of its own. */
export function IsQItemForgeElementOpen({ q_main_type, q_item_id }: Q_item_forge): boolean {
  if (q_main_type !== STONE) return q_main_type !== EQUIP_PLAYER && q_main_type !== EQUIP_SHUTONG;
  const gem = Q_item.Get(q_item_id);
  return !!gem && gem.q_rank <= highestGem && kinds.includes(gem.q_location);
}

const all = new Map<number, readonly Q_item_forge[]>();

/** All recipes of a kind, whether or not there is a page that offers them. */
export function GetAllItemForgeListByType(main: number): readonly Q_item_forge[] {
  let rows = all.get(main);
  if (!rows) {
    rows = Q_item_forge.GetList().filter(({ q_main_type }) => q_main_type === main);
    all.set(main, rows);
  }
  return rows;
}

export interface RecipeGroup {
  level: number;
  name: string;
  rows: readonly Q_item_forge[];
}

const groups = new Map<number, readonly RecipeGroup[]>();

/** What the page of recipes offers of a kind, the simplest first. */
export function GetItemComposeList(main: number): readonly RecipeGroup[] {
  let list = groups.get(main);
  if (!list) {
    const rows = GetAllItemForgeListByType(main).filter(IsQItemForgeElementOpen);
    const levels = [...new Set(rows.map(({ q_level }) => q_level))].sort((a, b) => a - b);
    list = levels.map((level) => {
      const own = rows.filter(({ q_level }) => q_level === level);
      return { level, name: own[0].q_name ?? '', rows: own };
    });
    groups.set(main, list);
  }
  return list;
}
