import { TimerUtil } from '#engine/utils/timerUtil';
import { SoundType } from '#game/base/sound/soundType';
import { Mgr } from '#game/main/mgr';
import { type Action, call, progress, sequence } from '#platform/action';

/** Seconds after each of the last steps, the last one first. */
const slowingStepSeconds = [0.8, 0.6, 0.5, 0.4, 0.3, 0.2, 0.1];
/** Seconds after each step between the first and the last ones. */
const fastStepSeconds = 0.03;

/** A wheel's clicks that come sooner after the last one aren't played. */
const minClickIntervalMs = 70;
let lastClick = 0;

/** Plays a click of a wheel of fortune. */
export function PlayWheelClick(): void {
  const now = TimerUtil.GetTimer();
  if (now - lastClick < minClickIntervalMs) return;
  lastClick = now;
  Mgr.gameSoundMgr.PlaySound('wheel', SoundType.UI);
}

/**
 * A light that runs from place to place: it gets faster, slows down before its last steps, and stops.
 * `firstStepSeconds` has the seconds after each of its first steps.
 */
export function RunLight(
  steps: number,
  firstStepSeconds: readonly number[],
  Step: (step: number) => void,
  Stop: () => void,
): Action {
  const times: number[] = [];
  for (let step = 1, time = 0; step <= steps; step++) {
    times.push(time);
    time += slowingStepSeconds[steps - step - 1] || firstStepSeconds[step - 1] || fastStepSeconds;
  }
  const all = times.at(-1) ?? 0;
  let step = 0;
  const Move = progress(all, (share) => {
    const from = step;
    while (step < steps && times[step] <= share * all) Step(++step);
    if (step > from) PlayWheelClick();
  });
  return sequence(Move, call(Stop));
}
