import { Texture as PixiTexture, Rectangle } from 'pixi.js';
import type { Point, Rect, Size } from './point';
import type { Texture } from './texture';

export interface FrameOptions {
  /** Where the trimmed picture lies in the texture; its size is the picture's own, also when it is stored rotated. */
  rect?: Rect;
  /** Stored turned by 90 degrees clockwise. */
  rotated?: boolean;
  /** From the centre of the untrimmed size to the centre of the trimmed picture, y upward. */
  offset?: Point;
  originalSize?: Size;
  name?: string;
}

/** One picture of an atlas, as it was before it was trimmed and packed. */
export class SpriteFrame {
  name: string;
  readonly texture: Texture;
  readonly rect: Rect;
  readonly rotated: boolean;
  readonly offset: Point;
  readonly originalSize: Size;
  /** What the renderer draws. */
  readonly region: PixiTexture;

  constructor(texture: Texture, options: FrameOptions = {}) {
    const rect = options.rect ?? { x: 0, y: 0, width: texture.width, height: texture.height };
    const rotated = options.rotated ?? false;
    const offset = options.offset ?? { x: 0, y: 0 };
    const size = options.originalSize ?? { width: rect.width, height: rect.height };
    this.texture = texture;
    this.rect = rect;
    this.rotated = rotated;
    this.offset = offset;
    this.originalSize = size;
    this.name = options.name ?? '';
    const { x, y, width, height } = rect;
    this.region = new PixiTexture({
      source: texture.source,
      frame: rotated ? new Rectangle(x, y, height, width) : new Rectangle(x, y, width, height),
      orig: new Rectangle(0, 0, size.width, size.height),
      trim: new Rectangle((size.width - width) / 2 + offset.x, (size.height - height) / 2 - offset.y, width, height),
      rotate: rotated ? 2 : 0,
    });
  }

  get width(): number {
    return this.originalSize.width;
  }

  get height(): number {
    return this.originalSize.height;
  }

  retain(): void {
    this.texture.retain();
  }

  release(): void {
    this.texture.release();
  }
}

const frames = new Map<string, SpriteFrame>();

/** Frames by their full names, for whatever names its picture by text. It holds no references. */
export const frameCache = {
  add: (name: string, frame: SpriteFrame): void => void frames.set(name, frame),
  get: (name: string): SpriteFrame | null => {
    const frame = frames.get(name);
    if (!frame?.texture.destroyed) return frame ?? null;
    frames.delete(name);
    return null;
  },
  remove: (name: string): void => void frames.delete(name),
};
