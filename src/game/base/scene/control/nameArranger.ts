import type { SceneActiveObject } from '../obj/sceneActiveObject';
import type { SceneDecorLayout } from './sceneDecorLayout';

// Heights in map pixels:
const lineHeight = 26;
const hpBarHeight = 13;
/** A name rises no higher than this, plus the height of titles below it. */
const maxRisePx = 2 * (lineHeight + hpBarHeight);
/** Pixels by which a name moves in a frame. */
const riseStepPx = 2;
/** The names are arranged once in so many frames. */
const arrangeIntervalFrames = 10;

interface NamePlace {
  top: SceneDecorLayout;
  x: number;
  y: number;
  width: number;
  height: number;
  /** Height of the guild and the title above the name. */
  titleHeight: number;
  risePx: number;
  isMoving: boolean;
}

const TitleHeightOf = ({ oGuildNameBar, otitleBar }: Partial<SceneActiveObject>): number =>
  [oGuildNameBar, otitleBar].reduce((sum, bar) => sum + (bar?.visible ? bar.GetHeight() : 0), 0);

const namePlaces: NamePlace[] = [];
let placeCount = 0;
let frameCount = 0;

function AddPlace(object: Partial<SceneActiveObject>): void {
  const { x = 0, y = 0, oNameBar: bar, oCtrlDecor: decor, oMoveRule: moveRule } = object;
  if (!bar?.oNameShow || !decor?.visible) return;
  namePlaces[placeCount] ??= { top: decor.oTop, x, y, width: 0, height: 0, titleHeight: 0, risePx: 0, isMoving: false };
  const place = namePlaces[placeCount++];
  place.top = decor.oTop;
  place.x = x;
  place.y = y + decor.y + bar.y - decor.oTop.nRise;
  place.width = bar.oNameShow.width;
  const lowest = decor.oTop.aList.at(-1);
  place.height = lowest !== bar && lowest?.visible ? lineHeight + hpBarHeight : lineHeight;
  place.titleHeight = TitleHeightOf(object);
  place.risePx = 0;
  place.isMoving = moveRule?.IsMoving() ?? false;
}

/**
 * The lower of two names that would cover each other stays, and the upper one rises. Figures that walk are ignored:
 * they are past the others soon, and all names would move up and down.
 */
function RaiseOverlappingNames(): void {
  namePlaces.length = placeCount;
  const standing = namePlaces.filter(({ isMoving }) => !isMoving).sort((a, b) => a.y - b.y);
  for (let i = 1; i < standing.length; i++) {
    let limit = maxRisePx;
    for (let j = 0; j < i; j++) {
      const [upper, lower] = [standing[i], standing[j]];
      if (Math.abs(upper.x - lower.x) >= (upper.width + lower.width) / 2) continue;
      limit += lower.titleHeight;
      const overlap = lower.y + lower.risePx + lower.titleHeight + upper.height - upper.y - upper.risePx;
      // In a crowd there isn't enough room. Then the name stays above its head.
      if (overlap > 0) upper.risePx = upper.risePx + overlap > limit ? 0 : upper.risePx + overlap;
    }
  }
}

/** Moves names that would cover each other above one another. */
export const NameArranger = {
  OnFrame<T extends object>(objects: readonly T[], IsInWindow: (object: T) => boolean): void {
    if (++frameCount % arrangeIntervalFrames === 0) {
      placeCount = 0;
      for (const object of objects) if (IsInWindow(object)) AddPlace(object as Partial<SceneActiveObject>);
      RaiseOverlappingNames();
    }
    for (let i = 0; i < placeCount; i++) {
      const { top, risePx } = namePlaces[i];
      if (top.nRise === risePx) continue;
      const remaining = risePx - top.nRise;
      top.SetRise(Math.abs(remaining) <= riseStepPx ? risePx : top.nRise + Math.sign(remaining) * riseStepPx);
    }
  },
};
