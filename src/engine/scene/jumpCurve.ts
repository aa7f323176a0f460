/** Longer jumps consist of several leaps. */
const maxLeapPx = 1600;
/** Of the leap's length. */
const leapHeightShare = 0.2;

const LeapLength = (jumpLength: number) => Math.ceil(jumpLength / Math.ceil(jumpLength / maxLeapPx));

/** Number of leaps until the landing, with the current one. */
export const LeapsLeft = (jumpLength: number, leftLength: number): number =>
  jumpLength > 0 ? Math.ceil(leftLength / LeapLength(jumpLength)) : 0;

/** Height above the ground, `leftLength` pixels before the end. A second jump begins at the height of the first. */
export function JumpHeight(jumpLength: number, leftLength: number, startHeight: number, minArcPx: number): number {
  if (!(jumpLength > 0 && leftLength > 0)) return 0;
  const leapLength = LeapLength(jumpLength);
  const leftShare = (leftLength % leapLength || leapLength) / leapLength;
  return (
    Math.sin(Math.PI * leftShare) * Math.max(minArcPx, leapLength) * leapHeightShare +
    startHeight * Math.sin((Math.PI * leftShare) / 2)
  );
}

/** The height in a fall: a hop over the first quarter of the way, then down below the ground. */
export function FallHeight(fallLength: number, leftLength: number): number {
  if (!(fallLength > 0)) return 0;
  const quarter = fallLength / 4;
  const passedLength = fallLength - leftLength;
  if (passedLength < quarter)
    return Math.sin(Math.PI * Math.min(1, (quarter - passedLength) / quarter)) * fallLength * leapHeightShare;
  const share = Math.min(1, leftLength / (fallLength - quarter) / 2 + 0.5);
  return -Math.sin(Math.PI * share) * fallLength * 2;
}

/** The figure shrinks over the second quarter of its fall, to half its size. */
export function FallScale(fallLength: number, leftLength: number): number {
  if (!(fallLength > 0)) return 1;
  const quarter = fallLength / 4;
  const passedLength = fallLength - leftLength;
  if (passedLength < quarter) return 1;
  return Math.max(0.5, Math.min(1, (2 * quarter - (passedLength - quarter)) / (2 * quarter)));
}

/** Added to the time that a flight takes by its length. */
const extraFlightSeconds = 0.1;

/** How long a flight takes. The server asks, too: both must land at the same time. */
export const FlightSeconds = (lengthPx: number, maxPxPerSecond: number): number =>
  lengthPx / maxPxPerSecond + extraFlightSeconds;
