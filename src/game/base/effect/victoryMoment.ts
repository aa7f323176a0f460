import { UIRes } from '#engine/ui/base/uiRes';
import { TimerUtil } from '#engine/utils/timerUtil';
import { Mgr } from '#game/main/mgr';
import { IsWindowOpen } from '#game/main/openWindows';
import { call, curves, delay, ease, fadeTo, moveBy, scaleTo, sequence, together } from '#platform/action';
import { Node } from '#platform/node';
import { Sprite } from '#platform/sprite';
import { winSize } from '#platform/winSize';
import { SoundType } from '../sound/soundType';
import { EffectUtil } from './effectUtil';
import { largeAnimation } from './lastWords';

const atlas = 'other/danrenfuben';
const parts = ['stroke', 'swords', 'words'].map((name) => `${atlas}/image/win/${name}.png`);
/** Points above the middle of the window. */
const offsetYPx = 190;
const durationMs = 2400;
const finalScale = 0.5;
const coinCount = 14;
const haloEffectId = 33;

/** Loads the pictures of a fight against a boss before they are needed: its portrait, and those of the victory. */
export function PreloadBossFight(): void {
  for (const name of ['other/shijieboss', atlas]) UIRes.LoadOtherRes(name);
}

/** Shows that the player has killed a boss. */
export function CelebrateVictory(boss: Node & { AddTopChild(node: Node): void }): void {
  Mgr.gameSoundMgr.PlaySound('victory', SoundType.UI);
  Mgr.sceneLayer.Shake(9, 0.6);
  boss.AddTopChild(EffectUtil.GetShowEffect(haloEffectId, EffectUtil.ENUM_TYPE_UI));
  Mgr.dropEffect.ShowGold(boss, coinCount);
  // No large picture over an open window.
  if (IsWindowOpen()) return;
  largeAnimation.endsAt = TimerUtil.GetTimer() + durationMs;
  const frames = parts.map((url) => UIRes.GetResByUrl(url));
  const banner = new Node();
  for (const frame of frames) if (frame) banner.addChild(new Sprite(frame));
  banner.setPosition(winSize.width / 2, winSize.height / 2 + offsetYPx);
  banner.scale = 1.8;
  banner.opacity = 0;
  Mgr.uiMgr.GetTipsLayer().addChild(banner);
  banner.runAction(
    sequence(
      delay(0.25),
      together(fadeTo(0.12, 255), ease(scaleTo(0.28, finalScale), curves.backOut)),
      delay(1.6),
      together(fadeTo(0.4, 0), moveBy(0.4, 0, 60)),
      call(() => banner.destroy()),
    ),
  );
}
