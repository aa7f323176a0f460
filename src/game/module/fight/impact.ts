import { UIRes } from '#engine/ui/base/uiRes';
import type { SceneFightObject } from '#game/base/scene/obj/sceneFightObject';
import { Mgr } from '#game/main/mgr';
import { call, curves, delay, ease, fadeTo, moveBy, progress, scaleTo, sequence, together } from '#platform/action';
import { Draw } from '#platform/draw';
import { Sprite } from '#platform/sprite';
import { winSize } from '#platform/winSize';
import { Directions } from './directions';

const recoilTag = 7001;
const recoil = { seconds: 0.18, way: 9 };
const red = 0xffb4a0;
const night = { fill: 0x0a0c14, opacity: 165 };
const learned = 'other/jinengxuexi';

/** Who is struck starts back a little, and is red for a moment. */
export function Recoil(attacker: SceneFightObject, target: SceneFightObject): void {
  const { oAnimGroup: figure } = target;
  const angle = Directions.PosToRadian(attacker.GetPixPt(), target.GetPixPt());
  figure.stopAction(figure.getActionByTag(recoilTag));
  const start = progress(recoil.seconds, (t) => {
    figure.x = Math.cos(angle) * recoil.way * Math.sin(Math.PI * t);
    figure.color = t < 0.6 ? red : 0xffffff;
  });
  start.tag = recoilTag;
  figure.runAction(start);
}

/** The ground trembles under what is heavy. */
export const Quake = (strength: number, seconds: number): void => Mgr.sceneLayer.Shake(strength, seconds);

/** The world goes dark around who lets his rage go, and his art is called by its name. */
export function CallRage(skillId: number): void {
  const { width, height } = winSize;
  const player = Mgr.mainPlayer!;
  const veil = new Draw().rect(-width, -height, 2 * width, 2 * height, night);
  veil.opacity = 0;
  veil.setPosition(player.x, player.y);
  Mgr.sceneLayer.oLayerBottom.addChild(veil, -1);
  veil.runAction(
    sequence(
      fadeTo(0.15, 255),
      delay(1.3),
      fadeTo(0.5, 0),
      call(() => veil.destroy()),
    ),
  );
  const frame = UIRes.GetResByUrl(`${learned}/word/${skillId}.png`);
  if (!frame) return;
  const name = new Sprite(frame);
  name.setPosition(width / 2, height * 0.78);
  name.scale = 2.4;
  name.opacity = 0;
  Mgr.uiMgr.GetTipsLayer().addChild(name);
  name.runAction(
    sequence(
      together(fadeTo(0.12, 255), ease(scaleTo(0.2, 1.25), curves.backOut)),
      delay(0.9),
      together(fadeTo(0.35, 0), moveBy(0.35, 0, 40)),
      call(() => name.destroy()),
    ),
  );
  Quake(7, 1.2);
}
