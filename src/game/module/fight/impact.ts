import { UIRes } from '#engine/ui/base/uiRes';
import type { SceneFightObject } from '#game/base/scene/obj/sceneFightObject';
import { IsAway } from '#game/main/cueLine';
import { Mgr } from '#game/main/mgr';
import { call, curves, delay, ease, fadeTo, moveBy, progress, scaleTo, sequence, together } from '#platform/action';
import { Draw } from '#platform/draw';
import type { Node } from '#platform/node';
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

/** Large enough for every window. Both are taken out again, and used the next time. */
let veil: Draw | null = null;
let title: Sprite | null = null;
const Rest = (node: Node) => call(() => node.removeFromParent(false));

/** The world goes dark around who lets his rage go, and his art is called by its name. */
export function CallRage(skillId: number): void {
  if (!veil || veil.destroyed) veil = new Draw().rect(-2500, -1500, 5000, 3000, night);
  veil.stopAllActions();
  // The last one may not have ended.
  veil.removeFromParent(false);
  veil.opacity = 0;
  veil.setPosition(Mgr.mainPlayer!.x, Mgr.mainPlayer!.y);
  Mgr.sceneLayer.oLayerBottom.addChild(veil, -1);
  veil.runAction(sequence(fadeTo(0.15, 255), delay(1.3), fadeTo(0.5, 0), Rest(veil)));
  Quake(7, 1.2);
  // Who hunts behind a window reads what stands there.
  const frame = IsAway() ? null : UIRes.GetResByUrl(`${learned}/word/${skillId}.png`);
  if (!frame) return;
  if (!title || title.destroyed) title = new Sprite();
  title.stopAllActions();
  title.removeFromParent(false);
  title.frame = frame;
  title.setPosition(winSize.width / 2, winSize.height * 0.78);
  title.scale = 2.4;
  title.opacity = 0;
  Mgr.uiMgr.GetTipsLayer().addChild(title);
  title.runAction(
    sequence(
      together(fadeTo(0.12, 255), ease(scaleTo(0.2, 1.25), curves.backOut)),
      delay(0.9),
      together(fadeTo(0.35, 0), moveBy(0.35, 0, 40)),
      Rest(title),
    ),
  );
}
