import { EnumDefaultResType } from '#engine/animation/animationDefine';
import { MAnimationObject } from '#engine/animation/animationObject';
import { UIPicture } from '#engine/ui/base/uiPicture';
import { Node } from '#platform/node';
import { faceAniRes } from './faces';

const animationSizePx = 88;
const pictureSizePx = 77;

/** Creates an animated face of this size. Until the animation has been loaded, a still picture is shown. */
export function CreateFace(index: number, size: number): Node {
  const box = new Node();
  box.setContentSize(size, size);
  const face = new MAnimationObject();
  face.SetResUrlBase(`res/animation/swf/face/${faceAniRes[index]}`);
  face.DoAction('stand5', 0, EnumDefaultResType.NONE);
  face.scale = size / animationSizePx;
  face.setPosition(size / 2, size / 2);
  box.addChild(face);
  if (face.isLoading) {
    const picture = new UIPicture();
    picture.SetUrl(`other/haoyou/feeling${index + 1}.png`);
    picture.setAnchor(0.5, 0.5);
    picture.scale = size / pictureSizePx;
    picture.setPosition(size / 2, size / 2);
    box.addChild(picture);
    face.loadCallback = () => {
      face.loadCallback = null;
      picture.destroy();
    };
  }
  return box;
}
