/** The kinds of controls, by which they are copied. */
export const EnumPanelType = {
  BUTTON: 'uibutton',
  PANEL: 'uipanel',
  CHECKBOX: 'uicheckbox',
  EDIT: 'uiedit',
  GRID: 'uigrid',
  GRID_GROUP: 'uigridgroup',
  IMAGE_LABEL: 'uiimagelabel',
  LABEL: 'uilabel',
  PROGRESS_BAR: 'uiprogressbar',
  SCROLL_PANEL: 'uiscrollpanel',
  SLIDER: 'uislider',
  IMAGE: 'uiimage',
} as const;

/** What lies below an open panel: nothing, a dark veil with all below it hidden, or only the veil. */
export const MUIPanelModelType = { NONE: 0, BLUR: 1, ALPHABLACK: 2 } as const;

/** The layers, in the order of the manager's lists; on screen, the fixed one lies lowest and the tips highest. */
export const PanelLayer = { DEF: -1, POP: 0, FIX: 1, TOP: 2, TIP: 3 } as const;
