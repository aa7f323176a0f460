import { ToolMap } from '#engine/common/toolMap';
import { moveTo } from '#platform/action';
import { Clip } from '#platform/clip';
import type { Node } from '#platform/node';
import type { Point } from '#platform/point';
import { Sprite } from '#platform/sprite';
import { SpriteFrame } from '#platform/spriteFrame';
import type { Texture } from '#platform/texture';

/** The visible part of the map's shorter side. */
const visibleFraction = 0.75;
/** About the time in which the player gets from one cell to the next. */
const moveSeconds = 0.2;
const cornerCount = 40;
const diameterPx = 132;
const radiusPx = diameterPx / 2;

/** Farther from the middle the player's icon would leave the circle. */
const maxOffsetPx = radiusPx * 0.8;

const ClampToMax = (value: number, max: number) => Math.max(0, Math.min(max, value));

/** Moves a node smoothly, or at once if the way is long. */
function MoveSmoothly(node: Node, x: number, y: number): void {
  node.stopAllActions();
  if (Math.hypot(x - node.x, y - node.y) > radiusPx) node.setPosition(x, y);
  else node.runAction(moveTo(moveSeconds, x, y));
}

/** The round mini map. The player's icon is in the middle, except near the edges of the map. */
export class RoundMap extends Clip {
  private _mapSprite: Sprite | null = null;
  private _mapPicture: Texture | null = null;
  private _scale = 1;
  private _mapSizePx = { x: 0, y: 0 };

  private readonly _centerPosition: Point;

  /** The position of `playerIcon` becomes the middle. */
  constructor(private readonly _playerIcon: Node) {
    super();
    this._centerPosition = { x: _playerIcon.x, y: _playerIcon.y };
    this.setContentSize(diameterPx, diameterPx);
    this.setShape(
      Array.from({ length: cornerCount }, (_, i): Point => {
        const angle = (i / cornerCount) * Math.PI * 2;
        return { x: radiusPx + radiusPx * Math.cos(angle), y: radiusPx + radiusPx * Math.sin(angle) };
      }),
    );
  }

  /** Sets the picture of the whole map, null if it hasn't loaded, and the map's size in pixels. */
  SetMap(picture: Texture | null, width: number, height: number): void {
    if (picture === this._mapPicture) return;
    this._mapPicture = picture;
    this._mapSprite?.destroy();
    this._mapSprite = null;
    if (!picture) return;
    this._scale = diameterPx / (Math.min(width, height) * visibleFraction);
    this._mapSizePx = { x: width * this._scale, y: height * this._scale };
    this._mapSprite = new Sprite(new SpriteFrame(picture));
    this._mapSprite.setAnchor(0, 1);
    this._mapSprite.scale = (this._scale * width) / picture.width;
    this.addChild(this._mapSprite);
  }

  /** Moves the map so that the player's cell is in the middle. */
  CenterOnCell(column: number, row: number): void {
    if (!this._mapSprite) return;
    const cell = ToolMap.GridPt2PixPt(column, row, true);
    const { x, y } = this._mapSizePx;
    const [left, top] = [cell.x * this._scale - radiusPx, cell.y * this._scale - radiusPx];
    // Where the map ends it doesn't move on. The player's icon leaves the middle instead, but stays within the circle.
    const [excessX, excessY] = [left - ClampToMax(left, x - diameterPx), top - ClampToMax(top, y - diameterPx)];
    const share = Math.min(1, maxOffsetPx / Math.max(1, Math.hypot(excessX, excessY)));
    MoveSmoothly(this._mapSprite, excessX * share - left, diameterPx + top - excessY * share);
    MoveSmoothly(this._playerIcon, this._centerPosition.x + excessX * share, this._centerPosition.y - excessY * share);
  }
}
