import { actionsOf } from '../art/figure/figure.ts';
import { passersby } from '../art/figure/passersby.ts';
import type { Place } from '../art/ground/place.ts';
import { lifeOf } from '../art/life/lifeOf.ts';
import { type LoopName, loops } from '../art/life/loops.ts';
import { passersbyOf } from '../art/life/passersby.ts';
import { type Files, json } from './files.ts';

/** Describes the loop of a passer-by. Passers-by are sorted among the players, and get their shadow from the game. */
function passerbyLoop(who: keyof typeof passersby, action: 'stand' | 'walk') {
  const { frames, interval } = actionsOf(passersby[who])[action];
  return [who, { layer: 'among', grown: 1, rest: 0, time: frames * interval, hasShadow: true }];
}

/** Writes what moves on a map, with all that the client needs to know of its loops. */
export function writeLife(place: Place): Files {
  const animatedObjects = lifeOf(place);
  const usedLoops = new Set(animatedObjects.flatMap(({ loop, flees }) => [loop, ...(flees ? [flees] : [])]));
  const describeLoop = (name: LoopName) => {
    const { layer, grown, frames, interval, rest } = loops[name];
    return { layer, grown, rest, time: frames * interval };
  };
  const people = passersbyOf(place);
  return {
    life: json({
      loops: Object.fromEntries([
        ...[...usedLoops].map((name) => [name, describeLoop(name)]),
        ...people.map(({ who, action }) => passerbyLoop(who, action)),
      ]),
      lives: [...animatedObjects, ...people.map(({ who, at, phase, path }) => ({ loop: who, at, phase, path }))],
    }),
  };
}
