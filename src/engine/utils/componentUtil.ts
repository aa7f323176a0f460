import { Fq } from '#engine/tool/fq';
import { ErrorText } from '#engine/tool/toolBase';
import { TouchPhase, type TouchPhaseType, type Widget } from '#engine/ui/base/widget';
import { assign } from '#platform/assign';

type Listener = (this: any, widget: any) => void;

/** A control that calls its own methods and any number of listeners for its touches. */
export interface MouseEvents {
  _addMouseEvent: boolean;
  _mouseEventList: Map<TouchPhaseType, Map<object, Listener>>;
  _TouchEvent(self: Widget, type: TouchPhaseType): void;
  /** Sets the function for a phase and listener object. Another replaces it. */
  AddMouseEventListener(type: TouchPhaseType, func: Listener, selector: object): void;
  AddClickEventListener(func: Listener, selector: object): void;
  MouseDown?(): void;
  MouseMove?(): void;
  MouseUp?(): void;
  MouseCancel?(): void;
}

export interface Tips {
  isHaveTips: boolean;
  tipsInfo: string | null;
  tipsData: unknown;
  tipsPanel: unknown;
  SetTips(tipsStr: string | null, data?: unknown, panel?: unknown): void;
  CanShowTips(): boolean;
}

const hookNames = {
  [TouchPhase.Began]: 'MouseDown',
  [TouchPhase.Moved]: 'MouseMove',
  [TouchPhase.Ended]: 'MouseUp',
  [TouchPhase.Cancelled]: 'MouseCancel',
} as const;

function CallAndLogErrors(name: string, call: () => void): void {
  try {
    call();
  } catch (error) {
    Fq.Error(ErrorText(`UIComponentUtil AddMouseEventComponent _TouchEvent ${name}`, error));
  }
}

/** Adds mouse events or tips to single controls. */
export const UIComponentUtil = {
  AddMouseEventComponent(uiobj: Widget): void {
    const control = uiobj as Widget & MouseEvents;
    if (control._addMouseEvent) return;
    control._addMouseEvent = true;
    control._mouseEventList = new Map();
    if (!Object.hasOwn(control, '_TouchEvent'))
      control._TouchEvent = (self, type) => {
        const hook = hookNames[type];
        if (control[hook]) CallAndLogErrors(hook, () => control[hook]!());
        UIComponentUtil.CallMouseEvent(control._mouseEventList.get(type), self);
      };
    control.AddMouseEventListener = (type, func, selector) => {
      if (!selector) throw new Error('UI 组件 AddClickEventListener方法 selector 参数不能为空');
      const list = control._mouseEventList.get(type) ?? new Map<object, Listener>();
      control._mouseEventList.set(type, list.set(selector, func));
    };
    control.AddClickEventListener = (func, selector) => control.AddMouseEventListener(TouchPhase.Ended, func, selector);
    control.OnTouchPhase((self, type) => control._TouchEvent(self, type));
  },

  CallMouseEvent(list: ReadonlyMap<object, Listener> | undefined, self: Widget): void {
    if (list) for (const [selector, func] of [...list]) CallAndLogErrors('listener', () => func.call(selector, self));
  },

  AddTipsComponent(uiobj: Widget): void {
    const control = uiobj as Widget & Partial<Tips>;
    if (control.SetTips) return;
    control.CanShowTips = () => true;
    control.SetTips = (tipsStr, data = null, panel = null) => {
      control.isHaveTips = tipsStr != null && !(data == null && panel);
      if (control.isHaveTips) assign(control, { tipsInfo: tipsStr, tipsData: data, tipsPanel: panel });
    };
  },
};
