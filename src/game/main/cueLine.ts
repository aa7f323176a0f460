import type { MUIPanel } from '#engine/ui/base/panel';
import { PanelLayer } from '#engine/ui/base/panelEnums';
import { TimerUtil } from '#engine/utils/timerUtil';
import { largeAnimation } from '#game/base/effect/levelMoment';
import type { SceneMonster } from '#game/base/scene/obj/sceneMonster';
import { Q_monster } from '#game/data/bean/monsters';
import { touches } from '#platform/touch';
import { Mgr } from './mgr';

/** Kinds of cue. Of those that wait, the one with the lowest number shows first. */
export const CueKind = {
  RESULT: 0,
  GUILD: 1,
  FUNCTION: 2,
  DISGUISE: 3, // a new disguise
  PACKET: 4, // a red packet
  OFFER: 5,
  SKILL: 6,
  // The only strips that can come too late, so they come before the others.
  EVENT: 7,
  BOSS: 8,
  GEAR: 9,
  LINE_GEAR: 10, // gear of a growth line
  ITEM: 11,
  ACHIEVEMENT: 12, // an achievement
  STRONGER: 13,
} as const;
/** True for windows and large pictures. The other kinds are strips at the edge of the screen. */
const CoversScene = (kind: number) => kind <= CueKind.SKILL;
/** True for windows that the player has to answer or close. */
const NeedsAnswer = (kind: number) => kind <= CueKind.OFFER;
/** True for the result of something that the player started, and so waits for. */
const IsResultOfPlayerAction = (kind: number) => kind <= CueKind.GUILD;

/** Opens the cue with what it has to say by now; null if it is no longer needed. */
type OpenCue = () => MUIPanel | null;
/** `OnShownAgain` is called when a covered strip can be seen again: it closes if it is no longer needed, or updates. */
type Cue = MUIPanel & { OnShownAgain?(): void };

/** Between two cues. */
const pauseBetweenCuesMs = 500;
/** The player must have been undisturbed this long before a cue covers the scene. */
const minUndisturbedMs = 2000;
/** A strip that the player ignores closes after this time on screen. */
const maxStripMs = 20_000;
/** Between two windows that need an answer, unless the player waits for one. */
const minWindowIntervalMs = 120_000;
/**
 * An offer comes this long after the last window at the earliest, so that it doesn't seem to be caused by closing it.
 */
const offerDelayMs = 15_000;
/** A monster nearer than this may attack the player. */
const attackRangeCells = 9;
/** `q_evasive_style` of monsters that attack by themselves. */
const aggressiveStyle = 0;

/** Shows cues one at a time. Those that cover the scene wait until the player doesn't need to see it. */
export class CueLine {
  private readonly _waitingCues = new Map<number, readonly OpenCue[]>();
  private _shownCue: Cue | null = null;
  /** Kind of the cue in `_shownCue`, or of the last one. */
  private _kind: number = CueKind.RESULT;
  // Times of `GetGameTimer()`, in milliseconds:
  /** When the cue was shown, moved on by the time that it was hidden since. */
  private _visibleSince = 0;
  private _wasHidden = false;
  private _lastFrameTime = 0;
  /** No cue shows before this time, since the last cue or a window has only just closed. */
  private _pauseUntil = 0;
  /** When a cue or a window was last open. */
  private _lastWindowOpenAt = 0;
  /** No cue covers the scene before this time. */
  private _nextSceneCoverAt = 0;
  /** No window that needs an answer opens before this time. */
  private _nextWindowAt = 0;
  private _timer = 0;

  /**
   * All results wait, since they come from several features. Of the other kinds only the last cue does: a feature with
   * more of them offers the next one when this one shows.
   */
  OfferCue(kind: number, show: OpenCue): void {
    // Not for each offer: frequent ones would delay all of them without end.
    const isFirst = CoversScene(kind) && ![...this._waitingCues.keys()].some(CoversScene);
    if (isFirst) this._nextSceneCoverAt = TimerUtil.GetGameTimer() + minUndisturbedMs;
    const earlierResults = kind === CueKind.RESULT ? (this._waitingCues.get(kind) ?? []) : [];
    this._waitingCues.set(kind, [...earlierResults, show]);
    this._timer ||= TimerUtil.TimeUpdate(this._OnFrame, this);
  }

  /** The cue on screen, if it is a strip at the edge, which covers nothing. */
  get strip(): Cue | null {
    return CoversScene(this._kind) ? null : this._shownCue;
  }

  /** True while the player reads a result, or is about to: the main quest doesn't go on before. */
  get isShowingResult(): boolean {
    return (
      (this._shownCue && this._kind === CueKind.RESULT) || (this._waitingCues.has(CueKind.RESULT) && IsUndisturbed())
    );
  }

  Reset(): void {
    this._waitingCues.clear();
    this._shownCue = null;
    this._pauseUntil = this._nextWindowAt = 0;
  }

  private _OnFrame(): boolean {
    const now = TimerUtil.GetGameTimer();
    if (!IsPlayerIdle()) this._nextSceneCoverAt = now + minUndisturbedMs;
    this._UpdateStrip(now - this._lastFrameTime);
    this._lastFrameTime = now;
    if (this.strip && now - this._visibleSince >= maxStripMs) Mgr.uiMgr.HidePanel(this.strip);
    if (this._shownCue || IsWindowCovering()) {
      this._pauseUntil = now + pauseBetweenCuesMs;
      this._lastWindowOpenAt = now;
    }
    // Only after the player has landed on the map: something more important may come before.
    if (now >= this._pauseUntil && Mgr.sceneAction.oCtrlObject) this._ShowNext(now >= this._nextSceneCoverAt);
    if (!this._waitingCues.size && !this._shownCue) this._timer = 0;
    return !this._timer;
  }

  /** Hides the strip while a window covers it, or a boss is near. */
  private _UpdateStrip(elapsedMs: number): void {
    const { strip } = this;
    if (!strip) return;
    // The row of function buttons needs the same place when it is unfolded.
    strip.isOptimizeHide = IsWindowCovering(strip) || IsButtonRowOpen() || IsFacingBoss();
    strip.visible = !strip.isOptimizeHide;
    // The time to ignore it doesn't run while it is hidden, the player types into it, or the connection is lost.
    if (!strip.visible || KeypadOf(strip) || Mgr.msgMgr.state !== 'playing') this._visibleSince += elapsedMs;
    const isBack = this._wasHidden && strip.visible;
    this._wasHidden = !strip.visible;
    if (isBack) strip.OnShownAgain?.();
  }

  private _ShowNext(mayCoverScene: boolean): void {
    for (const kind of Object.values(CueKind)) {
      const [show, ...laterCues] = this._waitingCues.get(kind) ?? [];
      if (!show) continue;
      const now = TimerUtil.GetGameTimer();
      const isTooSoon =
        (NeedsAnswer(kind) && !IsResultOfPlayerAction(kind) && now < this._nextWindowAt) ||
        (kind === CueKind.OFFER && now < this._lastWindowOpenAt + offerDelayMs);
      const maySceneBeCovered =
        mayCoverScene && !Mgr.tips.isShowingPowerGain && (IsResultOfPlayerAction(kind) || !IsButtonRowOpen());
      const mustWait = isTooSoon || (CoversScene(kind) ? !maySceneBeCovered : IsFacingBoss());
      // Ways to get stronger wait for the functions that have opened, and everything waits for a result.
      const waitsForOther =
        (kind === CueKind.STRONGER && this._waitingCues.has(CueKind.FUNCTION)) ||
        (kind !== CueKind.RESULT && this.isShowingResult);
      if (mustWait || waitsForOther) continue;
      if (laterCues.length) this._waitingCues.set(kind, laterCues);
      else this._waitingCues.delete(kind);
      const cue = show();
      if (!cue) continue;
      this._shownCue = cue;
      this._kind = kind;
      if (CoversScene(kind)) touches.markUnexpected(cue);
      this._visibleSince = TimerUtil.GetGameTimer();
      if (NeedsAnswer(kind)) this._nextWindowAt = this._visibleSince + minWindowIntervalMs;
      cue.onHideHandler = () => {
        cue.onHideHandler = this._shownCue = null;
      };
      return;
    }
  }
}

/** True while a window or a dialogue has the player's attention. A strip at the edge doesn't count. */
export const IsWindowOpen = (): boolean => IsWindowCovering(Mgr.tips.cues.strip);

/** True while the row of function buttons is unfolded: the player is about to press one of them. */
const IsButtonRowOpen = (): boolean => Mgr.player.shortPanel?.isChatShow === false;

function KeypadOf(cue: MUIPanel | null): MUIPanel | null {
  const keypad = Mgr.uiMgr.GetPanelByType('JianpanMainExt');
  return cue && keypad?.IsOpenForWindow(cue) ? keypad : null;
}

/**
 * True while a large animation or another window than `panel` is on screen: it would cover the panel. The open chat only
 * counts for cues, since windows and dialogues lie above it.
 */
export const IsWindowCovering = (panel: MUIPanel | null = null): boolean =>
  TimerUtil.GetTimer() < largeAnimation.endsAt ||
  (Mgr.chat.isChatPanelOpen && (!panel || panel === Mgr.tips.cues.strip)) ||
  Mgr.uiMgr.IsPanelShowByName('AlertExt') ||
  [PanelLayer.POP, PanelLayer.TOP].some((layer) =>
    Mgr.uiMgr
      .GetLayerByType(layer)
      .children.some((window) => window.visible && window !== panel && window !== KeypadOf(panel)),
  );

/** As `IsUndisturbed`, but also false between two automatic fights, on the way to an NPC, and until it answers. */
const IsPlayerIdle = (): boolean =>
  !Mgr.player.isAutoFight &&
  !Mgr.npc.isAnswerExpected &&
  !Mgr.mainPlayer?.oCtrlAutoPath?.isWalkingToNpc &&
  IsUndisturbed();

/** True while the player isn't fighting, travelling, escorting or gathering, and no monster near would attack. */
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
  const isInCombatArea = Mgr.zone.isInContest || Mgr.zone.isOnBattleServer;
  return !isInCombatArea && !Mgr.npc.isCollection && (player.IsSafeArea() || !IsAggressiveMonsterNear());
}

function IsNear(monster: SceneMonster): boolean {
  const [playerCell, monsterCell] = [Mgr.mainPlayer!.GetGridPt(), monster.GetGridPt()];
  return Math.hypot(monsterCell.x - playerCell.x, monsterCell.y - playerCell.y) < attackRangeCells;
}

/** True near a boss: its attacks are marked on the ground where strips would lie. */
const IsFacingBoss = (): boolean =>
  !!Mgr.mainPlayer &&
  Mgr.sceneObj.GetNearestMonster((foe) => {
    if (foe.IsNormalMonster()) return false;
    // In a dungeon a near boss counts even before the player has selected it.
    return foe.nGid === Mgr.map.nCurtargetgid
      ? Mgr.mainPlayer!.isInFightState || IsNear(foe)
      : Mgr.zone.IsInZoneMap() && IsNear(foe);
  }) !== null;

/** True if a boss is near, or a monster that attacks by itself. */
const IsAggressiveMonsterNear = (): boolean =>
  Mgr.sceneObj.GetNearestMonster(
    (foe) =>
      (Q_monster.Get(foe.nBodyModelId)?.q_evasive_style === aggressiveStyle || !foe.IsNormalMonster()) && IsNear(foe),
  ) !== null;
