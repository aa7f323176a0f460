/** One control of a layout file. All controls built from the file share its nodes, so they must not be changed. */
export interface LayoutNode {
  type: string;
  id: string;
  Position?: XY;
  Size?: XY | null;
  AnchorPoint?: { ScaleX?: number; ScaleY?: number };
  childs?: (LayoutNode | null)[];
  tipsId?: string;
  /** Only at the root: the atlases that its pictures come from, besides the common one. */
  publicres?: string[];
  /** Every type has keys of its own. */
  [key: string]: any;
}

export interface XY {
  X?: number;
  Y?: number;
}

/** The part of a picture that stretches, from its upper left corner. */
export interface SliceRect {
  x?: number;
  y?: number;
  width?: number;
  height?: number;
}
