import { MUIImageLabel } from '#engine/ui/base/imageLabel';
import { UIPicture } from '#engine/ui/base/uiPicture';
import { call, moveBy, sequence } from '#platform/action';
import type { Node } from '#platform/node';

/** Shows how much experience was gained: the number rises from a place of the screen for a second. */
export function FloatExperience(screen: Node, x: number, y: number, amount: number): void {
  const gain = new UIPicture();
  gain.SetUrl('other/zhujiemian/image/num6/exp.png');
  gain.setPosition(x, y);
  const number = new MUIImageLabel();
  number.SetImageUrl('other/zhujiemian/image/num6/0.png');
  number.setPosition(62, 2);
  number.SetString(amount);
  gain.addChild(number);
  screen.addChild(gain);
  gain.runAction(
    sequence(
      moveBy(1, 0, 100),
      call(() => gain.destroy()),
    ),
  );
}
