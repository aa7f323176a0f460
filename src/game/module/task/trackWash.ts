import { MUIImage } from '#engine/ui/base/image';
import type { Node } from '#platform/node';

/** Washes fade before their edges. */
export const seam = 14;
export const headHeight = 42;

/** What its lines stand on in the tracker: `main-task-lit` for the head, `main-task` for what follows. */
export function AddWash(
  pane: Node,
  name: 'main-task' | 'main-task-lit',
  y = 0,
  height = headHeight,
  width = 336,
): MUIImage {
  const wash = new MUIImage();
  pane.addChild(wash);
  wash.setContentSize(width, height);
  wash.y = y;
  wash.SetImage(`other/zhujiemian/image/mainScreen/${name}.png`);
  return wash;
}
