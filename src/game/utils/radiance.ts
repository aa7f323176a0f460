import type { MUIImage } from '#engine/ui/base/image';
import { curves, ease, fadeTo, hide, rotateBy, scaleTo, sequence, show, together } from '#platform/action';

/** Hides a picture, and lets it turn around its middle from now on. */
export function HideAndCenter(image: MUIImage): void {
  image.setAnchor(0.5, 0.5);
  image.setPosition(image.initX + image.uiWidth / 2, image.initY + image.uiHeight / 2);
  image.visible = false;
}

/** Shows a light that flares up, turns and fades. */
export function PlayFlare(light: MUIImage): void {
  light.stopAllActions();
  light.opacity = 0;
  light.setScale(0.3);
  light.runAction(
    sequence(
      show(),
      together(fadeTo(0.3, 230), ease(scaleTo(0.6, 1.25), curves.backOut), rotateBy(0.6, 20)),
      together(fadeTo(1.6, 0), rotateBy(1.6, 40)),
      hide(),
    ),
  );
}
