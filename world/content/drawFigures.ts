import { actionsOf, directions, heightAboveGround, type Look, renderAction } from '../art/figure/figure.ts';
import { animationFiles } from './animation.ts';
import type { Preview } from './figures.ts';
import type { Files } from './files.ts';
import type { Drawn } from './packing.ts';

/** Draws one action of a figure, in its five directions or as a preview for screens. */
export function drawAction(look: Look, action: string, preview?: Preview): Files {
  const { frames: count, interval, loops } = actionsOf(look)[action];
  const { zoom = 1, offset: [aside, above] = [0, 0] } = preview ?? {};
  const frames = (preview ? [preview.from] : directions).flatMap((direction) =>
    Array.from({ length: count }, (_, frame): Drawn => {
      const { canvas, anchor } = renderAction(look, action, direction, frame, zoom);
      // The scene lifts a jumping figure, so its frames must not.
      const rise = action.startsWith('jump') ? heightAboveGround(look, action, frame) : 0;
      return { name: `${direction}_${frame}`, canvas, anchor: [anchor[0] - aside, anchor[1] + above - rise] };
    }),
  );
  return animationFiles({ frames, directionCount: preview ? 1 : directions.length, interval, loops });
}
