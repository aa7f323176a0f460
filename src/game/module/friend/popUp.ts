import type { MUIPanel } from '#engine/ui/base/panel';

/** Stands beside what it belongs to: a touch elsewhere closes it, and goes on to what lies there. */
export function PopUp(panel: MUIPanel): void {
  panel.isClosePanel = true;
  panel.onTouch({
    swallow: false,
    began({ x, y }) {
      if (!panel.containsWorldPoint(x, y)) panel.closeHandler?.();
      return false;
    },
  });
}
