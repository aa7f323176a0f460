import { JihuoCue } from '#game/ui/disguise';
import { curves, ease, fadeTo, moveBy, scaleTo, sequence, together } from '#platform/action';
import type { Node } from '#platform/node';

/** Shows the golden word "activated", which rises and fades. */
export class JihuoCueExt extends JihuoCue {
  override Init(): void {
    super.Init();
    this.SetTouchEnabled(false);
    this.imgJihuo.setAnchor(0.5, 0.5);
  }

  /** Starts at a point of the node `parentNode`. */
  ShowOver(parentNode: Node, x: number, y: number): void {
    if (!this.parent) {
      this.LoadPanel();
      parentNode.addChild(this, 10);
    }
    const { imgJihuo: picture } = this;
    picture.stopAllActions();
    this.setPosition(x, y);
    picture.setPosition(0, 0);
    picture.opacity = 255;
    picture.setScale(0.4);
    picture.runAction(
      sequence(
        ease(scaleTo(0.3, 1.6), curves.backOut),
        together(ease(moveBy(1.7, 0, 100), curves.sineInOut), fadeTo(1.7, 0)),
      ),
    );
  }
}
