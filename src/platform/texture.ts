import { ImageSource, type TextureSource } from 'pixi.js';
import { logError, reportFault } from './log';
import { fetchFile } from './webPage';

/** A picture in the graphics memory, destroyed when its last reference is released. */
export class Texture {
  /** Number of all textures, for tests of leaks. */
  static count = 0;
  private references = 0;

  constructor(readonly source: TextureSource) {
    Texture.count++;
  }

  get width(): number {
    return this.source.width;
  }

  get height(): number {
    return this.source.height;
  }

  get destroyed(): boolean {
    return this.source.destroyed;
  }

  retain(): void {
    this.references++;
  }

  release(): void {
    if (--this.references > 0 || this.destroyed) return;
    Texture.count--;
    const { resource } = this.source;
    this.source.destroy();
    // A decoded picture is large, and the garbage collector doesn't know it.
    (resource as Partial<ImageBitmap> | undefined)?.close?.();
  }
}

export function textureFromCanvas(resource: HTMLCanvasElement | OffscreenCanvas): Texture {
  return new Texture(new ImageSource({ resource }));
}

async function decode(from: string | Uint8Array): Promise<Texture> {
  let blob: Blob;
  if (typeof from === 'string') {
    const response = await fetchFile(from);
    if (!response.ok) throw new Error(`${response.status} ${from}`);
    blob = await response.blob();
  } else blob = new Blob([from as BlobPart]);
  const resource = await createImageBitmap(blob, { premultiplyAlpha: 'premultiply' });
  return new Texture(new ImageSource({ resource, alphaMode: 'premultiplied-alpha' }));
}

/** Decodes a PNG or JPEG off the main thread. `fail` is also called if the data is no picture. */
export function loadTexture(
  from: string | Uint8Array,
  done: (texture: Texture) => void,
  fail: (reason: string) => void = logError,
): void {
  decode(from)
    .then(done, (error) => fail(String(error?.message ?? error)))
    .catch((error) => reportFault('picture loaded', error));
}
