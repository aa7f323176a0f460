import { UIRes } from '#engine/ui/base/uiRes';
import { TimerUtil } from '#engine/utils/timerUtil';
import { IsAway } from '#game/main/cueLine';
import { Mgr } from '#game/main/mgr';
import { call, curves, delay, ease, fadeTo, moveBy, scaleTo, sequence, together } from '#platform/action';
import { Node } from '#platform/node';
import { Sprite } from '#platform/sprite';
import { winSize } from '#platform/winSize';
import { SoundType } from '../sound/soundType';
import { EffectUtil } from './effectUtil';
import { stage } from './levelMoment';

const atlas = 'other/danrenfuben';
const parts = ['stroke', 'swords', 'words'].map((name) => `${atlas}/image/win/${name}.png`);
const above = 190;
/** In ms. */
const length = 2400;
const [size, coins, halo] = [0.5, 14, 33];

/** What it is made of is there when the last blow falls. */
export const PrepareVictory = () => UIRes.LoadOtherRes(atlas);

/** A leader has fallen by the player's hand. */
export function CelebrateVictory(leader: Node & { AddTopChild(node: Node): void }): void {
  Mgr.gameSoundMgr.PlaySound('victory', SoundType.UI);
  Mgr.sceneLayer.Shake(9, 0.6);
  leader.AddTopChild(EffectUtil.GetShowEffect(halo, EffectUtil.ENUM_TYPE_UI));
  Mgr.dropEffect.Show(leader, Mgr.dropEffect._gold_type, coins);
  // Who hunts behind a window reads what stands there.
  if (IsAway()) return;
  stage.freeAt = TimerUtil.GetTimer() + length;
  const frames = parts.map((url) => UIRes.GetResByUrl(url));
  const moment = new Node();
  for (const frame of frames) if (frame) moment.addChild(new Sprite(frame));
  moment.setPosition(winSize.width / 2, winSize.height / 2 + above);
  moment.scale = 1.8;
  moment.opacity = 0;
  Mgr.uiMgr.GetTipsLayer().addChild(moment);
  moment.runAction(
    sequence(
      delay(0.25),
      together(fadeTo(0.12, 255), ease(scaleTo(0.28, size), curves.backOut)),
      delay(1.6),
      together(fadeTo(0.4, 0), moveBy(0.4, 0, 60)),
      call(() => moment.destroy()),
    ),
  );
}
