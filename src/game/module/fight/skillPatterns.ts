import { ToolMap } from '#engine/common/toolMap';
import { Fq } from '#engine/tool/fq';
import { ToolBase } from '#engine/tool/toolBase';
import type { SceneFightObject } from '#game/base/scene/obj/sceneFightObject';
import type { Point } from '#platform/point';
import { Directions } from './directions';
import { EffectPlaces } from './effectPlaces';

/** How a skill is laid out around who casts it. */
interface Cast {
  caster: SceneFightObject;
  /** In the scene, where y grows upward. */
  at: Point;
  cell: Point;
  job: number;
  /** Milliseconds from the cast to its first effect. */
  wait: number;
}

const { GetTargetPointGL, AngleToRadian, DirToRadian45, RadianToAngle } = Directions;
const { RamdonRangeFloat: Between } = ToolBase;
/** Both ends included. */
const OneOf = (first: number, last: number) => Math.floor(first + Math.random() * (last + 1 - first));
const [up, down] = [0, 4];

const Show = (
  { caster }: Cast,
  effect: number | string,
  point: Point,
  delay: number,
  scale = 1,
  isBelow = false,
  angle = 0,
) => EffectPlaces.ShowSceneSkillEffect(caster, effect, false, isBelow, delay, point, angle, scale);

/** At an angle in degrees and a distance from the caster. */
const Around = (cast: Cast, angle: number, distance: number) =>
  GetTargetPointGL(cast.at, AngleToRadian(angle), distance);

/** Three blades fly ahead side by side, and the ground breaks under them. */
function Waves(cast: Cast): void {
  const { caster, at, wait } = cast;
  const direction = caster.nCurDirection;
  const ahead = DirToRadian45(direction);
  const isUpright = direction === up || direction === down;
  const [from, to] = isUpright ? [-200, 300] : [0, 500];
  const lanes = [
    { lane: at, from: from - 250, to: to - 50, time: 800, later: 0, crack: 0 },
    {
      lane: GetTargetPointGL(at, ahead - Math.PI / 2, 180),
      from: from - 175,
      to: to - 175,
      time: 720,
      later: 50,
      crack: -75,
    },
    {
      lane: GetTargetPointGL(at, ahead + Math.PI / 2, 180),
      from: from - 250,
      to: to - 250,
      time: 720,
      later: 100,
      crack: -150,
    },
  ];
  for (const { lane, from, to, time, later, crack } of lanes) {
    const Along = (distance: number) => GetTargetPointGL(lane, ahead, distance);
    EffectPlaces.ShowEffectFlyToPos(Along(from), Along(to), 10003, time, direction, wait + later, 1.2);
    Show(cast, 10006, Along(crack), wait + 200, 1, true, RadianToAngle(ahead + Math.PI / 2));
  }
}

const greatSwords = [
  [345, 500],
  [50, 450],
  [140, 550],
  [200, 500],
] as const;
const swords = [
  [260, 200],
  [320, 250],
  [0, 260],
  [90, 200],
  [110, 170],
  [170, 280],
] as const;

/** Strength is gathered, breaks out, and swords come down all around. */
function Eruption(cast: Cast): void {
  const { at, wait } = cast;
  Show(cast, 103, at, wait);
  Show(cast, 104, at, wait + 1000, 2);
  for (const [angle, distance] of greatSwords) Show(cast, 101, Around(cast, angle, distance), wait + 1500);
  for (const [angle, distance] of swords)
    Show(cast, 102, Around(cast, angle, distance), wait + 1500, Between(0.5, 1.1));
}

const ring = [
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

const Ring = (effect: number) => (cast: Cast) => {
  for (const [angle, distance, scale] of ring) Show(cast, effect, Around(cast, angle, distance), cast.wait, scale);
};

const moons = [
  [25, 250, 349],
  [105, 300, 349],
  [185, 250, 349],
  [265, 300, 349],
  [345, 250, 399],
] as const;
const petals = 40;

/** Six moons break on the ground, and it snows for two seconds. */
function Snow(cast: Cast): void {
  const delays = [0, 400, 800, 1200, 1600, 2000];
  const NextDelay = () => cast.wait + delays.splice(OneOf(0, delays.length - 1), 1)[0];
  Show(cast, 20005, Around(cast, Between(0, 360), OneOf(-100, 99)), NextDelay());
  for (const [angle, near, far] of moons)
    Show(cast, 20005, Around(cast, angle + Between(0, 20), OneOf(near, far)), NextDelay());
  const [x, y] = [Math.trunc(cast.at.x), Math.trunc(cast.at.y)];
  for (let i = 0; i < petals; i++) {
    const from = { x: OneOf(x - 500, x + 499), y: OneOf(y + 1, y + 400) };
    const to = GetTargetPointGL(from, Math.PI / 2 + Between(0, 0.5), OneOf(600, 799));
    const { nCurDirection } = cast.caster;
    EffectPlaces.ShowEffectFlyToPos(
      from,
      to,
      20006,
      OneOf(1000, 1399),
      nCurDirection,
      cast.wait + 55 * i,
      Between(0.8, 1),
    );
  }
}

const strokes = [
  [20, -50, 110, 0],
  [20, 50, 60, 160],
  [21, 70, 40, 240],
  [21, -30, 40, 400],
  [21, 40, 100, 560],
] as const;
const hidden = 800;

/** Gone for a moment, he strikes from all sides, and is back. */
function Vanish(cast: Cast): void {
  const { caster, cell, job, wait } = cast;
  const middle = ToolMap.GridPt2PixPt(cell.x, cell.y, true);
  const At = (dx: number, dy: number) => ({ x: middle.x + dx, y: dy - middle.y });
  const first = job * 10_000;
  const isBelow = caster.nCurDirection === up;
  for (const [effect, dx, dy, later] of strokes) Show(cast, first + effect, At(dx, dy), wait + later, 1, isBelow);
  Show(cast, first + 22, At(0, 70), wait + 720, 1, true);
  EffectPlaces.ShowBodySkillEffect(caster, first + 23, false);
  EffectPlaces.ShowBodySkillEffect(caster, first + 24, false, false, 1, undefined, 700);
  caster.HideBody(hidden);
}

/** One picture as broad as the skill reaches, where it is aimed. */
function Single(cast: Cast, effect: string): void {
  const { x, y } = ToolMap.GridPt2PixPt(cast.cell.x, cast.cell.y, true);
  Show(cast, effect, { x, y: -y }, cast.wait);
}

const patterns: Readonly<Record<number, (cast: Cast) => void>> = {
  3: Waves,
  4: Ring(10004),
  5: Eruption,
  7: Ring(20002),
  10: Snow,
  17: Vanish,
};

/** Their pictures, by the same numbers: what flies is drawn for each direction. */
const pictures: Readonly<Record<number, (job: number) => readonly string[]>> = {
  3: () => ['10003/stand5', '10006/stand'],
  4: () => ['10004/stand'],
  5: () => ['101/stand', '102/stand', '103/stand', '104/stand'],
  7: () => ['20002/stand'],
  10: () => ['20005/stand', '20006/stand5'],
  17: (job) => [0, 1, 2, 3, 4].map((i) => `${job * 10_000 + 20 + i}/stand`),
};

/** A text has an entry for each job: a pattern's number, or the name of one effect. The last serves the others. */
function EntryOf(useEffect: string, job: number): string {
  const entries = useEffect.split(',');
  return (entries[job] ?? entries[entries.length - 1]).trim();
}

/** What a skill will show, to be fetched beforehand. */
export function PicturesOf(useEffect: string, job: number): readonly string[] {
  const entry = EntryOf(useEffect, job);
  const number = Number.parseInt(entry, 10);
  if (Number.isNaN(number)) return entry ? [`${entry}/stand`] : [];
  return pictures[number]?.(job) ?? [];
}

export function PlaySkillPattern(cast: Cast, useEffect: string): void {
  const entry = EntryOf(useEffect, cast.job);
  const number = Number.parseInt(entry, 10);
  if (Number.isNaN(number)) {
    if (entry) Single(cast, entry);
  } else if (patterns[number]) patterns[number](cast);
  else if (number) Fq.Error(`Warning: attack id is not handle ${number}`);
}
