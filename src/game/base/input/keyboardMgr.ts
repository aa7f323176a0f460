import { Mgr } from '#game/main/mgr';
import { ChannelUtil } from '#game/ways/channelUtil';
import { onKey } from '#platform/keyboard';
import { WalkKeys } from './walkKeys';

/** Closes the uppermost window or the chat. False if none was open. */
function GoBack(): boolean {
  if (Mgr.uiMgr.Back()) return true;
  const isChatting = Mgr.chat.isChatPanelOpen;
  if (isChatting) Mgr.chat.ShowHideChatPanel(false);
  return isChatting;
}

/** Handles the keyboard and the device's own keys. */
export const KeyboardMgr = {
  Init() {
    onKey(Mgr.sceneLayer.oSceneRoot, { down: KeyboardMgr.OnKeyDown, up: KeyboardMgr.OnKeyUp });
    return KeyboardMgr;
  },

  /**
   * The Back key closes a window, or leaves the game if there is none. A channel's software asks the player before that.
   * Without one the game asks, since Escape is also Back and easily hit by mistake.
   */
  OnKeyDown(key: string): void {
    WalkKeys.OnKeyDown(key);
    if (key !== 'Back' || GoBack()) return;
    if (ChannelUtil.enabled) ChannelUtil.OnGame_Exit();
    else Mgr.tips.AskPlayer('你确定要退出游戏吗？', () => ChannelUtil.OnGame_Exit());
  },

  OnKeyUp: WalkKeys.OnKeyUp,
};
