import { Q_map, Q_minimapshow } from '#game/data/bean/maps';
import { Q_monster, Q_monster_dropprob } from '#game/data/bean/monsters';
import { Q_target, Q_tujian } from '#game/data/bean/npcs';
import type { Point } from '#platform/point';

/** `q_monster_type` of monsters that are neither elite monsters nor bosses. */
export const normalMonster = 1;
/** The player is at least this many levels above a monster that is hunted for an item. */
const minLevelsAboveMonster = 2;
/** The player is at least this many levels above a boss that is hunted for an item. */
const minLevelsAboveBoss = 10;

/** A monster to hunt for, and where it lives. */
export interface Prey {
  model: number;
  map: number;
  cell: Point;
}

/** Returns the monster that a player of this level hunts for experience. */
export function PreyForLevel(level: number): Prey | undefined {
  const row = Q_target.Get(level) ?? Q_target.GetList().at(-1);
  if (!row) return undefined;
  const [[[model]], [[x, y]]] = [row.q_monsterid, row.q_target].map((text) => JSON.parse(text!) as number[][]);
  return { model, map: row.q_mapid, cell: { x, y } };
}

/** The monsters that live on a map of the open country. Empty for other maps. */
export const MonstersOfMap = (map: number): Prey[] =>
  (Q_minimapshow.Get(map)?.q_monster_coord?.split(';') ?? []).filter(Boolean).map((entry) => {
    const [model, x, y] = entry.split('_').map(Number);
    return { model, map, cell: { x, y } };
  });

/** A monster drops the items of its drop table, and its card of the monster album. */
const Drops = (monster: number, item: number): boolean =>
  Q_tujian.GetList().some((card) => card.q_item === item && card.q_monster_id === monster) ||
  (JSON.parse(Q_monster_dropprob.Get(monster)?.q_goods || '[]') as number[][]).some(
    ([model, , chance]) => model === item && chance > 0,
  );

/** Returns the best monster to hunt for an item: a normal one if possible, and one that the player can beat. */
export function PreyWithItem(item: number, level: number): Prey | undefined {
  const RowOf = ({ model }: Prey) => Q_monster.Get(model)!;
  const all = Q_minimapshow.GetList()
    .flatMap(({ q_mapid }) => MonstersOfMap(q_mapid))
    .filter(({ model }) => Drops(model, item))
    .sort((a, b) => RowOf(a).q_grade - RowOf(b).q_grade);
  const normal = all.filter((prey) => RowOf(prey).q_monster_type === normalMonster);
  const [found, levelsAbove] = normal.length ? [normal, minLevelsAboveMonster] : [all, minLevelsAboveBoss];
  const IsBeatable = (prey: Prey) =>
    RowOf(prey).q_grade + levelsAbove <= level && (Q_map.Get(prey.map)?.q_map_min_level ?? 0) <= level;
  return found.findLast(IsBeatable) ?? found[0];
}
