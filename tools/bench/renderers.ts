import { WebGLRenderer } from 'pixi.js';
import { createRenderer } from '#platform/renderer';

function newCanvas(width: number, height: number): HTMLCanvasElement {
  const canvas = document.createElement('canvas');
  canvas.style.cssText = `width:${width}px;height:${height}px`;
  document.body.append(canvas);
  return canvas;
}

/** Creates our renderer and the one that it is compared with, on equal canvases. */
export async function bothRenderers(width: number, height: number) {
  const ours = await createRenderer(newCanvas(width, height));
  const theirs = new WebGLRenderer();
  await theirs.init({ canvas: newCanvas(width, height), width, height, resolution: 1 });
  return { ours, theirs };
}
