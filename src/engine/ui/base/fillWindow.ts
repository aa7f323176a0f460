import { events } from '#platform/events';
import { winSize } from '#platform/winSize';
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
    else widget.x = widget.initX + (dock === 'right' ? extraWidth : extraWidth / 2);
  }
}

/** Makes a screen fill the window. Children with `dock` in their layout move with the edge, or grow if it is "wide". */
export function FillWindow(panel: MUIPanel): void {
  FitToWindow(panel);
  events.on('resize', () => FitToWindow(panel), panel);
}
