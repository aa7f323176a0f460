import type { Role } from './role.ts';

/** How long somebody has been here, in seconds: earlier visits, and since when he is here again. */
interface Stay {
  seconds: number;
  /** In milliseconds since 1970. */
  since: number;
}

/** Seconds for which somebody was away who is just coming in. However he went: nobody has to hear him leave. */
export const awayFor = ({ seen, world }: Role): number => (seen ? Math.floor((world.date - seen) / 1000) : 0);

export const newStay = ({ world }: Role): Stay => ({ seconds: 0, since: world.date });

/** For whoever is just coming in: his last visit has ended when he was last seen. */
export function comeBack(stay: Stay, { seen, world }: Role): void {
  if (seen > stay.since) stay.seconds += (seen - stay.since) / 1000;
  stay.since = world.date;
}

export const secondsIn = ({ seconds, since }: Stay, { world }: Role): number =>
  Math.floor(seconds + (world.date - since) / 1000);
