import { type Action, fadeOut, fadeTo, moveBy, together } from '#platform/action';
import { TipsEnum } from './tipsEnum';

/** The animation of one type of notice. */
export interface NoticeMotion {
  /** The start position above the notice's point: heights of the notice, and pixels that are added. */
  startHeightFactor?: number;
  startOffsetPx?: number;
  /** The opacity at the start; 255 by default. */
  startOpacity?: number;
  createShowAction(): Action;
  /** How long the notice stays before it disappears, in milliseconds. */
  stayMs?: number;
  /** The animation at the end. Without one the notice disappears at once. */
  createHideAction?(): Action;
}

export const noticeMotionByType: Readonly<Record<number, NoticeMotion>> = {
  // Static notices never stop, since the next ones would slide over them.
  [TipsEnum.TYPE_STATIC]: {
    startHeightFactor: 1,
    createShowAction: () => moveBy(2, 0, 132),
    createHideAction: () => together(moveBy(1, 0, 66), fadeOut(1)),
  },
  [TipsEnum.TYPE_TOUCH]: {
    startHeightFactor: 1,
    startOffsetPx: -100,
    startOpacity: 0,
    createShowAction: () => together(moveBy(1, 0, 40), fadeTo(0.5, 255)),
    stayMs: 3000,
    createHideAction: () => together(moveBy(1, 0, -100), fadeOut(1)),
  },
  [TipsEnum.TYPE_TOUCH_UP_HIDE]: {
    startHeightFactor: 0.5,
    createShowAction: () => together(moveBy(2.5, 0, 40), fadeTo(0.5, 153)),
    createHideAction: () => fadeOut(1),
  },
  [TipsEnum.TYPE_TOUCH_UP]: {
    startHeightFactor: 1,
    createShowAction: () => moveBy(1.5, 0, 40),
    createHideAction: () => fadeOut(0.5),
  },
  [TipsEnum.TYPE_ROLE_CENTER]: { createShowAction: () => together(moveBy(3, 0, 40), fadeTo(3, 102)) },
  [TipsEnum.TYPE_UP_HIDE]: {
    startHeightFactor: 1,
    createShowAction: () => moveBy(1.5, 0, 40),
    createHideAction: () => fadeOut(1),
  },
  [TipsEnum.TYPE_UPLEFT_HIDE]: { startHeightFactor: 1, createShowAction: () => moveBy(1.5, -85, 85) },
  [TipsEnum.TYPE_UPRIGHT_HIDE]: {
    startHeightFactor: 1,
    createShowAction: () => together(moveBy(3, 40, 40), fadeTo(3, 102)),
  },
  [TipsEnum.TYPE_BOTTOM_HIDE]: { startOpacity: 0, createShowAction: () => fadeTo(0.5, 255), stayMs: 3000 },
};
