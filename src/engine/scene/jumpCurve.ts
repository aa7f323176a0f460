/** In pixels. Longer jumps consist of several leaps. */
const maxLeapLength = 1600;
/** Height of a leap, as a share of its length. */
const steepness = 0.2;

const LeapLength = (whole: number) => Math.ceil(whole / Math.ceil(whole / maxLeapLength));

/** The number of the current leap, counted from the last one; 0 after landing. */
export const JumpPart = (whole: number, left: number): number => (whole > 0 ? Math.ceil(left / LeapLength(whole)) : 0);

/** Height above the ground with `left` pixels to go. A second jump begins at the height that the first has reached. */
export function JumpHeight(whole: number, left: number, startHeight: number, smallestArc: number): number {
  if (!(whole > 0 && left > 0)) return 0;
  const leap = LeapLength(whole);
  const share = (left % leap || leap) / leap;
  return (
    Math.sin(Math.PI * share) * Math.max(smallestArc, leap) * steepness + startHeight * Math.sin((Math.PI * share) / 2)
  );
}

/** The height in a fall: a hop over the first quarter of the way, then down below the ground. */
export function FallHeight(whole: number, left: number): number {
  if (!(whole > 0)) return 0;
  const quarter = whole / 4;
  const gone = whole - left;
  if (gone < quarter) return Math.sin(Math.PI * Math.min(1, (quarter - gone) / quarter)) * whole * steepness;
  const share = Math.min(1, left / (whole - quarter) / 2 + 0.5);
  return -Math.sin(Math.PI * share) * whole * 2;
}

/** The figure shrinks over the second quarter of its fall, to half its size. */
export function FallScale(whole: number, left: number): number {
  if (!(whole > 0)) return 1;
  const quarter = whole / 4;
  const gone = whole - left;
  if (gone < quarter) return 1;
  return Math.max(0.5, Math.min(1, (2 * quarter - (gone - quarter)) / (2 * quarter)));
}
