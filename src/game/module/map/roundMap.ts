import { ToolMap } from '#engine/common/toolMap';
import { moveTo } from '#platform/action';
import { Clip } from '#platform/clip';
import type { Node } from '#platform/node';
import type { Point } from '#platform/point';
import { Sprite } from '#platform/sprite';
import { SpriteFrame } from '#platform/spriteFrame';
import type { Texture } from '#platform/texture';

/** How much of the land's height is seen at once. */
const share = 0.75;
/** About as long as a step from cell to cell takes. */
const step = 0.2;
const corners = 40;
const across = 132;
const half = across / 2;

/** So far from the middle he is still on the round. */
const farthest = half * 0.8;

const Within = (value: number, most: number) => Math.max(0, Math.min(most, value));

/** Who has come from afar is there at once. */
function Glide(node: Node, x: number, y: number): void {
  node.stopAllActions();
  if (Math.hypot(x - node.x, y - node.y) > half) node.setPosition(x, y);
  else node.runAction(moveTo(step, x, y));
}

/** The land around the hero, who stays in the middle but for the land's edges. */
export class RoundMap extends Clip {
  private _land: Sprite | null = null;
  private _picture: Texture | null = null;
  private _scale = 1;
  private _size = { x: 0, y: 0 };

  private readonly _middle: Point;

  /** `hero` marks him, and stands in the middle now. */
  constructor(private readonly _hero: Node) {
    super();
    this._middle = { x: _hero.x, y: _hero.y };
    this.setContentSize(across, across);
    this.setShape(
      Array.from({ length: corners }, (_, i): Point => {
        const angle = (i / corners) * Math.PI * 2;
        return { x: half + half * Math.cos(angle), y: half + half * Math.sin(angle) };
      }),
    );
  }

  /** The whole land made small, and its size in pixels. */
  SetLand(picture: Texture, width: number, height: number): void {
    if (picture === this._picture) return;
    this._picture = picture;
    this._land?.destroy();
    this._scale = across / (Math.min(width, height) * share);
    this._size = { x: width * this._scale, y: height * this._scale };
    this._land = new Sprite(new SpriteFrame(picture));
    this._land.setAnchor(0, 1);
    this._land.scale = (this._scale * width) / picture.width;
    this.addChild(this._land);
  }

  /** From cell to cell. */
  Follow(column: number, row: number): void {
    if (!this._land) return;
    const cell = ToolMap.GridPt2PixPt(column, row, true);
    const { x, y } = this._size;
    const [left, top] = [cell.x * this._scale - half, cell.y * this._scale - half];
    // From the middle, to the right and down: what the land's edges ask for, as far as the round allows.
    const [aside, below] = [left - Within(left, x - across), top - Within(top, y - across)];
    const share = Math.min(1, farthest / Math.max(1, Math.hypot(aside, below)));
    Glide(this._land, aside * share - left, across + top - below * share);
    Glide(this._hero, this._middle.x + aside * share, this._middle.y - below * share);
  }
}
