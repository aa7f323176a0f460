import { events } from '#platform/events';
import { safeArea, winSize } from '#platform/winSize';
import type { MUIPanel } from './panel';
import { Widget } from './widget';

function FitToWindow(panel: MUIPanel): void {
  const extraWidth = winSize.width - panel.initWidth;
  panel.SetContentSize(winSize.width, winSize.height);
  panel.setPosition(0, 0);
  for (const child of panel.children) {
    const dock = child instanceof Widget && child.jsonobj?.dock;
    if (!dock) continue;
    const widget = child as Widget;
    if (dock === 'wide') widget.SetContentSize(widget.initWidth + extraWidth, widget.initHeight);
    else if (dock === 'middle') widget.x = widget.initX + extraWidth / 2;
    else widget.x = widget.initX + extraWidth - (dock === 'corner' ? safeArea.right : 0);
  }
}

/**
 * Makes a screen fill the window. Children with `dock` in their layout move with the edge, or grow if it is "wide". Those
 * in the "corner" keep clear of a phone's round one.
 */
export function FillWindow(panel: MUIPanel): void {
  FitToWindow(panel);
  events.on('resize', () => FitToWindow(panel), panel);
}
