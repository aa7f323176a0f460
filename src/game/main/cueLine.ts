import type { MUIPanel } from '#engine/ui/base/panel';
import { PanelLayer } from '#engine/ui/base/panelEnums';
import { TimerUtil } from '#engine/utils/timerUtil';
import { stage } from '#game/base/effect/levelMoment';
import type { SceneMonster } from '#game/base/scene/obj/sceneMonster';
import { Q_monster } from '#game/data/bean/monsters';
import { touches } from '#platform/touch';
import { Mgr } from './mgr';

/** What wants to be seen, the most welcome first. */
export const CueKind = {
  RESULT: 0,
  GUILD: 1,
  FUNCTION: 2,
  FACE: 3,
  PACKET: 4,
  OFFER: 5,
  SKILL: 6,
  // Of all slips only these two can come too late.
  EVENT: 7,
  BOSS: 8,
  GEAR: 9,
  LINE_GEAR: 10,
  ITEM: 11,
  DEED: 12,
  STRONGER: 13,
} as const;
/** Covers the world. */
const IsGreat = (kind: number) => kind <= CueKind.SKILL;
/** Has to be answered. */
const IsWindow = (kind: number) => kind <= CueKind.OFFER;
/** How something has ended that he began himself: he waits for it. */
const IsExpected = (kind: number) => kind <= CueKind.GUILD;

/** Shows what there is by now; nothing if it is of no use any more. */
type Show = () => MUIPanel | null;
/** In the window that lay over it he may have done what it speaks of: then it closes, or says what is left. */
type Slip = MUIPanel & { LookAgain?(): void };

/** In milliseconds: between two cues, before one that covers the world, and until one that nobody heeds gives way. */
const [pause, calm, patience] = [500, 2000, 20_000];
/** Between two that have to be answered. */
const betweenWindows = 120_000;
/** An offer isn't the answer to a window's closing. */
const leisure = 15_000;
/** In cells: from so far a beast may come for him. */
const danger = 9;
const hunter = 0;
/** Cues come one at a time, and what covers the world waits until nobody needs to see it. */
export class CueLine {
  private readonly _waiting = new Map<number, Show>();
  private _shown: Slip | null = null;
  /** Of what is shown. */
  private _kind: number = CueKind.RESULT;
  private _isShowing = false;
  // By the game's clock:
  /** Since when a slip has been seen. */
  private _seenSince = 0;
  private _wasHidden = false;
  private _lastFrame = 0;
  /** Before that no cue comes: the last one, or a window, has only just gone. */
  private _quietUntil = 0;
  /** When he last looked at a cue or a window. */
  private _readAt = 0;
  /** Before that nothing covers the world. */
  private _calmFrom = 0;
  /** Before that nothing comes that has to be answered. */
  private _nextWindow = 0;
  private _timer = 0;

  /** One of each kind waits: whoever has more offers the next one when this one shows. */
  Offer(kind: number, show: Show): void {
    this._waiting.set(kind, show);
    if (IsGreat(kind)) this._calmFrom = TimerUtil.GetGameTimer() + calm;
    this._timer ||= TimerUtil.TimeUpdate(this._OnFrame, this);
  }

  /** Whoever sees it hasn't asked for it. A window whose layout has to be loaded shows a little later. */
  HasBrought(panel: MUIPanel): boolean {
    return this._isShowing || panel === this._shown;
  }

  /** What lies beside his way, and hides nothing. */
  get slip(): Slip | null {
    return IsGreat(this._kind) ? null : this._shown;
  }

  /** He reads how something has ended, or is about to: nothing leads him on before. */
  get isTellingResult(): boolean {
    return (this._shown && this._kind === CueKind.RESULT) || (this._waiting.has(CueKind.RESULT) && IsUndisturbed());
  }

  Reset(): void {
    this._waiting.clear();
    this._shown = null;
    this._quietUntil = this._nextWindow = 0;
  }

  private _OnFrame(): boolean {
    const now = TimerUtil.GetGameTimer();
    if (!IsCalm()) this._calmFrom = now + calm;
    this._GiveWay(now - this._lastFrame);
    this._lastFrame = now;
    if (this.slip && now - this._seenSince >= patience) Mgr.uiMgr.HidePanel(this.slip);
    if (this._shown || IsReading()) {
      this._quietUntil = now + pause;
      this._readAt = now;
    }
    // Until he has landed nobody knows whether something greater comes first.
    if (now >= this._quietUntil && Mgr.sceneAction.oCtrlObject) this._ShowNext(now >= this._calmFrom);
    if (!this._waiting.size && !this._shown) this._timer = 0;
    return !this._timer;
  }

  /** A window has come over a slip, or a leader: nobody looks at two things on one spot. */
  private _GiveWay(passed: number): void {
    const { slip } = this;
    if (!slip) return;
    // The row of functions lies there, too.
    slip.isOptimizeHide = IsReading(slip) || Mgr.player.shortPanel?.isChatShow === false || IsFacingLeader();
    slip.visible = !slip.isOptimizeHide;
    // Only what he sees tries his patience, and not while he types into it.
    if (!slip.visible || KeypadOf(slip)) this._seenSince += passed;
    const isBack = this._wasHidden && slip.visible;
    this._wasHidden = !slip.visible;
    if (isBack) slip.LookAgain?.();
  }

  private _Bring(show: Show): MUIPanel | null {
    this._isShowing = true;
    try {
      return show();
    } finally {
      this._isShowing = false;
    }
  }

  private _ShowNext(isCalm: boolean): void {
    for (const kind of Object.values(CueKind)) {
      const show = this._waiting.get(kind);
      if (!show) continue;
      const present = TimerUtil.GetGameTimer();
      const isTooMuch =
        (IsWindow(kind) && !IsExpected(kind) && present < this._nextWindow) ||
        (kind === CueKind.OFFER && present < this._readAt + leisure);
      const isEarly = isTooMuch || (IsGreat(kind) ? !isCalm || Mgr.tips.isTellingPower : IsFacingLeader());
      // Nobody is urged to use what hasn't been opened to him yet, nor hears of anything else before a result.
      const isAhead =
        (kind === CueKind.STRONGER && this._waiting.has(CueKind.FUNCTION)) ||
        (kind !== CueKind.RESULT && this.isTellingResult);
      if (isEarly || isAhead) continue;
      this._waiting.delete(kind);
      const cue = this._Bring(show);
      if (!cue) continue;
      this._shown = cue;
      this._kind = kind;
      if (IsGreat(kind)) touches.comesUnasked(cue);
      this._seenSince = TimerUtil.GetGameTimer();
      if (IsWindow(kind)) this._nextWindow = this._seenSince + betweenWindows;
      cue.onHideHandler = () => {
        cue.onHideHandler = this._shown = null;
      };
      return;
    }
  }
}

/** He has gone to a window or a talk himself, or has to answer it; what only lies at the edge doesn't keep him. */
export const IsAway = (): boolean => IsReading(Mgr.tips.cues.slip);

function KeypadOf(cue: MUIPanel | null): MUIPanel | null {
  const keypad = Mgr.uiMgr.GetPanelByType('JianpanMainExt');
  return cue && keypad?.IsOf(cue) ? keypad : null;
}

/** A window has his eyes, a talk, or another great moment: cues lie under them. */
export const IsReading = (cue: MUIPanel | null = null): boolean =>
  TimerUtil.GetTimer() < stage.freeAt ||
  Mgr.chat.isChatPanelOpen ||
  Mgr.uiMgr.IsPanelShowByName('AlertExt') ||
  [PanelLayer.POP, PanelLayer.TOP].some((layer) =>
    Mgr.uiMgr
      .GetLayerByType(layer)
      .children.some((window) => window.visible && window !== cue && window !== KeypadOf(cue)),
  );

/** Between two beasts he hunts on, and whoever has gone to somebody himself wants to hear him. */
const IsCalm = (): boolean => !Mgr.player.isAutoFight && !Mgr.npc.isHeard && !IsMeeting() && IsUndisturbed();

/** The story's way pauses for a window; one of his own would end under it. */
const IsMeeting = (): boolean => !!Mgr.mainPlayer?.oCtrlAutoPath?.isMeeting && !Mgr.task.isLed;

/** Neither a fight, a journey nor a cart has them, and no beast is near that would come for him. */
export function IsUndisturbed(): boolean {
  const player = Mgr.mainPlayer;
  if (
    !player ||
    player.isInFightState ||
    Mgr.sceneMap.bChangingState ||
    Mgr.convoy.isHuSong ||
    !player.IsCanDoRun(true)
  )
    return false;
  const isCalled = Mgr.task.aim.kind === 'event';
  const isThereToFight = Mgr.zone.IsInZoneMap() || Mgr.zone.isAbroad || Mgr.monster.IsInMonsterMap() || isCalled;
  return !isThereToFight && !Mgr.npc.isCollection && (player.IsSafeArea() || !IsHunted());
}

function IsNear(monster: SceneMonster): boolean {
  const [own, at] = [Mgr.mainPlayer!.GetGridPt(), monster.GetGridPt()];
  return Math.hypot(at.x - own.x, at.y - own.y) < danger;
}

/** Danger is marked on the ground where slips lie, also while he leaps instead of striking. */
const IsFacingLeader = (): boolean =>
  !!Mgr.mainPlayer &&
  Mgr.sceneObj.GetNearestMonster((foe) => {
    if (foe.IsNormalMonster()) return false;
    // In a dungeon he has come for him, and reads what to do before he strikes first.
    return foe.nGid === Mgr.map.nCurtargetgid
      ? Mgr.mainPlayer!.isInFightState || IsNear(foe)
      : Mgr.zone.IsInZoneMap() && IsNear(foe);
  }) !== null;

/** By a beast, or he has come to a leader. */
const IsHunted = (): boolean =>
  Mgr.sceneObj.GetNearestMonster(
    (foe) => (Q_monster.Get(foe.nBodyModelId)?.q_evasive_style === hunter || !foe.IsNormalMonster()) && IsNear(foe),
  ) !== null;
