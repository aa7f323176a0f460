import { EnumResline } from '../../src/game/data/enumResline.ts';
import { rankingKinds as kinds } from '../../src/game/module/top/rankingKinds.ts';
import { roleCombatPower } from './attributes.ts';
import { growths } from './growthLines.ts';
import type { Role } from './role.ts';
import type { World } from './world.ts';

/** By what a ranking is sorted, and what decides between equals. */
type Score = readonly [value: number, detail: number];

export interface RankingEntry {
  role: Role;
  score: Score;
}

const growthScore =
  (type: number) =>
  (role: Role): Score => {
    const { layer, star } = growths(role)[type] ?? { layer: 0, star: 0 };
    return [layer, star];
  };

const scoreByKind: Readonly<Record<number, (role: Role) => Score>> = {
  [kinds.LEVEL]: ({ level, exp }) => [level, exp],
  [kinds.FIGHTPOWER]: (role) => [roleCombatPower(role), role.level],
  [kinds.HORSE]: growthScore(EnumResline.HORSE),
  [kinds.WEAPONRIDE]: growthScore(EnumResline.GUANGWU),
  [kinds.PET]: growthScore(EnumResline.SHUTONG),
  [kinds.WING]: growthScore(EnumResline.DRAGON),
  [kinds.BEAUTY_HORSE]: growthScore(EnumResline.BAOQI),
  [kinds.GEM]: (role) => [role.world.attributes.powerFrom(role, 'gems'), role.level],
  [kinds.WUXUE]: growthScore(EnumResline.WUXUE),
  [kinds.STEP]: growthScore(EnumResline.STEP),
  [kinds.ZHAOSHI]: growthScore(EnumResline.ZHAOSHI),
  [kinds.JIANLING]: growthScore(EnumResline.JIANLING),
};

const rankingCacheMs = 60_000;
const rankingCache = new WeakMap<World, Map<number, { until: number; list: readonly RankingEntry[] }>>();

/** Between equals, the older role is first. */
const byScore = (a: RankingEntry, b: RankingEntry): number =>
  b.score[0] - a.score[0] || b.score[1] - a.score[1] || a.role.id - b.role.id;

export const hasRanking = (kind: number): boolean => kind in scoreByKind;

/** A ranking, the best first; at most a minute old. */
export function rankingOf(world: World, kind: number): readonly RankingEntry[] {
  const cachedRankings = rankingCache.get(world) ?? new Map();
  rankingCache.set(world, cachedRankings);
  const last = cachedRankings.get(kind);
  if (last && world.now < last.until) return last.list;
  const list = [...world.roles.all]
    .map((role) => ({ role, score: scoreByKind[kind](role) }))
    .filter(({ score }) => score[0] > 0)
    .sort(byScore);
  cachedRankings.set(kind, { until: world.now + rankingCacheMs, list });
  return list;
}

/**
 * Returns a ranking with the role's own place as it is now, since players often look right after they have risen. The
 * place is -1 for an unranked role.
 */
export function rankingWithRole(
  role: Role,
  kind: number,
): { list: readonly RankingEntry[]; own: RankingEntry; place: number } {
  const own = { role, score: scoreByKind[kind](role) };
  const others = rankingOf(role.world, kind).filter((one) => one.role.id !== role.id);
  if (own.score[0] <= 0) return { list: others, own, place: -1 };
  const found = others.findIndex((one) => byScore(own, one) < 0);
  const place = found < 0 ? others.length : found;
  return { list: others.toSpliced(place, 0, own), own, place };
}
