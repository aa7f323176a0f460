import { EnumDefaultResType } from '#engine/animation/animationDefine';
import { MAnimationObject } from '#engine/animation/animationObject';
import { UIPicture } from '#engine/ui/base/uiPicture';
import { Node } from '#platform/node';
import { faceAniRes } from './faces';

const drawnSize = 88;
const stillSize = 77;

/** A face that moves, in a room of that size; until it has come it holds still. */
export function LivingFace(index: number, size: number): Node {
  const room = new Node();
  room.setContentSize(size, size);
  const face = new MAnimationObject();
  face.SetResUrlBase(`res/animation/swf/face/${faceAniRes[index]}`);
  face.DoAction('stand5', 0, EnumDefaultResType.NONE);
  face.scale = size / drawnSize;
  face.setPosition(size / 2, size / 2);
  room.addChild(face);
  if (face.isLoading) {
    const still = new UIPicture();
    still.SetUrl(`other/haoyou/feeling${index + 1}.png`);
    still.setAnchor(0.5, 0.5);
    still.scale = size / stillSize;
    still.setPosition(size / 2, size / 2);
    room.addChild(still);
    face.loadCallback = () => {
      face.loadCallback = null;
      still.destroy();
    };
  }
  return room;
}
