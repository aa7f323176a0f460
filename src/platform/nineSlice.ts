import { NineSliceSprite, Texture as PixiTexture } from 'pixi.js';
import { setGray } from './gray';
import { Node } from './node';
import type { SpriteFrame } from './spriteFrame';

export interface Insets {
  left: number;
  top: number;
  right: number;
  bottom: number;
}

/** A picture whose borders keep their size while its middle stretches to the size that it is given. */
export class NineSlice extends Node {
  private readonly picture: NineSliceSprite;
  private shown: SpriteFrame | null = null;
  private isGray = false;

  constructor(frame: SpriteFrame | null, insets: Insets) {
    const picture = new NineSliceSprite({ texture: PixiTexture.EMPTY });
    picture.allowChildren = true;
    picture.anchor.set(0, 1);
    super(picture as unknown as Node['view']);
    this.picture = picture;
    this.setAnchor(0.5, 0.5);
    this.setFrame(frame, insets);
  }

  get frame(): SpriteFrame | null {
    return this.shown;
  }

  setFrame(frame: SpriteFrame | null, insets: Insets): void {
    frame?.retain();
    this.shown?.release();
    this.shown = frame;
    const { picture } = this;
    picture.texture = frame?.region ?? PixiTexture.EMPTY;
    picture.leftWidth = insets.left;
    picture.rightWidth = insets.right;
    picture.topHeight = insets.top;
    picture.bottomHeight = insets.bottom;
    if (frame && !this.width) this.setContentSize(frame.width, frame.height);
  }

  override setContentSize(width: number, height: number): void {
    super.setContentSize(width, height);
    // The node's size is told while it is being made, too.
    if (!this.picture) return;
    this.picture.width = width;
    this.picture.height = height;
  }

  override get gray(): boolean {
    return this.isGray;
  }

  override set gray(gray: boolean) {
    this.isGray = gray;
    setGray(this.picture as unknown as Parameters<typeof setGray>[0], gray);
  }

  protected override release(): void {
    this.shown?.release();
    this.shown = null;
  }
}
