import type { MUIPanel } from '#engine/ui/base/panel';

/** Makes the panel a popup: a touch outside closes it, and also reaches the control below. */
export function MakePopup(panel: MUIPanel): void {
  panel.isClosePanel = true;
  panel.onTouch({
    swallow: false,
    began({ x, y }) {
      if (!panel.containsWorldPoint(x, y)) panel.closeHandler?.();
      return false;
    },
  });
}
