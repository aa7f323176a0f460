import { MUIImage } from '#engine/ui/base/image';
import type { Node } from '#platform/node';

export const headHeight = 42;

/** What its lines stand on in the tracker: `main-task-lit` for the head, `main-task` for what follows. */
export function AddWash(pane: Node, name: 'main-task' | 'main-task-lit', width = 336): MUIImage {
  const wash = new MUIImage();
  pane.addChild(wash);
  wash.setContentSize(width, headHeight);
  wash.SetImage(`other/zhujiemian/image/mainScreen/${name}.png`);
  return wash;
}

/** Lets a `main-task` be seen from one height to the other: of its picture a twelfth is empty above, and one below. */
export function Cover(wash: MUIImage, from: number, to: number): void {
  const whole = (to - from) * 1.2;
  wash.setContentSize(wash.width, whole);
  wash.y = from - whole / 12;
}
