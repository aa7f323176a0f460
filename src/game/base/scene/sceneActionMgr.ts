import { Fq } from '#engine/tool/fq';
import { TimerUtil } from '#engine/utils/timerUtil';
import { CustomControl } from '#game/base/input/customControl';
import { PressDebugKey } from '#game/base/input/debugKeys';
import { Mgr } from '#game/main/mgr';
import type { Point } from '#platform/point';
import type { Touch } from '#platform/touch';
import { winSize } from '#platform/winSize';
import type { SceneActiveObject } from './obj/sceneActiveObject';
import type { SceneBaseObject } from './obj/sceneBaseObject';
import { SceneItem } from './obj/sceneItem';
import { SceneMonster } from './obj/sceneMonster';
import { SceneNpc } from './obj/sceneNpc';
import { ScenePlayer } from './obj/scenePlayer';

const doubleTap = 200;

/** The bottom bar lies there, and the joystick rests there: points from the window's lower left corner. */
const IsInBottomStrip = ({ x, y }: Point) => x > 300 && x < 700 && y < 100;
const IsAtJoystick = ({ x, y }: Point) => x > 60 && x < 255 && y > 125 && y < 320;
const IsInJoystickZone = ({ x, y }: Point) => x < winSize.width / 2 && y > 110 && y < winSize.height;

/** What a finger on the map does: taps on people and things, the joystick, and a double tap that stops. */
export const SceneActionMgr = {
  /** Whom the player steers; nobody while a map changes. */
  oCtrlObject: null as SceneActiveObject | null,
  _lastClickTime: 0,
  /** The finger that armed the joystick. Others tap meanwhile, and lift without letting it go. */
  _driver: null as number | null,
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
    // The ripple is the screens'; on the map the touch shows by what it does.
    Mgr.touchEffectLayer.CancelMark();
    // Who leans the joystick just as a window closes is heard a moment later, and leans it from where his finger came down.
    return SceneActionMgr.OnCheckTouchCondition({ ...touch, x: touch.startX, y: touch.startY });
  },

  OnCheckTouchCondition(touch: Touch): boolean {
    if (Mgr.chat.isChatPanelOpen || Mgr.chat.IsInChatArea(touch)) return false;
    // Who is still falling may lean the joystick already, and runs when he has landed.
    if (!SceneActionMgr.oCtrlObject) return Mgr.map.flyInMapEndTimer > 0 && SceneActionMgr._Arm(touch);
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
    const hit = Mgr.sceneObj.CheckMouseObj(scenepos);
    const player = SceneActionMgr.oCtrlObject === Mgr.mainPlayer ? Mgr.mainPlayer : null;
    if (hit && !IsAtJoystick(touch)) {
      player?.SetActiveState();
      SceneActionMgr.ClickObject(hit);
      return;
    }
    if (IsInBottomStrip(touch)) return;
    SceneActionMgr._Arm(touch);
    const now = TimerUtil.GetTimer();
    if (now - SceneActionMgr._lastClickTime < doubleTap) {
      Mgr.team.followState = false;
      player?.SetActiveState();
      player?.oCtrlAutoFight?.ClearLockAutoAttackTarget();
      SceneActionMgr._driver ??= touch.id;
      SceneActionMgr._isStart = true;
    }
    SceneActionMgr._lastClickTime = now;
    if (SceneActionMgr.oCtrlObject!.IsCanDoRun()) Mgr.player.ShowShortChatState();
  },

  /** The first finger in its zone has the joystick. */
  _Arm(touch: Touch): boolean {
    if (!IsInJoystickZone(touch) || SceneActionMgr._driver !== null) return false;
    SceneActionMgr._driver = touch.id;
    SceneActionMgr._isReady2Start = true;
    CustomControl.InitHandlePosition(touch);
    return true;
  },

  ClickObject(object: SceneBaseObject): void {
    Mgr.npc.TurnAway();
    // Whoever looks at a companion still goes with his leader.
    if (!(object instanceof ScenePlayer)) Mgr.team.followState = false;
    if (object instanceof SceneMonster) Mgr.monster.ClickSceneMonster(object);
    else if (object instanceof ScenePlayer) Mgr.player.ClickScenePlayer(object);
    else if (object instanceof SceneNpc) Mgr.npc.ClickSceneNpc(object);
    else if (object instanceof SceneItem) Mgr.pickMgr.PickPropItemByHand(object);
  },

  onTouchMoved(touch: Touch): void {
    if (touch.id !== SceneActionMgr._driver) return;
    if (SceneActionMgr._isReady2Start) {
      SceneActionMgr._isReady2Start = false;
      SceneActionMgr._isStart = true;
    }
    if (SceneActionMgr._isStart) CustomControl.HandleMoving(touch);
  },

  onTouched(touch: Touch): void {
    if (touch.id !== SceneActionMgr._driver) return;
    if (SceneActionMgr._isStart) CustomControl.ResetHandleBgPosition();
    SceneActionMgr._isReady2Start = false;
    SceneActionMgr._isStart = false;
    SceneActionMgr._driver = null;
  },

  /** For developers: nothing in the game listens for it. */
  OnKeyDown: PressDebugKey,

  /** Nobody here takes the end of a move over from the object itself. */
  CheckDoControlMove: (_object: SceneActiveObject): boolean => false,
  CheckDoRush: (_object: SceneActiveObject): boolean => false,
};
