import { Mgr } from '#game/main/mgr';
import { winSize } from '#platform/winSize';
import type { SceneBaseObject } from './obj/sceneBaseObject';

/** Monsters and NPCs farther from the player than this, in cells, aren't found outside dungeons. */
export const sightCells = 20;
/** Objects this far outside the window count as in it, in pixels. */
const windowMarginPx = 100;

/** Always true for the local player, who may still be falling from above the window. */
export function IsInWindow(object: SceneBaseObject): boolean {
  const { x, y } = Mgr.sceneLayer.oSceneRoot;
  return (
    object === Mgr.mainPlayer ||
    (Math.abs(object.x + x - winSize.width / 2) < winSize.width / 2 + windowMarginPx &&
      Math.abs(object.y + y - winSize.height / 2) < winSize.height / 2 + windowMarginPx)
  );
}

/** Room that a figure needs above its feet and on both sides to be seen, in pixels. */
const figureHeightPx = 120;
const halfFigurePx = 60;

/** Returns true if the whole figure is in the window. */
export function IsInFullView(object: SceneBaseObject): boolean {
  const { x, y } = Mgr.sceneLayer.oSceneRoot;
  const [left, bottom] = [object.x + x, object.y + y];
  const isBeside = left < halfFigurePx || left > winSize.width - halfFigurePx;
  return !isBeside && bottom >= 0 && bottom <= winSize.height - figureHeightPx;
}
