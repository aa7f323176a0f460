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
let lastClickTime = 0;

/** Plays a click of a wheel of fortune. */
export function PlayWheelClick(): void {
  const now = TimerUtil.GetTimer();
  if (now - lastClickTime < minClickIntervalMs) return;
  lastClickTime = now;
  Mgr.gameSoundMgr.PlaySound('wheel', SoundType.UI);
}

/**
 * A light that runs from place to place: it gets faster, slows down before its last steps, and stops.
 * `firstStepSeconds` has the seconds after each of its first steps.
 */
export function RunLight(
  stepCount: number,
  firstStepSeconds: readonly number[],
  OnStep: (step: number) => void,
  OnStop: () => void,
): Action {
  const times: number[] = [];
  for (let step = 1, time = 0; step <= stepCount; step++) {
    times.push(time);
    time += slowingStepSeconds[stepCount - step - 1] || firstStepSeconds[step - 1] || fastStepSeconds;
  }
  const totalSeconds = times.at(-1) ?? 0;
  let step = 0;
  const moveLight = progress(totalSeconds, (share) => {
    const from = step;
    while (step < stepCount && times[step] <= share * totalSeconds) OnStep(++step);
    if (step > from) PlayWheelClick();
  });
  return sequence(moveLight, call(OnStop));
}
