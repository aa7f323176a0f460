import { EnumActionType } from '#engine/animation/animationDefine';
import { ToolMap } from '#engine/common/toolMap';
import type { MUIButton } from '#engine/ui/base/button';
import type { MUIPanel } from '#engine/ui/base/panel';
import { TouchPhase } from '#engine/ui/base/widget';
import type { MouseEvents } from '#engine/utils/componentUtil';
import { TimerUtil } from '#engine/utils/timerUtil';
import { EffectUtil } from '#game/base/effect/effectUtil';
import { IsInFullView, IsInWindow, sightCells } from '#game/base/scene/inWindow';
import type { SceneBaseObject } from '#game/base/scene/obj/sceneBaseObject';
import type { SceneFightObject } from '#game/base/scene/obj/sceneFightObject';
import type { SceneMonster } from '#game/base/scene/obj/sceneMonster';
import { Extra } from '#game/data/extras';
import { Mgr } from '#game/main/mgr';
import type { SkillButton } from '#game/module/shortcutbar/skillBar';
import type { Point } from '#platform/point';

/** What the joystick and the fighting buttons need of the bottom bar. */
export interface ControlPanel {
  handBgImg: MUIPanel;
  hightLightHandImg: MUIPanel;
  btnTab: MUIButton;
  /** The basic attack first. */
  skillArry: readonly SkillButton[];
}

/** Seconds between two updates of a held joystick. */
const updateEverySeconds = 0.1;
/** A held joystick orders the next run after this time. */
const nextRunMs = 600;
/** While the attack button is held, the next enemy is looked for at this interval, in seconds. */
const attackEverySeconds = 0.25;
/** The longest pause between two taps in a fight by hand. */
const maxBetweenTapsMs = 1000;
/** Where fights stay nearby, they include monsters within this distance of the place where they have begun. */
const nearbyCells = 9;
/**
 * Where fights stay nearby, monsters within this distance of the player are always found. One farther away counts as
 * left, unless the player has chosen it.
 */
const besideCells = 4;
/** The reason why an enemy can't be attacked is shown at most once in this time. */
const refusalNoticeIntervalMs = 1000;
/** The joystick orders runs of this length. */
const runCells = 6;
/** If the finger is farther outside the joystick's base than this, the base follows it. */
const maxOutsidePx = 65;
const followStepPx = 10;
/** The effect on a pressed skill button. */
const pressEffectId = 997;
/** The effect on the pressed button of the basic attack. */
const basicPressEffectId = 998;

/** The map's direction of an angle in degrees, counted counter-clockwise from the right. */
export function DirectionOf(angle: number): number {
  if (angle >= -22.5 && angle <= 22.5) return 2;
  if (angle > 22.5 && angle < 67.5) return 1;
  if (angle >= 67.5 && angle < 112.5) return 0;
  if (angle >= 112.5 && angle < 157.5) return 7;
  if (angle >= 157.5 || angle < -157.5) return 6;
  if (angle < -112.5) return 5;
  return angle < -67.5 ? 4 : 3;
}

const CanBeAttacked = (object: SceneBaseObject): object is SceneFightObject => 'nCurHp' in object;

/** Returns the cell that is `cells` cells away in a direction, or the one at the map's edge if that is nearer. */
export function CellAhead(from: Point, direction: number, cells: number): Point {
  const { nGridWMax, nGridHMax } = Mgr.sceneMap.oMapGrid;
  const { x, y } = ToolMap.CalcEndPtByDir(from, direction, cells);
  return { x: Math.max(0, Math.min(nGridWMax - 1, x)), y: Math.max(0, Math.min(nGridHMax - 1, y)) };
}

/** Returns a test for bosses on the screen, and for other monsters in full view within this distance of a place. */
const IsNear = (cells: number, place: Point) => (monster: SceneMonster) =>
  monster.IsBoss()
    ? IsInWindow(monster)
    : IsInFullView(monster) && ToolMap.CalcDistance(monster.GetGridPt(), place) <= cells;

/**
 * Returns whom an attack or skill button attacks: the selected target, else the nearest monster. Where fights stay nearby,
 * that must be near `start`, where the button's first attack was, or beside the player; and a monster that the player has
 * left doesn't count as selected. One that the player has chosen is left when it is out of sight.
 */
function FindTarget(selected: SceneBaseObject | null, start: Point): SceneBaseObject | null {
  if (!Extra('fightsNearby') || Mgr.zone.IsInZoneMap()) return selected ?? Mgr.sceneObj.GetNearestMonster();
  const player = Mgr.mainPlayer!;
  const IsBeside = IsNear(besideCells, player.GetGridPt());
  const IsAround = IsNear(nearbyCells, start);
  const IsLeft = (one: SceneMonster) =>
    Mgr.map.isTargetChosen ? ToolMap.CalcDistance(one.GetGridPt(), player.GetGridPt()) >= sightCells : !IsBeside(one);
  const isLeft =
    !player.oCtrlAutoFight!.nAutoAttackGID && Mgr.sceneObj.aMonsterList.some((one) => one === selected && IsLeft(one));
  return selected && !isLeft ? selected : Mgr.sceneObj.GetNearestMonster((one) => IsBeside(one) || IsAround(one));
}

/** The floating joystick, and the buttons beside it. */
export const CustomControl = {
  _panel: null as unknown as ControlPanel,
  _baseOriginPos: { x: 0, y: 0 } as Point,
  _initPos: null as Point | null,
  _isMoving: false,
  _angle: 0,
  _direction: 0,
  _lastMoveTime: 0,
  _timerId: 0,
  /** The run in the present direction has not gone out to the server yet. It is tried again at each update. */
  isWaitRunSuccess: false,
  _repeatTimerId: 0,
  /** When an attack or skill button has last asked for an attack. */
  _attackMs: Number.NEGATIVE_INFINITY,
  /** Where the held attack button's first attack was; null before it: then the button attacks when it is let go. */
  _heldFrom: null as Point | null,

  Init(panel: ControlPanel): void {
    CustomControl._panel = panel;
    const { handBgImg, hightLightHandImg } = panel;
    CustomControl._baseOriginPos = { x: handBgImg.x, y: handBgImg.y };
    hightLightHandImg.setAnchor(0.5, 0.5);
    CustomControl._PlaceKnob();
    CustomControl._AddSkillControlIco(panel);
  },

  _AddSkillControlIco({ skillArry, btnTab }: ControlPanel): void {
    skillArry.forEach((button, i) => {
      const events = button as unknown as MouseEvents;
      const OnPressed = () => {
        if (!button.cdImg.isCd) CustomControl._ShowPressEffect(button, i ? pressEffectId : basicPressEffectId);
        if (!i) CustomControl._StartRepeatedAttack(button);
      };
      events.AddMouseEventListener(TouchPhase.Began, OnPressed, CustomControl);
      button.OnClick(() => {
        if (i || !CustomControl._heldFrom) CustomControl._HandleSkillEvent(button, i + 1);
        if (!i) CustomControl._heldFrom = null;
      });
      // Another finger may use a skill while the basic attack's button is held.
      if (i) return;
      for (const phase of [TouchPhase.Ended, TouchPhase.Cancelled])
        events.AddMouseEventListener(phase, CustomControl._StopRepeatedAttack, CustomControl);
    });
    btnTab.OnClick(() => CustomControl._HandleTabEvent());
  },

  _ShowPressEffect(button: SkillButton, effect: number): void {
    const light = EffectUtil.GetShowEffect(effect, EffectUtil.ENUM_TYPE_UI);
    light.setPosition(button.width / 2, button.height / 2);
    button.addChild(light, 2);
  },

  /**
   * While the basic attack's button is held, the player goes on from one enemy to the next, until a defeat: after the
   * revival, or behind the window that follows a lost dungeon, the finger would begin another fight. The joystick comes
   * first: each attack would stop a player who steers out of danger.
   */
  _StartRepeatedAttack(button: SkillButton): void {
    CustomControl._StopRepeatedAttack();
    CustomControl._heldFrom = null;
    const AttackNext = () => {
      const player = Mgr.mainPlayer;
      if (!player) return CustomControl._StopRepeatedAttack();
      const cell = player.GetGridPt();
      const { _isMoving: isSteered, _heldFrom: start } = CustomControl;
      // A player who steers, or is taken elsewhere, goes on there.
      if (start && (isSteered || ToolMap.CalcDistance(start, cell) > nearbyCells)) CustomControl._heldFrom = cell;
      if (player.IsDeadState()) {
        // Letting go must not attack.
        CustomControl._heldFrom ??= cell;
        CustomControl._StopRepeatedAttack();
      } else if (!isSteered && !player.oCtrlAutoFight?.nAutoAttackGID) CustomControl._HandleSkillEvent(button, 1, true);
    };
    CustomControl._repeatTimerId = TimerUtil.TimeUpdate(AttackNext, CustomControl, attackEverySeconds);
  },

  _StopRepeatedAttack(): void {
    TimerUtil.ClearTimeUpdate(CustomControl._repeatTimerId);
    CustomControl._repeatTimerId = 0;
  },

  /**
   * Casts a skill at the target, or on the spot if there is none: also if an NPC is selected. A selected player is
   * ignored if neither a tap nor auto-fight may attack them.
   */
  _HandleSkillEvent(button: SkillButton, number: number, isHeld = false): void {
    const player = Mgr.mainPlayer;
    const control = player?.oCtrlAutoFight;
    if (!control || !button.data || !player.CanSetState(EnumActionType.ATTACK)) return;
    CustomControl._attackMs = TimerUtil.GetTimer();
    const isBasic = number === 1;
    if ((isBasic && player.IsActionAttacking()) || button.cdImg.isCd) return;
    const skill = isBasic ? control.GetAutoBaseSkillId() : button.skillId;
    const selected = Mgr.sceneObj.FindObject<SceneBaseObject>(Mgr.map.nCurtargetgid);
    const refusal = Mgr.player.ReasonToStopAttack(selected);
    const cell = player.GetGridPt();
    const start = isHeld ? (CustomControl._heldFrom ??= cell) : cell;
    // A selected boss that the server refuses comes after all other monsters.
    const isRefused = control.refusedTargetGids.has(Mgr.map.nCurtargetgid);
    const target = FindTarget(refusal || isRefused ? null : selected, start) ?? (isRefused ? selected : null);
    if (target && CanBeAttacked(target)) {
      Mgr.map.SelTarget(target, false);
      player.StopAutoPath();
      control.SetLockAutoAttackTarget(target, skill);
      // At once, or the joystick's next run might begin before it.
      control.GoonAttackTarget();
    } else if (refusal) {
      if (!TimerUtil.BlockTime('refusedBlow', refusalNoticeIntervalMs)) Mgr.tips.ShowNotice(refusal);
    } else if (Mgr.sceneAction.oCtrlObject) {
      // A tap that was meant for a window above the button must not end the walk to the next quest.
      Mgr.map.StopPlayer(true);
      Mgr.fight.SendReqAttackVentToGameMessage(skill);
    }
  },

  /** True while the player fights by hand. */
  IsAttacking: (): boolean =>
    !!CustomControl._repeatTimerId || TimerUtil.GetTimer() < CustomControl._attackMs + maxBetweenTapsMs,

  _PlaceKnob(x = 0, y = 0): void {
    const { handBgImg, hightLightHandImg } = CustomControl._panel;
    hightLightHandImg.setPosition(handBgImg.width / 2 + x, handBgImg.height / 2 + y);
  },

  /** A touch has begun in the joystick's zone. Its first move brings the joystick there. */
  InitHandlePosition(point: Point): void {
    CustomControl._initPos = { x: point.x, y: point.y };
  },

  HandleMoving(point: Point): void {
    const start = CustomControl._initPos;
    if (start) {
      const { handBgImg } = CustomControl._panel;
      handBgImg.visible = true;
      const corner = handBgImg.parent!.toLocal(start.x, start.y);
      handBgImg.setPosition(corner.x - handBgImg.width / 2, corner.y - handBgImg.height / 2);
      CustomControl._StartSteering();
      CustomControl._initPos = null;
    }
    // A double tap outside the joystick's zone only stops the player.
    if (CustomControl._timerId) CustomControl._MoveKnob(point);
  },

  _StartSteering(): void {
    if (!Mgr.mainPlayer) return;
    Mgr.player.DropPlans();
    const { handBgImg, hightLightHandImg } = CustomControl._panel;
    handBgImg.stopAllActions();
    hightLightHandImg.stopAllActions();
    CustomControl._PlaceKnob();
    // The player stands, so a run in the same direction as the last is a new one too.
    CustomControl.isWaitRunSuccess = true;
    CustomControl._StopTimer();
    CustomControl._timerId = TimerUtil.TimeUpdate(CustomControl.update, CustomControl, updateEverySeconds);
  },

  _StopTimer(): void {
    if (CustomControl._timerId) TimerUtil.ClearTimeUpdate(CustomControl._timerId);
    CustomControl._timerId = 0;
  },

  _MoveKnob(point: Point): void {
    if (!Mgr.mainPlayer) return;
    CustomControl._isMoving = true;
    const { handBgImg } = CustomControl._panel;
    const localPoint = handBgImg.toLocal(point.x, point.y);
    const range = handBgImg.width / 2;
    const [x, y] = [localPoint.x - range, localPoint.y - handBgImg.height / 2];
    const angle = Math.atan2(y, x);
    const distance = Math.hypot(x, y);
    const offset = Math.min(distance, range);
    if (distance > range + maxOutsidePx)
      handBgImg.setPosition(handBgImg.x + followStepPx * Math.cos(angle), handBgImg.y + followStepPx * Math.sin(angle));
    CustomControl._PlaceKnob(offset * Math.cos(angle), offset * Math.sin(angle));
    CustomControl._angle = (angle * 180) / Math.PI;
  },

  update(): void {
    if (CustomControl._isMoving) CustomControl._HandleDirection(CustomControl._angle);
    if (TimerUtil.GetTimer() - CustomControl._lastMoveTime >= nextRunMs) CustomControl._HandleRoleMove();
  },

  _HandleDirection(angle: number): void {
    const direction = DirectionOf(angle);
    if (direction === CustomControl._direction && !CustomControl.isWaitRunSuccess) return;
    CustomControl.isWaitRunSuccess = true;
    CustomControl._direction = direction;
    CustomControl._HandleRoleMove();
  },

  _HandleRoleMove(): void {
    const player = Mgr.mainPlayer;
    if (!player || !CustomControl._isMoving) return;
    player.SetActiveState();
    player.oCtrlAutoFight?.OnSteered();
    CustomControl._lastMoveTime = TimerUtil.GetTimer();
    const controlled = Mgr.sceneAction.oCtrlObject;
    // Also in the air, or an earlier walk would go on after the landing.
    controlled?.oCtrlAutoPath?.StopAutoPath();
    if (!controlled?.IsCanDoRun()) {
      // An attack, a jump or a stun has stopped the player, who runs on as soon as it is over.
      CustomControl.isWaitRunSuccess = true;
      return;
    }
    controlled.oCtrlAutoPath!.RunToPt(CellAhead(player.GetGridPt(), CustomControl._direction, runCells));
    Mgr.player.ShowShortChatState();
  },

  ResetHandleBgPosition(): void {
    const { handBgImg } = CustomControl._panel;
    const hasSteered = CustomControl._isMoving;
    handBgImg.setPosition(CustomControl._baseOriginPos.x, CustomControl._baseOriginPos.y);
    CustomControl._isMoving = false;
    CustomControl._initPos = null;
    CustomControl._PlaceKnob();
    CustomControl._StopTimer();
    const player = Mgr.mainPlayer;
    const { MOVEMOMENT, JUMP, JUMP_FLY } = EnumActionType;
    if (!player || player !== Mgr.sceneAction.oCtrlObject) return;
    if (player.oCtrlAutoPath?.isTakingOff) return;
    if ([MOVEMOMENT, JUMP, JUMP_FLY].some((action) => player.CheckState(action))) return;
    player.TryDoStand();
    Mgr.map.SendReqPlayerStopMessage(hasSteered);
  },

  _HandleTabEvent(): void {
    const monster = Mgr.sceneObj.SelNeerMonster();
    if (monster) Mgr.map.SelTarget(monster);
  },
};
