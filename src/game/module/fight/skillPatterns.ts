import { ToolMap } from '#engine/common/toolMap';
import { Fq } from '#engine/tool/fq';
import { ToolBase } from '#engine/tool/toolBase';
import type { SceneFightObject } from '#game/base/scene/obj/sceneFightObject';
import type { Point } from '#platform/point';
import { Directions } from './directions';
import { FightEffects } from './fightEffects';

/** A use of a skill, for which a pattern of effects is shown. */
interface SkillCast {
  caster: SceneFightObject;
  /** In the scene's coordinates, where y grows upward. */
  origin: Point;
  cell: Point;
  job: number;
  /** Milliseconds from the cast to its first effect. */
  waitMs: number;
}

const { GetTargetPointGL, AngleToRadian, DirToRadian45, RadianToAngle } = Directions;
const { RamdonRangeFloat: RandomBetween } = ToolBase;
/** Returns a random integer between both, inclusive. */
const RandomInteger = (min: number, max: number) => Math.floor(min + Math.random() * (max + 1 - min));
const directionUp = 0;
const directionDown = 4;

const ShowEffect = (
  { caster }: SkillCast,
  effectId: number | string,
  point: Point,
  delayMs: number,
  scale = 1,
  isBelow = false,
  angle = 0,
) => FightEffects.ShowSceneSkillEffect(caster, effectId, false, isBelow, delayMs, point, angle, scale);

/** Returns the point at an angle (in degrees) and a distance from the caster. */
const PointAround = (cast: SkillCast, angle: number, distance: number) =>
  GetTargetPointGL(cast.origin, AngleToRadian(angle), distance);

/** Three blades fly ahead side by side, and the ground cracks under them. */
function ShowFlyingBlades(cast: SkillCast): void {
  const { caster, origin, waitMs } = cast;
  const direction = caster.nCurDirection;
  const aheadAngle = DirToRadian45(direction);
  const isUpright = direction === directionUp || direction === directionDown;
  const [startPx, endPx] = isUpright ? [-200, 300] : [0, 500];
  const bladeLanes = [
    { lane: origin, from: startPx - 250, to: endPx - 50, time: 800, later: 0, crack: 0 },
    {
      lane: GetTargetPointGL(origin, aheadAngle - Math.PI / 2, 180),
      from: startPx - 175,
      to: endPx - 175,
      time: 720,
      later: 50,
      crack: -75,
    },
    {
      lane: GetTargetPointGL(origin, aheadAngle + Math.PI / 2, 180),
      from: startPx - 250,
      to: endPx - 250,
      time: 720,
      later: 100,
      crack: -150,
    },
  ];
  for (const { lane, from, to, time, later, crack } of bladeLanes) {
    const PointAhead = (distance: number) => GetTargetPointGL(lane, aheadAngle, distance);
    FightEffects.ShowEffectFlyToPos(PointAhead(from), PointAhead(to), 10003, time, direction, waitMs + later, 1.2);
    ShowEffect(cast, 10006, PointAhead(crack), waitMs + 200, 1, true, RadianToAngle(aheadAngle + Math.PI / 2));
  }
}

const largeSwordPlaces = [
  [345, 500],
  [50, 450],
  [140, 550],
  [200, 500],
] as const;
const swordPlaces = [
  [260, 200],
  [320, 250],
  [0, 260],
  [90, 200],
  [110, 170],
  [170, 280],
] as const;

/** A charge, an eruption, and swords that come down all around. */
function ShowEruption(cast: SkillCast): void {
  const { origin, waitMs } = cast;
  ShowEffect(cast, 103, origin, waitMs);
  ShowEffect(cast, 104, origin, waitMs + 1000, 2);
  for (const [angle, distance] of largeSwordPlaces)
    ShowEffect(cast, 101, PointAround(cast, angle, distance), waitMs + 1500);
  for (const [angle, distance] of swordPlaces)
    ShowEffect(cast, 102, PointAround(cast, angle, distance), waitMs + 1500, RandomBetween(0.5, 1.1));
}

const ringPlaces = [
  [0, 130, 0.9],
  [180, 130, 0.9],
  [250, 130, 0.9],
  [-30, 152, 1],
  [80, 100, 1],
  [210, 186, 1],
  [-130, 220, 1.1],
  [-10, 250, 0.9],
  [140, 200, 1.1],
] as const;

const RingPattern = (effectId: number) => (cast: SkillCast) => {
  for (const [angle, distance, scale] of ringPlaces)
    ShowEffect(cast, effectId, PointAround(cast, angle, distance), cast.waitMs, scale);
};

const moonPlaces = [
  [25, 250, 349],
  [105, 300, 349],
  [185, 250, 349],
  [265, 300, 349],
  [345, 250, 399],
] as const;
const snowflakeCount = 40;

/** Six moons break on the ground, and snow falls for two seconds. */
function ShowMoonsAndSnow(cast: SkillCast): void {
  const delays = [0, 400, 800, 1200, 1600, 2000];
  const NextDelay = () => cast.waitMs + delays.splice(RandomInteger(0, delays.length - 1), 1)[0];
  ShowEffect(cast, 20005, PointAround(cast, RandomBetween(0, 360), RandomInteger(-100, 99)), NextDelay());
  for (const [angle, minDistance, maxDistance] of moonPlaces)
    ShowEffect(
      cast,
      20005,
      PointAround(cast, angle + RandomBetween(0, 20), RandomInteger(minDistance, maxDistance)),
      NextDelay(),
    );
  const [x, y] = [Math.trunc(cast.origin.x), Math.trunc(cast.origin.y)];
  for (let i = 0; i < snowflakeCount; i++) {
    const start = { x: RandomInteger(x - 500, x + 499), y: RandomInteger(y + 1, y + 400) };
    const end = GetTargetPointGL(start, Math.PI / 2 + RandomBetween(0, 0.5), RandomInteger(600, 799));
    const { nCurDirection } = cast.caster;
    FightEffects.ShowEffectFlyToPos(
      start,
      end,
      20006,
      RandomInteger(1000, 1399),
      nCurDirection,
      cast.waitMs + 55 * i,
      RandomBetween(0.8, 1),
    );
  }
}

const vanishEffects = [
  [20, -50, 110, 0],
  [20, 50, 60, 160],
  [21, 70, 40, 240],
  [21, -30, 40, 400],
  [21, 40, 100, 560],
] as const;
const hiddenMs = 800;

/** The caster disappears for a moment, strikes from all sides and is back. */
function ShowVanishing(cast: SkillCast): void {
  const { caster, cell, job, waitMs } = cast;
  const targetPoint = ToolMap.GridPt2PixPt(cell.x, cell.y, true);
  const PointAt = (dx: number, dy: number) => ({ x: targetPoint.x + dx, y: dy - targetPoint.y });
  const first = job * 10_000;
  const isBelow = caster.nCurDirection === directionUp;
  for (const [effect, dx, dy, delayMs] of vanishEffects)
    ShowEffect(cast, first + effect, PointAt(dx, dy), waitMs + delayMs, 1, isBelow);
  ShowEffect(cast, first + 22, PointAt(0, 70), waitMs + 720, 1, true);
  FightEffects.ShowBodySkillEffect(caster, first + 23, false);
  FightEffects.ShowBodySkillEffect(caster, first + 24, false, false, 1, undefined, 700);
  caster.HideBody(hiddenMs);
}

/** A single effect on the target cell. */
function ShowSingleEffect(cast: SkillCast, effectId: string): void {
  const { x, y } = ToolMap.GridPt2PixPt(cast.cell.x, cast.cell.y, true);
  ShowEffect(cast, effectId, { x, y: -y }, cast.waitMs);
}

const patternsByNumber: Readonly<Record<number, (cast: SkillCast) => void>> = {
  3: ShowFlyingBlades,
  4: RingPattern(10004),
  5: ShowEruption,
  7: RingPattern(20002),
  10: ShowMoonsAndSnow,
  17: ShowVanishing,
};

/** The animations of the patterns, by the same numbers. Flying ones are drawn for each direction (`stand5`). */
const animationsByNumber: Readonly<Record<number, (job: number) => readonly string[]>> = {
  3: () => ['10003/stand5', '10006/stand'],
  4: () => ['10004/stand'],
  5: () => ['101/stand', '102/stand', '103/stand', '104/stand'],
  7: () => ['20002/stand'],
  10: () => ['20005/stand', '20006/stand5'],
  17: (job) => [0, 1, 2, 3, 4].map((i) => `${job * 10_000 + 20 + i}/stand`),
};

/**
 * Returns the entry for the profession: a pattern's number, or the name of one effect. The last entry serves all
 * further professions.
 */
function EntryOf(useEffect: string, job: number): string {
  const entries = useEffect.split(',');
  return (entries[job] ?? entries[entries.length - 1]).trim();
}

/** Returns the animations of a skill, to load them ahead. */
export function AnimationsOf(useEffect: string, job: number): readonly string[] {
  const entry = EntryOf(useEffect, job);
  const number = Number.parseInt(entry, 10);
  if (Number.isNaN(number)) return entry ? [`${entry}/stand`] : [];
  return animationsByNumber[number]?.(job) ?? [];
}

export function PlaySkillPattern(cast: SkillCast, useEffect: string): void {
  const entry = EntryOf(useEffect, cast.job);
  const number = Number.parseInt(entry, 10);
  if (Number.isNaN(number)) {
    if (entry) ShowSingleEffect(cast, entry);
  } else if (patternsByNumber[number]) patternsByNumber[number](cast);
  else if (number) Fq.Error(`Warning: attack id is not handle ${number}`);
}
