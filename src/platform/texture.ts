import { Texture as PixiTexture, type TextureSource } from 'pixi.js';
import { logError } from './log';

const alive = new Set<Texture>();

/** A picture in the graphics memory, kept while anybody holds a reference and gone with the last of them. */
export class Texture {
  readonly source: TextureSource;
  private references = 0;

  constructor(source: TextureSource) {
    this.source = source;
    alive.add(this);
  }

  /** How many there are, for those who look for leaks. */
  static get count(): number {
    return alive.size;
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
    alive.delete(this);
    this.source.destroy();
  }
}

type Drawable = ImageBitmap | HTMLCanvasElement | OffscreenCanvas;

/** From a picture that is already decoded or drawn. */
export function textureOf(resource: Drawable): Texture {
  return new Texture(PixiTexture.from(resource as ImageBitmap, true).source);
}

/** Decodes a PNG or JPEG off the main thread; a picture that is none is a failure, never an exception. */
export function loadTexture(
  from: string | Uint8Array,
  done: (texture: Texture) => void,
  fail: (reason: string) => void = logError,
): void {
  const blob =
    typeof from === 'string'
      ? fetch(from).then((response) => {
          if (!response.ok) throw new Error(`${response.status} ${from}`);
          return response.blob();
        })
      : Promise.resolve(new Blob([from as BlobPart]));
  blob
    .then((bytes) => createImageBitmap(bytes, { premultiplyAlpha: 'premultiply' }))
    .then((bitmap) => {
      const source = PixiTexture.from(bitmap, true).source;
      source.alphaMode = 'premultiplied-alpha';
      done(new Texture(source));
    })
    .catch((error) => fail(String(error?.message ?? error)));
}
