import { Mgr } from '#game/main/mgr';
import { CustomControl } from './customControl';

const ways: Readonly<Record<string, readonly [x: number, y: number]>> = {
  arrowup: [0, 1],
  arrowdown: [0, -1],
  arrowleft: [-1, 0],
  arrowright: [1, 0],
  w: [0, 1],
  s: [0, -1],
  a: [-1, 0],
  d: [1, 0],
};
/** How far the joystick leans. */
const lean = 40;

const held = new Set<string>();

/** Where the joystick rests. */
function Rest(): { x: number; y: number } {
  const { handBgImg } = CustomControl._panel;
  return handBgImg.toWorld(handBgImg.width / 2, handBgImg.height / 2);
}

/** A window lies over it: no finger gets there, and he would run off behind what he reads. Who is on his way to a map leans it already. */
function IsCovered(): boolean {
  const { x, y } = Rest();
  return !!Mgr.sceneAction.oCtrlObject && Mgr.uiMgr.Windows().some((window) => window.covers(x, y));
}

/** Keys lean the joystick, so that walking has one way only, and is seen. */
function Lean(wasHeld: boolean): void {
  let [x, y] = [0, 0];
  for (const key of held) [x, y] = [x + ways[key][0], y + ways[key][1]];
  if (!x && !y) {
    if (wasHeld) CustomControl.ResetHandleBgPosition();
    return;
  }
  const rest = Rest();
  if (!CustomControl._isMoving) CustomControl.InitHandlePosition(rest);
  CustomControl.HandleMoving({ x: rest.x + x * lean, y: rest.y + y * lean });
}

/** Arrows and WASD walk. */
export const WalkKeys = {
  Down(name: string): void {
    const key = name.toLowerCase();
    if (!ways[key] || !Mgr.mainPlayer || !CustomControl._panel || Mgr.chat.isChatPanelOpen || IsCovered()) return;
    const wasHeld = held.size > 0;
    held.add(key);
    Lean(wasHeld);
  },

  Up(name: string): void {
    if (held.delete(name.toLowerCase())) Lean(true);
  },
};
