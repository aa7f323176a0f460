import { Q_item_forge } from '#game/data/bean/forging';
import { Q_item } from '#game/data/bean/items';
import { StoneAttributeEnum } from '#game/utils/forgeRules';

/** `q_main_type` of recipes. */
export const EnumItemForgeType = { STONE: 1, PLAYER_EQUIP: 2, EQUIP_PLAYER: 3, EQUIP_SHUTONG: 4, CLOAK: 5 } as const;

const { STONE, EQUIP_PLAYER, EQUIP_SHUTONG } = EnumItemForgeType;
const gemSlots: readonly number[] = Object.values(StoneAttributeEnum);
/** Gems of a higher rank can't be combined. */
export const maxGemRank = 9;

/** Returns the number of each material that one piece takes. A material that the row names twice is added up. */
export function GetItemForgeCondition(row: Q_item_forge | undefined): Map<number, number> {
  const neededCounts = new Map<number, number>();
  if (!row) return neededCounts;
  for (const [item, num] of [
    [row.q_material_main, row.q_material_main_num],
    [row.q_material_minor_one, row.q_material_minor_one_num],
    [row.q_material_minor_two, row.q_material_minor_two_num],
  ])
    if (item) neededCounts.set(item, (neededCounts.get(item) ?? 0) + num);
  return neededCounts;
}

/** True if the combining page offers the recipe. Divine gear has pages of its own. */
export function IsQItemForgeElementOpen({ q_main_type, q_item_id }: Q_item_forge): boolean {
  if (q_main_type !== STONE) return q_main_type !== EQUIP_PLAYER && q_main_type !== EQUIP_SHUTONG;
  const gem = Q_item.Get(q_item_id);
  return !!gem && gem.q_rank <= maxGemRank && gemSlots.includes(gem.q_location);
}

const recipesByType = new Map<number, readonly Q_item_forge[]>();

/** Returns all recipes of a type, also those that no page offers. */
export function GetAllItemForgeListByType(main: number): readonly Q_item_forge[] {
  let rows = recipesByType.get(main);
  if (!rows) {
    rows = Q_item_forge.GetList().filter(({ q_main_type }) => q_main_type === main);
    recipesByType.set(main, rows);
  }
  return rows;
}

/** Recipes of one level, which the combining page lists under one name. */
export interface RecipeGroup {
  level: number;
  name: string;
  rows: readonly Q_item_forge[];
}

const groupsByType = new Map<number, readonly RecipeGroup[]>();

/** Returns the recipes of a type that the combining page offers, lowest level first. */
export function GetItemComposeList(main: number): readonly RecipeGroup[] {
  let list = groupsByType.get(main);
  if (!list) {
    const rows = GetAllItemForgeListByType(main).filter(IsQItemForgeElementOpen);
    const levels = [...new Set(rows.map(({ q_level }) => q_level))].sort((a, b) => a - b);
    list = levels.map((level) => {
      const rowsOfLevel = rows.filter(({ q_level }) => q_level === level);
      return { level, name: rowsOfLevel[0].q_name ?? '', rows: rowsOfLevel };
    });
    groupsByType.set(main, list);
  }
  return list;
}
