import { Fq } from '#engine/tool/fq';
import { TimerUtil } from '#engine/utils/timerUtil';
import { CustomControl } from '#game/base/input/customControl';
import { PressDebugKey } from '#game/base/input/debugKeys';
import { Mgr } from '#game/main/mgr';
import type { Point } from '#platform/point';
import type { Touch } from '#platform/touch';
import { safeArea, winSize } from '#platform/winSize';
import type { SceneActiveObject } from './obj/sceneActiveObject';
import type { SceneBaseObject } from './obj/sceneBaseObject';
import { SceneItem } from './obj/sceneItem';
import { SceneMonster } from './obj/sceneMonster';
import { SceneNpc } from './obj/sceneNpc';
import { ScenePlayer } from './obj/scenePlayer';

/** Two taps within this time are a double tap. */
const doubleTapMs = 200;

// Areas of the bottom bar and the joystick, in points from the bar's lower left corner.
const IsInBottomStrip = ({ x, y }: Point) => x - safeArea.left > 300 && x - safeArea.left < 700 && y < 100;
const IsAtJoystick = ({ x, y }: Point) => x - safeArea.left > 60 && x - safeArea.left < 255 && y > 125 && y < 320;
const IsInJoystickZone = ({ x, y }: Point) => x < winSize.width / 2 && y > 110 && y < winSize.height;

/** What touches on the map do: taps on objects, the joystick, and a double tap that stops the player. */
export const SceneActionMgr = {
  /** The figure that the player steers; null from a map change until the landing. */
  oCtrlObject: null as SceneActiveObject | null,
  _lastClickTime: 0,
  /** Id of the touch that holds the joystick. Other touches don't release it. */
  _joystickTouch: null as number | null,
  _isReady2Start: false,
  _isStart: false,

  Init(): void {
    Fq.Log('创建点击事件!!!');
    const { onTouchBegan, onTouchMoved, onTouched } = SceneActionMgr;
    Mgr.sceneLayer.oSceneRoot.onTouch({
      swallow: false,
      began: onTouchBegan,
      moved: onTouchMoved,
      ended: onTouched,
      cancelled: onTouched,
    });
  },

  onTouchBegan(touch: Touch): boolean {
    // The ripple is only for touches on screens.
    Mgr.touchEffectLayer.CancelMark();
    // A touch that began while a window was closing is reported late. The joystick starts where the finger came down.
    return SceneActionMgr.OnCheckTouchCondition({ ...touch, x: touch.startX, y: touch.startY });
  },

  OnCheckTouchCondition(touch: Touch): boolean {
    if (Mgr.chat.isChatPanelOpen || Mgr.chat.IsInChatArea(touch)) return false;
    // While the player falls onto a map the joystick can be held already; the run begins after the landing.
    if (!SceneActionMgr.oCtrlObject) return Mgr.map.flyInMapEndTimer > 0 && SceneActionMgr._GrabJoystick(touch);
    SceneActionMgr.OnSceneMouseDown(touch, SceneActionMgr.MousePosToScenePos({ x: touch.x, y: touch.y }));
    return true;
  },

  /** Map pixels of a place in the window. */
  MousePosToScenePos(point: Point): Point {
    const root = Mgr.sceneLayer.oSceneRoot;
    point.x -= root.x;
    point.y = root.y - point.y;
    return point;
  },

  OnSceneMouseDown(touch: Touch, scenepos: Point): void {
    Mgr.team.StopFollowing();
    const hit = Mgr.sceneObj.CheckMouseObj(scenepos);
    const player = SceneActionMgr.oCtrlObject === Mgr.mainPlayer ? Mgr.mainPlayer : null;
    if (hit && !IsAtJoystick(touch)) {
      player?.SetActiveState();
      SceneActionMgr.ClickObject(hit);
      return;
    }
    if (IsInBottomStrip(touch)) return;
    SceneActionMgr._GrabJoystick(touch);
    const now = TimerUtil.GetTimer();
    if (now - SceneActionMgr._lastClickTime < doubleTapMs) {
      Mgr.player.DropPlans();
      player?.StopAutoPath();
      player?.SetActiveState();
      player?.oCtrlAutoFight?.ClearLockAutoAttackTarget();
      SceneActionMgr._joystickTouch ??= touch.id;
      SceneActionMgr._isStart = true;
    }
    SceneActionMgr._lastClickTime = now;
    if (SceneActionMgr.oCtrlObject?.IsCanDoRun()) Mgr.player.ShowShortChatState();
  },

  /** Gives the joystick to the first touch in its zone. False if it isn't this one. */
  _GrabJoystick(touch: Touch): boolean {
    if (!IsInJoystickZone(touch) || SceneActionMgr._joystickTouch !== null) return false;
    SceneActionMgr._joystickTouch = touch.id;
    SceneActionMgr._isReady2Start = true;
    CustomControl.InitHandlePosition(touch);
    return true;
  },

  ClickObject(object: SceneBaseObject): void {
    Mgr.player.DropPlans();
    if (object instanceof SceneMonster) Mgr.monster.ClickSceneMonster(object);
    else if (object instanceof ScenePlayer) Mgr.player.ClickScenePlayer(object);
    else if (object instanceof SceneNpc) Mgr.npc.ClickSceneNpc(object);
    else if (object instanceof SceneItem) Mgr.pickMgr.PickPropItemByHand(object);
  },

  onTouchMoved(touch: Touch): void {
    if (touch.id !== SceneActionMgr._joystickTouch) return;
    if (SceneActionMgr._isReady2Start) {
      SceneActionMgr._isReady2Start = false;
      SceneActionMgr._isStart = true;
    }
    if (SceneActionMgr._isStart) CustomControl.HandleMoving(touch);
  },

  onTouched(touch: Touch): void {
    if (touch.id !== SceneActionMgr._joystickTouch) return;
    if (SceneActionMgr._isStart) CustomControl.ResetHandleBgPosition();
    SceneActionMgr._isReady2Start = false;
    SceneActionMgr._isStart = false;
    SceneActionMgr._joystickTouch = null;
  },

  /** For developers: nothing in the game listens for it. */
  OnKeyDown: PressDebugKey,

  /** No object's move is taken over here. */
  CheckDoControlMove: (_object: SceneActiveObject): boolean => false,
  CheckDoRush: (_object: SceneActiveObject): boolean => false,
};
