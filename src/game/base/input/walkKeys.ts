import { Mgr } from '#game/main/mgr';
import { CustomControl } from './customControl';

const keyDirections: Readonly<Record<string, readonly [x: number, y: number]>> = {
  arrowup: [0, 1],
  arrowdown: [0, -1],
  arrowleft: [-1, 0],
  arrowright: [1, 0],
  w: [0, 1],
  s: [0, -1],
  a: [-1, 0],
  d: [1, 0],
};
/** How far the keys move the joystick's knob. */
const knobPx = 40;

const heldKeys = new Set<string>();

function JoystickCentre(): { x: number; y: number } {
  const { handBgImg } = CustomControl._panel;
  return handBgImg.toWorld(handBgImg.width / 2, handBgImg.height / 2);
}

/** True if a window covers the joystick: the player would run behind it. The loading picture doesn't count. */
function IsCovered(): boolean {
  const { x, y } = JoystickCentre();
  return !!Mgr.sceneAction.oCtrlObject && Mgr.uiMgr.VisibleWindows().some((window) => window.covers(x, y));
}

/** Moves the joystick as the held keys say, so that keys and touches walk in the same way. */
function MoveJoystick(wasHeld: boolean): void {
  let [x, y] = [0, 0];
  for (const key of heldKeys) [x, y] = [x + keyDirections[key][0], y + keyDirections[key][1]];
  if (!x && !y) {
    if (wasHeld) CustomControl.ResetHandleBgPosition();
    return;
  }
  const centre = JoystickCentre();
  if (!CustomControl._isMoving) CustomControl.InitHandlePosition(centre);
  CustomControl.HandleMoving({ x: centre.x + x * knobPx, y: centre.y + y * knobPx });
}

/** Walking with the arrow keys or WASD. */
export const WalkKeys = {
  OnKeyDown(name: string): void {
    const key = name.toLowerCase();
    if (!keyDirections[key] || !Mgr.mainPlayer || !CustomControl._panel || Mgr.chat.isChatPanelOpen || IsCovered())
      return;
    const wasHeld = heldKeys.size > 0;
    heldKeys.add(key);
    MoveJoystick(wasHeld);
  },

  OnKeyUp(name: string): void {
    if (heldKeys.delete(name.toLowerCase())) MoveJoystick(true);
  },
};
