import { events, frameEvents } from '#platform/events';
import '../../test/play.page';

/** The script time of each frame in milliseconds, without its drawing. */
const times: number[] = [];
let start = 0;
events.on(frameEvents.beforeUpdate, () => {
  start = performance.now();
});
events.on(frameEvents.afterUpdate, () => {
  times.push(performance.now() - start);
});

const frameTimer = { takeTimes: (): number[] => times.splice(0) };
export type FrameTimer = typeof frameTimer;
Object.assign(window, { frameTimer });
