import { MUIPanel } from '#engine/ui/base/panel';
import { PanelLayer } from '#engine/ui/base/panelEnums';
import { WasClickedWithin } from '#engine/ui/base/widget';
import { TimerUtil } from '#engine/utils/timerUtil';
import { largeAnimation } from '#game/base/effect/lastWords';
import { IsInWindow } from '#game/base/scene/inWindow';
import { Extra } from '#game/data/extras';
import { touches } from '#platform/touch';
import { Mgr } from './mgr';

/** A cue in the middle covers the map. One at the edge is a strip in the place of the chat, behind all windows. */
type Place = 'middle' | 'edge';

interface Cue {
  place: Place;
  /** What it is about, such as `event 3`. */
  key: string;
  /** Opens the screen. Null if it isn't needed any more, or if the next cue may open over it. */
  open: () => MUIPanel | null;
  isUrgent: boolean;
  /** It closes by itself after some seconds. */
  isBrief: boolean;
  addedAtMs: number;
}

interface ShownCue {
  key: string;
  screen: MUIPanel;
  /** How long the player could see it. */
  seenMs: number;
}

/** How long a cue in the middle waits for a player who fights or types. */
const maxBusyMs = 20_000;
/** How long it waits while the player fights a boss by hand, since it would hide the boss's danger marks. */
const maxBossFightMs = 120_000;
/** After this time a cue that the player ignores makes room for the next. */
const maxIgnoredMs = 30_000;

/** Shows what comes up by itself: at once, and in each place one after the other. */
export class CueQueue {
  private _waiting: Cue[] = [];
  private readonly _shown = new Map<Place, ShownCue>();
  private _lastFrameMs = 0;
  private _timer = 0;

  /**
   * Shows a cue as soon as its place is free: first urgent ones, then brief ones, then the others that wait. While one
   * with the same key waits or is shown, nothing happens.
   */
  Add(place: Place, key: string, open: () => MUIPanel | null, isUrgent = false, isBrief = false): void {
    if ([...this._waiting, ...this._shown.values()].some((cue) => cue.key === key)) return;
    this._waiting.push({ place, key, open, isUrgent, isBrief, addedAtMs: TimerUtil.GetGameTimer() });
    this._timer ||= TimerUtil.TimeUpdate(this._OnFrame, this);
  }

  /**
   * Closes or drops a cue whose reason no longer exists. The first word of a key, such as `event`, stands for all that
   * begin with it.
   */
  Withdraw(key: string): void {
    const IsMeant = (cue: { key: string }) => cue.key === key || cue.key.startsWith(`${key} `);
    this._waiting = this._waiting.filter((cue) => !IsMeant(cue));
    for (const cue of this._shown.values()) if (IsMeant(cue)) Mgr.uiMgr.HidePanel(cue.screen);
  }

  /** Returns true for the screen of a cue that the next one waits for. */
  IsCue = (screen: MUIPanel): boolean => [...this._shown.values()].some((cue) => cue.screen === screen);

  Reset(): void {
    this._waiting = [];
  }

  private _OnFrame(): boolean {
    const now = TimerUtil.GetGameTimer();
    this._UpdateStrip();
    for (const place of ['middle', 'edge'] as const) {
      const waiting = this._waiting.filter((cue) => cue.place === place);
      const next = waiting.find((cue) => cue.isUrgent) ?? waiting.find((cue) => cue.isBrief) ?? waiting[0];
      const shown = this._shown.get(place);
      if (shown?.screen.visible && shown.screen.isDrawn) shown.seenMs += now - this._lastFrameMs;
      if (next && shown && shown.seenMs >= maxIgnoredMs) Mgr.uiMgr.HidePanel(shown.screen);
      else if (next && !shown && MayShow(next, now)) this._Show(next);
    }
    this._lastFrameMs = now;
    if (!this._waiting.length && !this._shown.size) this._timer = 0;
    return !this._timer;
  }

  private _Show(cue: Cue): void {
    const { place, key, open } = cue;
    this._waiting = this._waiting.filter((other) => other !== cue);
    const screen = open();
    if (!screen || !Mgr.uiMgr.IsPanelShow(screen)) return;
    touches.markUnexpected(screen);
    this._shown.set(place, { key, screen, seenMs: 0 });
    MUIPanel.CallOnClose(screen, () => {
      this._shown.delete(place);
      // A strip that has closed by itself: a finger on its way to its button must not open the chat below.
      if (place === 'edge' && !WasClickedWithin(screen)) touches.markUnexpected(screen);
    });
  }

  private _UpdateStrip(): void {
    const { screen } = this._shown.get('edge') ?? {};
    if (!screen) return;
    screen.visible = IsEdgeFree();
    screen.isOptimizeHide = !screen.visible;
  }
}

/** False behind a large window. The open chat, the row of function buttons and the list 变强 need the place, too. */
function IsEdgeFree(): boolean {
  const bar = Mgr.player.shortPanel;
  const isFree = !Mgr.chat.isChatPanelOpen && !Mgr.uiMgr.IsPanelShowByName('BianqiangMainExt');
  return !!bar?.isVisibleInScene && bar.isChatShow && isFree;
}

/**
 * True for a window in the layer above the cues, such as a victory, and for one that waits only some seconds for the
 * player's answer, such as the dice for a boss's drop.
 */
const IsInTheWay = ({ showLayerType, opensByItself }: MUIPanel): boolean =>
  showLayerType === PanelLayer.TOP || opensByItself;

/** True if a boss is on the screen, and bosses mark on the ground where they will hit. */
const MayMarksAppear = (): boolean =>
  Object.keys(Extra('dangerMarks')).length > 0 &&
  !!Mgr.sceneObj.GetNearestMonster((monster) => monster.IsBoss() && IsInWindow(monster));

/** Between two maps and during a victory the player wouldn't see it. In a fight it would be in the way. */
function MayShow({ place, addedAtMs, isUrgent }: Cue, now: number): boolean {
  if (!Mgr.sceneAction.oCtrlObject || TimerUtil.GetTimer() < largeAnimation.endsAt) return false;
  if (place === 'edge') return IsEdgeFree();
  if (Mgr.zone.run.victory || Mgr.uiMgr.VisibleWindows().some(IsInTheWay)) return false;
  // The window of a new function: quests wait until it closes, and would go on behind it after the next cue.
  if (!isUrgent && Mgr.uiMgr.openWindows.some(({ onHideHandler }) => onHideHandler)) return false;
  // A player who steers may be fleeing.
  const isAutoFight = Mgr.player.isAutoFight && !Mgr.mainPlayer?.IsActiveState();
  const waitedMs = now - addedAtMs;
  if (!isAutoFight && !isUrgent && waitedMs < maxBossFightMs && MayMarksAppear()) return false;
  // Between two enemies the server may say that the player doesn't fight.
  const isFighting = Mgr.mainPlayer?.isInFightState || Mgr.mainPlayer?.oCtrlAutoFight?.nAutoAttackGID;
  // A text field would close, and the next letters would steer the player.
  const isBusy = (isFighting && !isAutoFight) || Mgr.tips.isPlayerTyping;
  return !isBusy || waitedMs >= maxBusyMs;
}
