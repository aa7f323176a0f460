import { ToolMap } from '#engine/common/toolMap';
import { ParseUtil } from '#game/utils/parseUtil';
import type { Point } from '#platform/point';

/** One step of the route that a quest has in its table. */
export interface TaskStep {
  mapId: number;
  moveType: number;
  pos: Point;
}

const { CalcDistance } = ToolMap;

/**
 * Reads [[map, [type, [x, y], type, [x, y], ...]], ...] into the steps that are still ahead for a player at `at`:
 * what lies behind the nearest one, or would lead back, is left out. Null without a text.
 */
export function ReadTaskPath(text: string | null | undefined, mapId: number, at: Point): TaskStep[] | null {
  if (!text) return null;
  const steps: TaskStep[] = [];
  const segments = ParseUtil.ReadList<[number, (number | [number, number])[]]>(text);
  let nearest = 9999;
  segments.forEach(([map, pairs], i) => {
    if (map !== mapId && i < segments.length - 1) return;
    for (let k = 0; k + 1 < pairs.length; k += 2) {
      const [x, y] = pairs[k + 1] as [number, number];
      const pos = { x, y };
      if (map === mapId) {
        const distance = CalcDistance(pos, at);
        if (distance === 0) continue;
        if (distance < nearest) {
          nearest = distance;
          steps.shift();
        }
      }
      steps.push({ mapId: map, moveType: pairs[k] as number, pos });
    }
    if (steps.length > 1 && CalcDistance(steps[0].pos, steps[1].pos) >= CalcDistance(at, steps[1].pos)) steps.shift();
  });
  return steps;
}
