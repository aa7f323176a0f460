import { ToolMap } from '#engine/common/toolMap';
import { moveTo } from '#platform/action';
import { Clip } from '#platform/clip';
import { Draw } from '#platform/draw';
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
/** Beyond the land's edges. */
const nowhere = 0x2b2a26;

/** The land around the hero, who stays in the middle. */
export class RoundMap extends Clip {
  private _land: Sprite | null = null;
  private _picture: Texture | null = null;
  private _scale = 1;

  constructor() {
    super();
    this.setContentSize(across, across);
    this.setShape(
      Array.from({ length: corners }, (_, i): Point => {
        const angle = (i / corners) * Math.PI * 2;
        return { x: half + half * Math.cos(angle), y: half + half * Math.sin(angle) };
      }),
    );
    const ground = new Draw();
    ground.rect(0, 0, across, across, { fill: nowhere });
    this.addChild(ground);
  }

  /** The whole land made small, and its size in pixels. */
  SetLand(picture: Texture, width: number, height: number): void {
    if (picture === this._picture) return;
    this._picture = picture;
    this._land?.destroy();
    this._scale = across / (height * share);
    this._land = new Sprite(new SpriteFrame(picture));
    this._land.setAnchor(0, 1);
    this._land.scale = (this._scale * width) / picture.width;
    this.addChild(this._land);
  }

  /** Follows him from cell to cell; who has come from afar is there at once. */
  Follow(column: number, row: number): void {
    const land = this._land;
    if (!land) return;
    const { x, y } = ToolMap.GridPt2PixPt(column, row, true);
    const at = { x: half - x * this._scale, y: half + y * this._scale };
    const isFar = Math.hypot(at.x - land.x, at.y - land.y) > half;
    land.stopAllActions();
    if (isFar) land.setPosition(at.x, at.y);
    else land.runAction(moveTo(step, at.x, at.y));
  }
}
