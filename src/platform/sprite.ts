import { Container, Sprite as PixiSprite, Texture as PixiTexture } from 'pixi.js';
import { setGray } from './gray';
import { Node } from './node';
import type { SpriteFrame } from './spriteFrame';

/** One picture. Its size follows the frame; it holds a reference on what it shows. */
export class Sprite extends Node {
  private readonly picture: PixiSprite;
  private shown: SpriteFrame | null = null;
  private isGray = false;
  private isFlippedX = false;
  private isFlippedY = false;

  constructor(frame: SpriteFrame | null = null) {
    const picture = new PixiSprite(PixiTexture.EMPTY);
    picture.allowChildren = true;
    picture.anchor.set(0, 1);
    super(picture);
    this.picture = picture;
    this.setAnchor(0.5, 0.5);
    if (frame) this.frame = frame;
  }

  get frame(): SpriteFrame | null {
    return this.shown;
  }

  set frame(frame: SpriteFrame | null) {
    if (frame === this.shown) return;
    frame?.retain();
    this.shown?.release();
    this.shown = frame;
    this.picture.texture = frame?.region ?? PixiTexture.EMPTY;
    if (frame && (frame.width !== this.width || frame.height !== this.height))
      this.setContentSize(frame.width, frame.height);
    if (this.isFlippedX || this.isFlippedY) this.flip();
  }

  get flipX(): boolean {
    return this.isFlippedX;
  }

  set flipX(flipped: boolean) {
    if (flipped === this.isFlippedX) return;
    this.isFlippedX = flipped;
    this.flip();
  }

  get flipY(): boolean {
    return this.isFlippedY;
  }

  set flipY(flipped: boolean) {
    if (flipped === this.isFlippedY) return;
    this.isFlippedY = flipped;
    this.flip();
  }

  /** Only the picture turns over, not what hangs on the node; so it needs a place of its own. */
  private flip(): void {
    this.separate();
    const { picture } = this;
    picture.scale.set(this.isFlippedX ? -1 : 1, this.isFlippedY ? -1 : 1);
    picture.position.set(this.isFlippedX ? this.width : 0, this.isFlippedY ? -this.height : 0);
  }

  override get gray(): boolean {
    return this.isGray;
  }

  override set gray(gray: boolean) {
    this.isGray = gray;
    setGray(this.picture, gray);
  }

  protected override preparePlaceBelow(): void {
    this.separate();
  }

  /** From one object for place and picture to two: the rare sprite that needs it pays, not all of them. */
  private separate(): void {
    const { picture } = this;
    if (this.view !== picture) return;
    const place = new Container();
    place.setFromMatrix(picture.localTransform);
    place.position.copyFrom(picture.position);
    place.pivot.copyFrom(picture.pivot);
    place.scale.copyFrom(picture.scale);
    place.skew.copyFrom(picture.skew);
    place.rotation = picture.rotation;
    place.alpha = picture.alpha;
    place.tint = picture.tint;
    place.visible = picture.visible;
    place.blendMode = picture.blendMode;
    const parent = picture.parent;
    if (parent) {
      const at = parent.getChildIndex(picture);
      parent.removeChild(picture);
      parent.addChildAt(place, at);
    }
    const below = picture.removeChildren();
    picture.position.set(0);
    picture.pivot.set(0);
    picture.scale.set(1);
    picture.skew.set(0);
    picture.rotation = 0;
    picture.alpha = 1;
    picture.tint = 0xffffff;
    picture.visible = true;
    picture.blendMode = 'inherit';
    place.addChild(picture, ...below);
    this.view = place;
    this.ownViews = 1;
  }

  protected override release(): void {
    this.shown?.release();
    this.shown = null;
  }
}
