import type { ViewContainer } from 'pixi.js';

/** In the batch's vertices the flag travels where the renderer keeps its rounding: 1 rounds, 2 is gray. */
export const grayFlag = 2;

interface Element {
  roundPixels: number;
}

/** Takes the colours out of a picture, without a pass or a draw call of its own. */
export function setGray(view: ViewContainer, gray: boolean): void {
  const flag = gray ? grayFlag : 0;
  const inner = view as unknown as {
    _roundPixels: number;
    _gpuData: Record<number, Element & { batchableMesh?: Element }>;
    onViewUpdate(): void;
  };
  if (inner._roundPixels === flag) return;
  inner._roundPixels = flag;
  for (const data of Object.values(inner._gpuData)) (data.batchableMesh ?? data).roundPixels = flag;
  inner.onViewUpdate();
}
