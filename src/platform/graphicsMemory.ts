import type { TextureSource, WebGLRenderer } from 'pixi.js';

/** A phone's browser ends pages whose pictures take much more. */
const mostBytes = 128 * 2 ** 20;
const bytesPerPixel = 4;
const framesBetween = 30;
const unseenTime = 1000;

type Drawing = Pick<WebGLRenderer, 'gc' | 'texture'>;

let frames = 0;

const bytesOf = ({ pixelWidth, pixelHeight }: TextureSource): number => pixelWidth * pixelHeight * bytesPerPixel;

/** When there is too much, what hasn't been drawn for longest goes; drawing it again brings it back. */
export function thinOut({ gc, texture }: Drawing): void {
  const held = texture.managedTextures.filter(Boolean);
  let bytes = held.reduce((sum, source) => sum + bytesOf(source), 0);
  if (bytes <= mostBytes) return;
  const unseen = held
    // Only what has been read from a file: what was drawn into a texture is nowhere else.
    .filter(({ uploadMethodId, _gcLastUsed }) => uploadMethodId === 'image' && gc.now - _gcLastUsed > unseenTime)
    .sort((a, b) => a._gcLastUsed - b._gcLastUsed);
  for (const source of unseen) {
    if (bytes <= mostBytes) return;
    bytes -= bytesOf(source);
    source.unload();
  }
}

/** After each picture of the stage. */
export function limitGraphicsMemory(renderer: Drawing): void {
  if (++frames % framesBetween === 0) thinOut(renderer);
}
