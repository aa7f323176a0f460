import type { TextureSource, WebGLRenderer } from 'pixi.js';
import { isPicture, lastDrawnAt } from './pixiInternals';

/** Browsers on phones close pages whose textures take much more. */
const maxTextureBytes = 128 * 2 ** 20;
const bytesPerPixel = 4;
const checkEveryFrames = 30;
const minUnseenMs = 1000;

type RendererParts = Pick<WebGLRenderer, 'gc' | 'texture'>;

let frameCount = 0;

const bytesOf = ({ pixelWidth, pixelHeight }: TextureSource): number => pixelWidth * pixelHeight * bytesPerPixel;

/** Above the limit, unloads the textures that haven't been drawn for longest. Drawing them uploads them again. */
export function unloadUnseen({ gc, texture }: RendererParts): void {
  const loadedTextures = texture.managedTextures.filter(Boolean);
  let bytes = loadedTextures.reduce((sum, source) => sum + bytesOf(source), 0);
  if (bytes <= maxTextureBytes) return;
  const unseenTextures = loadedTextures
    // Only pictures from files: what was drawn into a texture exists nowhere else.
    .filter((source) => isPicture(source) && gc.now - lastDrawnAt(source) > minUnseenMs)
    .sort((a, b) => lastDrawnAt(a) - lastDrawnAt(b));
  for (const source of unseenTextures) {
    if (bytes <= maxTextureBytes) return;
    bytes -= bytesOf(source);
    source.unload();
  }
}

/** Called after each drawn frame. */
export function limitGraphicsMemory(renderer: RendererParts): void {
  if (++frameCount % checkEveryFrames === 0) unloadUnseen(renderer);
}
