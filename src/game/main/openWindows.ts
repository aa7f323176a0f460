import type { MUIPanel } from '#engine/ui/base/panel';
import { TimerUtil } from '#engine/utils/timerUtil';
import { largeAnimation } from '#game/base/effect/lastWords';
import { Mgr } from './mgr';

/** True while a large animation, a dialog or another window covers the panel. */
export const IsCovered = (panel: MUIPanel | null): boolean =>
  TimerUtil.GetTimer() < largeAnimation.endsAt ||
  Mgr.uiMgr.IsPanelShowByName('AlertExt') ||
  Mgr.uiMgr.VisibleWindows().some((window) => window !== panel);

/** True while a window, a dialog or the chat has the player's attention. */
export const IsWindowOpen = (): boolean => Mgr.chat.isChatPanelOpen || IsCovered(null);
