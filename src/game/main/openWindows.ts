import type { MUIPanel } from '#engine/ui/base/panel';
import { TimerUtil } from '#engine/utils/timerUtil';
import { largeAnimation } from '#game/base/effect/lastWords';
import { Mgr } from './mgr';

/** True while a large animation, a dialog or another window covers the panel. The `ignored` windows don't count. */
export const IsCovered = (panel: MUIPanel | null, ignored: readonly string[] = []): boolean =>
  TimerUtil.GetTimer() < largeAnimation.endsAt ||
  Mgr.uiMgr.IsPanelShowByName('AlertExt') ||
  Mgr.uiMgr.VisibleWindows().some((window) => window !== panel && !ignored.includes(window.PanelName()));

/** Windows that also open without a tap, and may stay until one. A conversation doesn't wait for them. */
export const windowsBesideTalk: readonly string[] = ['TaskXuanShangRenWuExt', 'RedPacketInfoExt', 'AwardZhanshiExt'];

/** True while a window, a dialog or the chat has the player's attention. */
export const IsWindowOpen = (): boolean => Mgr.chat.isChatPanelOpen || IsCovered(null);
