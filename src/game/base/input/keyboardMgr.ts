import type { MUIButton } from '#engine/ui/base/button';
import { Mgr } from '#game/main/mgr';
import { ChannelUtil } from '#game/ways/channelUtil';
import { onKey } from '#platform/keyboard';
import type { Touch } from '#platform/touch';
import { WalkKeys } from './walkKeys';

/** As its own button would, or a tap beside it. */
function CloseWindow(): boolean {
  if (Mgr.chat.isChatPanelOpen) {
    Mgr.chat.ShowHideChatPanel(false);
    return true;
  }
  for (const panel of Mgr.uiMgr.Windows()) {
    const { btnClose } = panel as { btnClose?: MUIButton };
    if (btnClose?.isVisibleInScene) btnClose.ClickCallback({} as Touch);
    else if (panel.isClosePanel) Mgr.uiMgr.HidePanel(panel);
    else continue;
    return true;
  }
  return false;
}

/** What the device's own keys mean. */
export const KeyboardMgr = {
  Init() {
    onKey(Mgr.sceneLayer.oSceneRoot, { down: KeyboardMgr.OnKeyDown, up: KeyboardMgr.OnKeyUp });
    return KeyboardMgr;
  },

  /** Back closes the uppermost window, and with none open leaves the game. A channel's software asks by itself; without one it is also Escape, and soon hit by mistake. */
  OnKeyDown(key: string): void {
    WalkKeys.Down(key);
    if (key !== 'Back' || CloseWindow()) return;
    if (ChannelUtil.enabled) ChannelUtil.OnGame_Exit();
    else Mgr.tips.Ask('你确定要退出游戏吗？', () => ChannelUtil.OnGame_Exit());
  },

  OnKeyUp: WalkKeys.Up,
};
