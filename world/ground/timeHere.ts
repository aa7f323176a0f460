import type { Role } from './role.ts';

/** The time that a role has spent in the game. */
interface TimeHere {
  /** Length of all earlier visits. */
  seconds: number;
  /** Beginning of the current visit, in milliseconds since 1970. */
  since: number;
}

/** Seconds since a role was last here, for its login. It doesn't need a proper logout. */
export const secondsAway = ({ seen, world }: Role): number => (seen ? Math.floor((world.date - seen) / 1000) : 0);

export const newTimeHere = ({ world }: Role): TimeHere => ({ seconds: 0, since: world.date });

/** Adds the last visit, from `since` until the role was last seen. Called at login, when the next visit begins. */
export function addLastVisit(time: TimeHere, { seen, world }: Role): void {
  if (seen > time.since) time.seconds += (seen - time.since) / 1000;
  time.since = world.date;
}

export const totalSecondsHere = ({ seconds, since }: TimeHere, { world }: Role): number =>
  Math.floor(seconds + (world.date - since) / 1000);
