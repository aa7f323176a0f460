import { Mgr } from '#game/main/mgr';
import { ChannelUtil } from '#game/ways/channelUtil';
import { onKey } from '#platform/keyboard';
import { WalkKeys } from './walkKeys';

/** What the device's own keys mean. */
export const KeyboardMgr = {
  Init() {
    onKey(Mgr.sceneLayer.oSceneRoot, { down: KeyboardMgr.OnKeyDown, up: KeyboardMgr.OnKeyUp });
    return KeyboardMgr;
  },

  /** Back leaves the game. A channel's software asks by itself; without one it is also Escape, and soon hit by mistake. */
  OnKeyDown(key: string): void {
    WalkKeys.Down(key);
    if (key !== 'Back') return;
    if (ChannelUtil.enabled) ChannelUtil.OnGame_Exit();
    else Mgr.tips.Ask('你确定要退出游戏吗？', () => ChannelUtil.OnGame_Exit());
  },

  OnKeyUp: WalkKeys.Up,
};
