import { Mgr } from '#game/main/mgr';
import { ChannelUtil } from '#game/utils/channelUtil';
import { onKey } from '#platform/keyboard';

/** What the device's own keys mean. */
export const KeyboardMgr = {
  Init() {
    onKey(Mgr.sceneLayer.oSceneRoot, { down: KeyboardMgr.OnKeyDown, up: KeyboardMgr.OnKeyUp });
    return KeyboardMgr;
  },

  /** Back leaves the game. With a channel's software it is asked first. */
  OnKeyDown(key: string): void {
    if (key === 'Back') ChannelUtil.OnGame_Exit();
  },

  OnKeyUp(_key: string): void {},
};
