import { EnumDefaultResType } from '#engine/animation/animationDefine';
import { MAnimationObject } from '#engine/animation/animationObject';
import { Node } from '#platform/node';
import { faceAniRes } from './faces';

const drawnSize = 88;

/** A face that moves, in a room of that size. */
export function LivingFace(index: number, size: number): Node {
  const room = new Node();
  room.setContentSize(size, size);
  const face = new MAnimationObject();
  face.SetResUrlBase(`res/animation/swf/face/${faceAniRes[index]}`);
  face.DoAction('stand5', 0, EnumDefaultResType.NONE);
  face.scale = size / drawnSize;
  face.setPosition(size / 2, size / 2);
  room.addChild(face);
  return room;
}
