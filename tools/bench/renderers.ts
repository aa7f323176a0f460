import { WebGLRenderer } from 'pixi.js';
import { createRenderer } from '#platform/renderer';

function newCanvas(width: number, height: number): HTMLCanvasElement {
  const canvas = document.createElement('canvas');
  canvas.style.cssText = `width:${width}px;height:${height}px`;
  document.body.append(canvas);
  return canvas;
}

/** Ours, and the one beside which it is measured, on canvases alike. */
export async function bothRenderers(width: number, height: number) {
  const ours = await createRenderer(newCanvas(width, height));
  const theirs = new WebGLRenderer();
  await theirs.init({ canvas: newCanvas(width, height), width, height, resolution: 1 });
  return { ours, theirs };
}
