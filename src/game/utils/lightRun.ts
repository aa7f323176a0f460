import { TimerUtil } from '#engine/utils/timerUtil';
import { SoundType } from '#game/base/sound/soundType';
import { Mgr } from '#game/main/mgr';
import { type Action, call, progress, sequence } from '#platform/action';

/** In seconds, before the last steps, the last first; it is fastest between. */
const [slowing, fast] = [[0.8, 0.6, 0.5, 0.4, 0.3, 0.2, 0.1], 0.03];

/** In milliseconds: closer than this the teeth of a wheel are one noise. */
const apart = 70;
let lastTooth = 0;

/** A tooth of a wheel of fortune goes by. */
export function Tooth(): void {
  const now = TimerUtil.GetTimer();
  if (now - lastTooth < apart) return;
  lastTooth = now;
  Mgr.gameSoundMgr.PlaySound('wheel', SoundType.UI);
}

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
    const from = step;
    while (step < steps && times[step] <= share * all) Step(++step);
    if (step > from) Tooth();
  });
  return sequence(Move, call(Stop));
}
