import { UIRes } from '#engine/ui/base/uiRes';
import type { SceneFightObject } from '#game/base/scene/obj/sceneFightObject';
import { Mgr } from '#game/main/mgr';
import { IsWindowOpen } from '#game/main/openWindows';
import { call, curves, delay, ease, fadeTo, moveBy, progress, scaleTo, sequence, together } from '#platform/action';
import { Draw } from '#platform/draw';
import type { Node } from '#platform/node';
import { Sprite } from '#platform/sprite';
import { winSize } from '#platform/winSize';
import { Directions } from './directions';

const recoilTag = 7001;
const recoilMove = { seconds: 0.18, distancePx: 9 };
const hitColor = 0xffb4a0;
const backdropStyle = { fill: 0x0a0c14, opacity: 165 };
const skillNamesFolder = 'other/jinengxuexi';

/** Moves the target's figure back and forth, and colours it red for a moment. */
export function ShowRecoil(attacker: SceneFightObject, target: SceneFightObject): void {
  const { oAnimGroup: figure } = target;
  const angle = Directions.PosToRadian(attacker.GetPixPt(), target.GetPixPt());
  figure.stopAction(figure.getActionByTag(recoilTag));
  const action = progress(recoilMove.seconds, (t) => {
    figure.x = Math.cos(angle) * recoilMove.distancePx * Math.sin(Math.PI * t);
    figure.color = t < 0.6 ? hitColor : 0xffffff;
  });
  action.tag = recoilTag;
  figure.runAction(action);
}

/** Shakes the map. */
export const ShakeMap = (strength: number, seconds: number): void => Mgr.sceneLayer.Shake(strength, seconds);

/** The dark backdrop, larger than every window, and the skill's name. Both are kept and used again. */
let backdrop: Draw | null = null;
let skillNameSprite: Sprite | null = null;
const RemoveAction = (node: Node) => call(() => node.removeFromParent(false));

/** Shows a rage skill: the map darkens around the player, and the skill's name appears. */
export function ShowRageSkill(skillId: number): void {
  if (!backdrop || backdrop.destroyed) backdrop = new Draw().rect(-2500, -1500, 5000, 3000, backdropStyle);
  backdrop.stopAllActions();
  // The last use may not have ended yet.
  backdrop.removeFromParent(false);
  backdrop.opacity = 0;
  backdrop.setPosition(Mgr.mainPlayer!.x, Mgr.mainPlayer!.y);
  Mgr.sceneLayer.oLayerBottom.addChild(backdrop, -1);
  backdrop.runAction(sequence(fadeTo(0.15, 255), delay(1.3), fadeTo(0.5, 0), RemoveAction(backdrop)));
  ShakeMap(7, 1.2);
  // No large words over an open window.
  const frame = IsWindowOpen() ? null : UIRes.GetResByUrl(`${skillNamesFolder}/word/${skillId}.png`);
  if (!frame) return;
  if (!skillNameSprite || skillNameSprite.destroyed) skillNameSprite = new Sprite();
  skillNameSprite.stopAllActions();
  skillNameSprite.removeFromParent(false);
  skillNameSprite.frame = frame;
  skillNameSprite.setPosition(winSize.width / 2, winSize.height * 0.78);
  skillNameSprite.scale = 2.4;
  skillNameSprite.opacity = 0;
  Mgr.uiMgr.GetTipsLayer().addChild(skillNameSprite);
  skillNameSprite.runAction(
    sequence(
      together(fadeTo(0.12, 255), ease(scaleTo(0.2, 1.25), curves.backOut)),
      delay(0.9),
      together(fadeTo(0.35, 0), moveBy(0.35, 0, 40)),
      RemoveAction(skillNameSprite),
    ),
  );
}
