import { WebGLRenderer } from 'pixi.js';
import { createRenderer } from '#platform/renderer';

function addCanvas(width: number, height: number): HTMLCanvasElement {
  const canvas = document.createElement('canvas');
  canvas.style.cssText = `width:${width}px;height:${height}px`;
  document.body.append(canvas);
  return canvas;
}

/** Creates our renderer and the one that it is compared with, on equal canvases. */
export async function createBothRenderers(width: number, height: number) {
  const ours = await createRenderer(addCanvas(width, height));
  const theirs = new WebGLRenderer();
  await theirs.init({ canvas: addCanvas(width, height), width, height, resolution: 1 });
  return { ours, theirs };
}
