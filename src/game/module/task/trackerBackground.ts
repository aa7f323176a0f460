import { MUIImage } from '#engine/ui/base/image';
import type { Node } from '#platform/node';

export const headHeight = 42;

type Background = 'main-task' | 'main-task-lit';
export const BackgroundUrl = (name: Background) => `other/zhujiemian/image/mainScreen/${name}.png`;

/** Adds the background of a tracker's pane: `main-task-lit` behind the title, `main-task` behind the lines. */
export function AddBackground(pane: Node, name: Background, width = 336): MUIImage {
  const wash = new MUIImage();
  pane.addChild(wash);
  wash.setContentSize(width, headHeight);
  wash.SetImage(BackgroundUrl(name));
  return wash;
}

/** Places a `main-task` background between two heights. A twelfth of its picture is empty at both ends. */
export function StretchBackground(wash: MUIImage, from: number, to: number): void {
  const whole = (to - from) * 1.2;
  wash.setContentSize(wash.width, whole);
  wash.y = from - whole / 12;
}
