import type { Point, Rect } from '#platform/point';
import { safeArea } from '#platform/winSize';
import type { Widget } from './widget';

export const JXLAYOUT_NON = 0;
export const JXLAYOUT_U = 1;
export const JXLAYOUT_RU = 2;
export const JXLAYOUT_R = 3;
export const JXLAYOUT_RB = 4;
export const JXLAYOUT_B = 5;
export const JXLAYOUT_LB = 6;
export const JXLAYOUT_L = 7;
export const JXLAYOUT_LU = 8;
export const JXLAYOUT_C = 9;

/** Where a panel stands on its layer. */
export class LayoutComponent {
  layoutType: number = JXLAYOUT_NON;
  layoutOffx = 0;
  layoutOffy = 0;
}

/** By anchor kind, the shares of the free room that lie left of the panel and below it. */
const freeSpaceShares: Record<number, readonly [across: number, along: number]> = {
  [JXLAYOUT_U]: [0.5, 1],
  [JXLAYOUT_RU]: [1, 1],
  [JXLAYOUT_R]: [1, 0.5],
  [JXLAYOUT_RB]: [1, 0],
  [JXLAYOUT_B]: [0.5, 0],
  [JXLAYOUT_LB]: [0, 0],
  [JXLAYOUT_L]: [0, 0.5],
  [JXLAYOUT_LU]: [0, 1],
  [JXLAYOUT_C]: [0.5, 0.5],
};

/** How far a panel at the window's left or right edge is moved to the right, to be beside a phone's notch. */
export function NotchOffset(type: number): number {
  const [across] = freeSpaceShares[type] ?? [];
  if (across === 0) return safeArea.left;
  return across === 1 ? -safeArea.right : 0;
}

/** The panel's place in its parent's rectangle; null for a kind that gives none. */
export function JxGetLayoutPos(
  parentRc: Rect | null,
  comp: (Widget & { layoutCom?: LayoutComponent }) | null,
  type: number,
): Point | null {
  const share = freeSpaceShares[type];
  if (!parentRc || !comp || !share) return null;
  const { x, y, width, height, layoutCom } = comp;
  const left = (parentRc.width - width) * share[0] + (layoutCom?.layoutOffx ?? 0);
  const bottom = (parentRc.height - height) * share[1] + (layoutCom?.layoutOffy ?? 0);
  return {
    x: layoutCom && left !== x ? Math.trunc(left) : x,
    y: layoutCom && bottom !== y ? Math.trunc(bottom) : y,
  };
}
