import { TextureSource } from 'pixi.js';
import { director } from './director';
import type { Node } from './node';
import { setListed } from './pixiInternals';
import { SpriteFrame } from './spriteFrame';
import { Texture } from './texture';

/** A picture that nodes are drawn into: for effects over a whole scene, and for what is drawn once and shown often. */
export class RenderTarget {
  /** What has been drawn, for a sprite. */
  readonly frame: SpriteFrame;

  constructor(width: number, height: number) {
    const source = new TextureSource({ width, height, resolution: director.resolution, label: 'target' });
    this.frame = new SpriteFrame(new Texture(source));
    this.frame.retain();
  }

  /**
   * Draws a node into the picture, whose lower left corner is the origin of the node's parent. With `isCleared`, the
   * picture is cleared first.
   */
  draw(node: Node, isCleared = true): void {
    director.drawInto(this.frame.texture, node, isCleared);
  }

  destroy(): void {
    this.frame.release();
  }
}

/** False skips the drawing of a node that is drawn into a target instead. Its updates and touches go on. */
export function setDrawnOnStage({ view }: Node, isDrawn: boolean): void {
  setListed(view, isDrawn);
}
