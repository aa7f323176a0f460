/*
 * Swallows touches, closes its panel on release if the panel allows it, and fits its fill to each
 * new size.
 */
import { Draw } from '#platform/draw';
import type { MUIPanel } from './panel';

const veilOpacity = 140;

/** The dark veil under a modal panel. It stops all touches. */
export class BackgroundBlack extends Draw {
  constructor(readonly panel: MUIPanel) {
    super();
    this.onTouch({
      swallow: true,
      began: () => true,
      ended: () => {
        if (panel.isClosePanel) panel.closeHandler?.();
      },
    });
  }

  override setContentSize(width: number, height: number): void {
    super.setContentSize(width, height);
    // Without clearing, each resize would add another translucent layer and darken the veil.
    this.clear().rect(0, 0, width, height, { fill: 0, opacity: veilOpacity });
  }
}
