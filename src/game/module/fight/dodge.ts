import { ToolMap } from '#engine/common/toolMap';
import { SceneEffect } from '#game/base/scene/obj/sceneEffect';
import { Mgr } from '#game/main/mgr';
import type { Point } from '#platform/point';

/** Milliseconds from the appearance of a danger mark to its attack, and a little more. */
const dodgeMs = 1500;
/** Milliseconds until the next try if the player can't run out of the mark now. */
const retryMs = 100;
/** How far beyond the mark's edge the player runs, in pixels. */
const clearancePx = 70;
/** In a mark whose centre is nearer than this to the player, all directions are about equally short. */
const centeredPx = 30;
const directionCount = 8;
/** Danger marks that follow within so many milliseconds belong to the same attack. */
const sameAttackMs = 2500;
/** Of so many marked attacks, auto-fight reacts to the first one too late. */
const attacksPerMiss = 3;

/** Returns the place where the selected enemy was first seen, in the scene; null without one. */
function FirstPlaceOfTarget(): Point | null {
  const target = Mgr.sceneObj.FindObject(Mgr.map.nCurtargetgid);
  if (!target) return null;
  const { x, y } = ToolMap.GridPt2PixPt(target.oServPt.x, target.oServPt.y, true);
  return { x, y: -y };
}

/**
 * Makes auto-fight step out of danger marks, except for the first of every three attacks: a player who steers does
 * better.
 */
export class DodgeControl {
  private _attackCount = 0;
  private _lastMarkAt = 0;
  /** The `nGid` of the mark that hits the player. The object itself is used again for other marks. */
  private _missedMarkGid = 0;
  private _busyUntil = 0;

  Reset(): void {
    this._attackCount = this._lastMarkAt = this._missedMarkGid = this._busyUntil = 0;
  }

  /** Starts to dodge in a danger mark. Returns true while the player is dodging and must not attack. */
  TryDodge(now: number): boolean {
    const player = Mgr.mainPlayer!;
    const mark = SceneEffect.DangerMarkAt(player);
    if (mark && now > this._lastMarkAt + sameAttackMs)
      this._missedMarkGid = this._attackCount++ % attacksPerMiss ? 0 : mark.nGid;
    if (mark) this._lastMarkAt = now;
    if (mark && mark.nGid !== this._missedMarkGid) {
      // Stops attacking after the current attack.
      player.oCtrlAutoFight?.ClearLockAutoAttackTarget();
      const isRunning = !player.IsMoving() && player.IsCanDoRun() && this._RunOutOfMark(mark);
      this._busyUntil = Math.max(this._busyUntil, now + (isRunning ? dodgeMs : retryMs));
    }
    return now < this._busyUntil;
  }

  /** Runs out of the mark, in the shortest free direction. Returns false if there is none. */
  private _RunOutOfMark({ x, y, radius }: SceneEffect): boolean {
    const player = Mgr.mainPlayer!;
    const isCentered = Math.hypot(player.x - x, player.y - y) < centeredPx;
    // So the fight stays in its place. Far from its home, a monster would give up and heal.
    const towards = (isCentered && FirstPlaceOfTarget()) || player;
    const awayAngle = Math.atan2(towards.y - y, towards.x - x);
    for (let i = 0; i < directionCount; i++) {
      const angle = awayAngle + (i % 2 ? -1 : 1) * Math.ceil(i / 2) * ((2 * Math.PI) / directionCount);
      const goal = { x: x + (radius + clearancePx) * Math.cos(angle), y: y + (radius + clearancePx) * Math.sin(angle) };
      const cell = ToolMap.PixPt2GridPt(goal.x, -goal.y);
      if (!Mgr.sceneMap.IsGridCanMove(cell.x, cell.y) || SceneEffect.DangerMarkAt(goal)) continue;
      player.oCtrlAutoPath!.RunToPt(cell, null, true);
      return true;
    }
    return false;
  }
}
