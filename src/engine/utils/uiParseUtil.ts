import type { LayoutNode } from '#engine/ui/base/layoutNode';
import type { MUIPanel } from '#engine/ui/base/panel';
import type { Widget } from '#engine/ui/base/widget';
import { type Tips, UIComponentUtil } from './componentUtil';
import { GetCCColor } from './uiColor';

/** The default for an absent value; null is a value. */
export const getParam = <T>(value: T | undefined, dValue: T): T => (value === undefined ? dValue : value);

/** Sets the control's size, and its sizes for layouts. */
export function setContentSize(node: Widget, size: LayoutNode['Size']): void {
  const { X = 0, Y = 0 } = size ?? {};
  if (size) node.setContentSize(X, Y);
  node.uiWidth = node.initWidth = X;
  node.uiHeight = node.initHeight = Y;
}

/** Reads the layout keys that all controls have in common. */
export const UIParseUtil = {
  /** With `enableContent` the control takes its content's size and the file's is left out. */
  WidgetAttributes(widget: Widget, json: LayoutNode, enableContent = false): void {
    if (!enableContent) setContentSize(widget, json.Size);
    if (json.tipsId) {
      UIComponentUtil.AddTipsComponent(widget);
      (widget as Widget & Tips).SetTips(json.tipsId);
    }
    const { X = 0, Y = 0 } = json.Position ?? {};
    widget.setPosition(X, Y);
    widget.initX = X;
    widget.initY = Y;
    widget.setAnchor(json.AnchorPoint?.ScaleX ?? 0, json.AnchorPoint?.ScaleY ?? 0);
    UIParseUtil._RareAttributes(widget, json);
  },

  /** Keys that hardly any layout has. */
  _RareAttributes(widget: Widget, json: LayoutNode): void {
    const { Name, Tag, FlipX, FlipY, zOrder, VisibleForFrame, Alpha, TouchEnable, Scale, CColor } = json;
    if (Name !== undefined) widget.name = Name;
    widget.tag = Tag ?? 0;
    if (Scale) widget.setScale(Scale.ScaleX ?? 1, Scale.ScaleY ?? 1);
    if (FlipX) widget.scaleX = -widget.scaleX;
    if (FlipY) widget.scaleY = -widget.scaleY;
    if (zOrder !== undefined) widget.z = zOrder;
    if (VisibleForFrame === false) widget.visible = false;
    if (Alpha !== undefined) widget.opacity = Alpha;
    if (TouchEnable !== undefined) widget.SetTouchEnabled(TouchEnable);
    if (CColor !== undefined) widget.color = GetCCColor(CColor).rgb;
  },

  ParsePanel(widget: MUIPanel, json: LayoutNode): void {
    UIParseUtil.WidgetAttributes(widget, json);
    widget.ReadBackground();
  },
};
