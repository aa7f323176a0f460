import { MUIImageLabel } from '#engine/ui/base/imageLabel';
import { UIPicture } from '#engine/ui/base/uiPicture';
import { call, moveBy, sequence } from '#platform/action';
import type { Node } from '#platform/node';

/** Shows how much experience was gained: the number rises from a place of the screen for a second. */
export function FloatExperience(screen: Node, x: number, y: number, amount: number): void {
  const label = new UIPicture();
  label.SetUrl('other/zhujiemian/image/num6/exp.png');
  label.setPosition(x, y);
  const number = new MUIImageLabel();
  number.SetImageUrl('other/zhujiemian/image/num6/0.png');
  number.setPosition(62, 2);
  number.SetString(amount);
  label.addChild(number);
  screen.addChild(label);
  label.runAction(
    sequence(
      moveBy(1, 0, 100),
      call(() => label.destroy()),
    ),
  );
}
