import { ToolBase } from '#engine/tool/toolBase';
import { TimerUtil } from '#engine/utils/timerUtil';
import type { Node } from '#platform/node';
import { UIRes } from './uiRes';

/** After this time the window is drawn even if pictures are missing. */
const maxWaitMs = 2500;

/** Draws a window only when its pictures have loaded, so that they don't appear one by one. */
export function HideUntilLoaded(panel: Node): void {
  const end = ToolBase.GetTimer() + maxWaitMs;
  const IsWaiting = () => !panel.destroyed && ToolBase.GetTimer() < end && UIRes.IsLoadingWithin(panel);
  panel.isDrawn = !IsWaiting();
  if (panel.isDrawn) return;
  TimerUtil.TimeUpdate(() => {
    if (IsWaiting()) return false;
    if (!panel.destroyed) panel.isDrawn = true;
    return true;
  });
}
