import { type Action, fadeOut, fadeTo, moveBy, together } from '#platform/action';
import { TipsEnum } from './tipsEnum';

/** The animation of one type of notice. */
export interface NoticeMotion {
  /** The start position above the notice's point: `lift` in heights of the notice, `dy` in pixels. */
  lift?: number;
  dy?: number;
  /** The opacity at the start; 255 by default. */
  opacity?: number;
  show(): Action;
  /** How long the notice stays before it disappears, in milliseconds. */
  stay?: number;
  /** The animation at the end. Without one the notice disappears at once. */
  hide?(): Action;
}

export const noticeMotions: Readonly<Record<number, NoticeMotion>> = {
  // Static notices never stop, since the next ones would slide over them.
  [TipsEnum.TYPE_STATIC]: {
    lift: 1,
    show: () => moveBy(2, 0, 132),
    hide: () => together(moveBy(1, 0, 66), fadeOut(1)),
  },
  [TipsEnum.TYPE_TOUCH]: {
    lift: 1,
    dy: -100,
    opacity: 0,
    show: () => together(moveBy(1, 0, 40), fadeTo(0.5, 255)),
    stay: 3000,
    hide: () => together(moveBy(1, 0, -100), fadeOut(1)),
  },
  [TipsEnum.TYPE_TOUCH_UP_HIDE]: {
    lift: 0.5,
    show: () => together(moveBy(2.5, 0, 40), fadeTo(0.5, 153)),
    hide: () => fadeOut(1),
  },
  [TipsEnum.TYPE_TOUCH_UP]: { lift: 1, show: () => moveBy(1.5, 0, 40), hide: () => fadeOut(0.5) },
  [TipsEnum.TYPE_ROLE_CENTER]: { show: () => together(moveBy(3, 0, 40), fadeTo(3, 102)) },
  [TipsEnum.TYPE_UP_HIDE]: { lift: 1, show: () => moveBy(1.5, 0, 40), hide: () => fadeOut(1) },
  [TipsEnum.TYPE_UPLEFT_HIDE]: { lift: 1, show: () => moveBy(1.5, -85, 85) },
  [TipsEnum.TYPE_UPRIGHT_HIDE]: { lift: 1, show: () => together(moveBy(3, 40, 40), fadeTo(3, 102)) },
  [TipsEnum.TYPE_BOTTOM_HIDE]: { opacity: 0, show: () => fadeTo(0.5, 255), stay: 3000 },
};
