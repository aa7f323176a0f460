import { ToolBase } from '#engine/tool/toolBase';
import { TimerUtil } from '#engine/utils/timerUtil';
import type { Node } from '#platform/node';
import { UIRes } from './uiRes';

/** In milliseconds: what comes later is seen coming. */
const patience = 2500;

/** A window is drawn when its pictures are there: nobody watches it being put together. */
export function ComeWhole(panel: Node): void {
  const end = ToolBase.GetTimer() + patience;
  const IsWaiting = () => !panel.destroyed && ToolBase.GetTimer() < end && UIRes.IsAwaitedIn(panel);
  panel.isDrawn = !IsWaiting();
  if (panel.isDrawn) return;
  TimerUtil.TimeUpdate(() => {
    if (IsWaiting()) return false;
    if (!panel.destroyed) panel.isDrawn = true;
    return true;
  });
}
