import type { TextureSource } from 'pixi.js';
import { Region } from './pixiInternals';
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

/** A frame as it is drawn: its part of the texture, and where that lies around the lower left corner, y downward. */
export class Cut extends Region {
  constructor(
    source: TextureSource,
    /** Texture coordinates of the corners, from the upper left one clockwise. */
    readonly uvs: { x0: number; y0: number; x1: number; y1: number; x2: number; y2: number; x3: number; y3: number },
    readonly bounds: { minX: number; minY: number; maxX: number; maxY: number },
  ) {
    super(source);
  }
}

/** The part of a frame between two shares of its width, from 0 to 1. */
export function cutAcross({ source, uvs, bounds }: Cut, width: number, from: number, to: number): Cut {
  const { minX, minY, maxX, maxY } = bounds;
  const left = Math.min(maxX, Math.max(minX, from * width));
  const right = Math.max(left, Math.min(maxX, to * width));
  const { x0, y0, x1, y1, x2, y2, x3, y3 } = uvs;
  const a = (left - minX) / (maxX - minX);
  const b = (right - minX) / (maxX - minX);
  const part = {
    ...{ x0: x0 + (x1 - x0) * a, y0: y0 + (y1 - y0) * a, x1: x0 + (x1 - x0) * b, y1: y0 + (y1 - y0) * b },
    ...{ x2: x3 + (x2 - x3) * b, y2: y3 + (y2 - y3) * b, x3: x3 + (x2 - x3) * a, y3: y3 + (y2 - y3) * a },
  };
  return new Cut(source, part, { minX: left, minY, maxX: right, maxY });
}

/** One picture of an atlas, as it was before it was trimmed and packed. */
export class SpriteFrame {
  name: string;
  readonly rect: Rect;
  readonly rotated: boolean;
  readonly offset: Point;
  readonly originalSize: Size;
  private readonly cutsByFlip: Cut[] = [];

  constructor(
    readonly texture: Texture,
    options: FrameOptions = {},
  ) {
    this.rect = options.rect ?? { x: 0, y: 0, width: texture.width, height: texture.height };
    this.rotated = options.rotated ?? false;
    this.offset = options.offset ?? { x: 0, y: 0 };
    this.originalSize = options.originalSize ?? { width: this.rect.width, height: this.rect.height };
    this.name = options.name ?? '';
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

  /** The frame as it is, or flipped. Each variant is computed once. */
  cut(flipX: boolean, flipY: boolean): Cut {
    const flipIndex = (flipX ? 1 : 0) + (flipY ? 2 : 0);
    this.cutsByFlip[flipIndex] ??= this.makeCut(flipX, flipY);
    return this.cutsByFlip[flipIndex];
  }

  private makeCut(flipX: boolean, flipY: boolean): Cut {
    const { texture, rect, rotated, offset, width, height } = this;
    const left = rect.x / texture.width;
    const top = rect.y / texture.height;
    const right = (rect.x + (rotated ? rect.height : rect.width)) / texture.width;
    const bottom = (rect.y + (rotated ? rect.width : rect.height)) / texture.height;
    let corners = [left, top, right, top, right, bottom, left, bottom];
    if (rotated) corners = [...corners.slice(2), left, top];
    if (flipX) corners = [2, 3, 0, 1, 6, 7, 4, 5].map((i) => corners[i]);
    if (flipY) corners = [6, 7, 4, 5, 2, 3, 0, 1].map((i) => corners[i]);
    const [x0, y0, x1, y1, x2, y2, x3, y3] = corners;
    const minX = (width - rect.width) / 2 + (flipX ? -offset.x : offset.x);
    const minY = (flipY ? offset.y : -offset.y) - (height + rect.height) / 2;
    const bounds = { minX, minY, maxX: minX + rect.width, maxY: minY + rect.height };
    return new Cut(texture.source, { x0, y0, x1, y1, x2, y2, x3, y3 }, bounds);
  }
}

const framesByName = new Map<string, SpriteFrame>();

/** Frames by their full names. The cache holds no references to their textures. */
export const frameCache = {
  add: (name: string, frame: SpriteFrame): void => void framesByName.set(name, frame),
  get: (name: string): SpriteFrame | null => {
    const frame = framesByName.get(name);
    if (!frame?.texture.destroyed) return frame ?? null;
    framesByName.delete(name);
    return null;
  },
  remove: (name: string): void => void framesByName.delete(name),
};
