import type { Place } from '../art/ground/place.ts';
import { lifeOf } from '../art/life/lifeOf.ts';
import { type LoopName, loops } from '../art/life/loops.ts';
import { type Files, json } from './files.ts';

/** What lives in a place, and all that the client has to know of its loops. */
export function writeLife(place: Place): Files {
  const lives = lifeOf(place);
  const used = new Set(lives.flatMap(({ loop, flees }) => [loop, ...(flees ? [flees] : [])]));
  const told = (name: LoopName) => {
    const { layer, grown, frames, interval, rest } = loops[name];
    return { layer, grown, rest, time: frames * interval };
  };
  return { life: json({ loops: Object.fromEntries([...used].map((name) => [name, told(name)])), lives }) };
}
