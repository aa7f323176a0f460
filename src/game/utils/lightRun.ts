import { type Action, call, progress, sequence } from '#platform/action';

/** In seconds, before the last steps, the last first; it is fastest between. */
const [slowing, fast] = [[0.8, 0.6, 0.5, 0.4, 0.3, 0.2, 0.1], 0.03];

/**
 * A light runs from place to place: it gathers speed, resting so many seconds after each of its first steps, flies,
 * hesitates before the last ones, and comes to rest.
 */
export function LightRun(
  steps: number,
  starting: readonly number[],
  Step: (step: number) => void,
  Stop: () => void,
): Action {
  const times: number[] = [];
  for (let step = 1, time = 0; step <= steps; step++) {
    times.push(time);
    time += slowing[steps - step - 1] || starting[step - 1] || fast;
  }
  const all = times.at(-1) ?? 0;
  let step = 0;
  const Move = progress(all, (share) => {
    while (step < steps && times[step] <= share * all) Step(++step);
  });
  return sequence(Move, call(Stop));
}
