import type { MAnimationObject } from '#engine/animation/animationObject';
import type { Size } from '#platform/point';

const facingDown = 4;
/** The figure takes this share of its stage's height. Names and prices are above it. */
const heightShare = 0.7;
/** Pictures of the map blur if they are enlarged more. */
const maxScale = 4;

/** Shows a standing figure of the map in a window: in the middle of its stage, and enlarged to fit it. */
export function ShowOnStage(figure: MAnimationObject, url: string | null, stage: Size, floorY = 0): void {
  const Fit = () => {
    const { y, width, height } = figure.GetHitRect();
    figure.scale = Math.min(maxScale, (heightShare * stage.height) / height, stage.width / width);
    // An animal's forelegs reach below the point where it stands.
    figure.setPosition(stage.width / 2, floorY + (y + height) * figure.scale);
  };
  figure.loadCallback = Fit;
  figure.SetResUrlBase(url);
  figure.DoAction('stand', facingDown);
  if (!figure.isLoading) Fit();
}
