import { Mgr } from '#game/main/mgr';
import type { SceneActiveObject } from '../obj/sceneActiveObject';
import type { SceneDecorLayout } from './sceneDecorLayout';

/** Of a line of letters, and how fast a name makes room, in pixels of the map and of a frame. */
const line = 26;
const speed = 2;
/** What the bar of blood below a name takes. */
const blood = 13;
const highest = 2 * (line + blood);
/** Frames from one look around to the next. */
const interval = 10;

interface Place {
  top: SceneDecorLayout;
  x: number;
  y: number;
  width: number;
  height: number;
  /** What is read above his name. */
  crown: number;
  rise: number;
  isPassing: boolean;
}

const CrownOf = ({ oGuildNameBar, otitleBar }: Partial<SceneActiveObject>): number =>
  [oGuildNameBar, otitleBar].reduce((sum, bar) => sum + (bar?.visible ? bar.GetHeight() : 0), 0);

const places: Place[] = [];
let count = 0;
let frame = 0;

function Note(object: Partial<SceneActiveObject>): void {
  const { x = 0, y = 0, oNameBar: bar, oCtrlDecor: decor, oMoveRule: way } = object;
  if (!bar?.oNameShow || !decor?.visible) return;
  places[count] ??= { top: decor.oTop, x, y, width: 0, height: 0, crown: 0, rise: 0, isPassing: false };
  const place = places[count++];
  place.top = decor.oTop;
  place.x = x;
  place.y = y + decor.y + bar.y - decor.oTop.nRise;
  place.width = bar.oNameShow.width;
  const lowest = decor.oTop.aList.at(-1);
  place.height = lowest !== bar && lowest?.visible ? line + blood : line;
  place.crown = CrownOf(object);
  place.rise = 0;
  place.isPassing = way?.IsMoving() ?? false;
}

/**
 * Who stands nearer keeps his place; whom he would cover rises until he can be read. Who walks is past the others soon:
 * all names would dance if they made room for his.
 */
function MakeRoom(): void {
  places.length = count;
  const standing = places.filter(({ isPassing }) => !isPassing).sort((a, b) => a.y - b.y);
  for (let i = 1; i < standing.length; i++) {
    let most = highest;
    for (let j = 0; j < i; j++) {
      const [upper, lower] = [standing[i], standing[j]];
      if (Math.abs(upper.x - lower.x) >= (upper.width + lower.width) / 2) continue;
      most += lower.crown;
      const missing = lower.y + lower.rise + lower.crown + upper.height - upper.y - upper.rise;
      // In a crowd there is no room: nobody's name may leave its head.
      if (missing > 0) upper.rise = upper.rise + missing > most ? 0 : upper.rise + missing;
    }
  }
}

function Show(bar: { visible: boolean } | null | undefined, isShown: boolean): boolean {
  if (!bar || bar.visible === isShown) return false;
  bar.visible = isShown;
  return true;
}

/** Titles are read at oneself, and at whom one has chosen; so are guilds where nobody fights. */
function ShowTitles(object: Partial<SceneActiveObject>, own: SceneActiveObject, isPeace: boolean): void {
  const { otitleBar: title, oGuildNameBar: guild, oCtrlDecor: decor, nGid } = object;
  const isRead = nGid === own.nGid || nGid === Mgr.map.nCurtargetgid;
  const hasTitleChanged = Show(title, isRead);
  if (Show(guild, isRead || !isPeace) || hasTitleChanged) decor!.oTop.Layout();
}

/** Names that would cover each other stand one above the other. */
export const NameRoom = {
  OnFrame<T extends object>(objects: readonly T[], IsInWindow: (object: T) => boolean): void {
    if (++frame % interval === 0) {
      count = 0;
      const { mainPlayer: own } = Mgr;
      const isPeace = !!own?.IsSafeArea();
      for (const object of objects) {
        if (!IsInWindow(object)) continue;
        if (own) ShowTitles(object as Partial<SceneActiveObject>, own, isPeace);
        Note(object as Partial<SceneActiveObject>);
      }
      MakeRoom();
    }
    for (let i = 0; i < count; i++) {
      const { top, rise } = places[i];
      if (top.nRise === rise) continue;
      const way = rise - top.nRise;
      top.Rise(Math.abs(way) <= speed ? rise : top.nRise + Math.sign(way) * speed);
    }
  },
};
