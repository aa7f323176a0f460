import { Mgr } from '#game/main/mgr';
import { ChannelUtil } from '#game/ways/channelUtil';
import { onKey } from '#platform/keyboard';
import { WalkKeys } from './walkKeys';

/** One step back from whatever lies over the game. */
function GoBack(): boolean {
  if (Mgr.uiMgr.Back()) return true;
  const isChatting = Mgr.chat.isChatPanelOpen;
  if (isChatting) Mgr.chat.ShowHideChatPanel(false);
  return isChatting;
}

/** What the device's own keys mean. */
export const KeyboardMgr = {
  Init() {
    onKey(Mgr.sceneLayer.oSceneRoot, { down: KeyboardMgr.OnKeyDown, up: KeyboardMgr.OnKeyUp });
    return KeyboardMgr;
  },

  /** Back goes one step back, and from the bare main screen leaves the game. A channel's software asks by itself; without one it is also Escape, and soon hit by mistake. */
  OnKeyDown(key: string): void {
    WalkKeys.Down(key);
    if (key !== 'Back' || GoBack()) return;
    if (ChannelUtil.enabled) ChannelUtil.OnGame_Exit();
    else Mgr.tips.Ask('你确定要退出游戏吗？', () => ChannelUtil.OnGame_Exit());
  },

  OnKeyUp: WalkKeys.Up,
};
