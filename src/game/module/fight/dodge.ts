import { ToolMap } from '#engine/common/toolMap';
import { SceneEffect } from '#game/base/scene/obj/sceneEffect';
import { Mgr } from '#game/main/mgr';

/** In ms: from the mark's appearance to the blow, with a little breath. */
const stepAside = 1500;
const glance = 100;
/** In pixels: how far beyond the mark's edge he goes. */
const clear = 70;
const ways = 8;
/** In ms: marks that come closer together belong to one great blow. */
const lull = 2500;
/** Of so many great blows he sees one too late. */
const careless = 3;

/**
 * Who fights by himself stays where the first great blow falls, and steps out of where the next ones will; but his mind
 * wanders, and whoever has the reins fares better.
 */
export class Dodge {
  private _blows = 0;
  private _lastSeen = 0;
  /** The mark that he sees too late, by its number in the scene: the mark itself is used again. */
  private _missed = 0;
  private _until = 0;

  Forget(): void {
    this._blows = this._lastSeen = this._missed = this._until = 0;
  }

  /** True while he has something better to do than to strike. */
  IsBusy(now: number): boolean {
    const player = Mgr.mainPlayer!;
    const mark = SceneEffect.Danger(player);
    if (mark && now > this._lastSeen + lull) this._missed = this._blows++ % careless ? 0 : mark.nGid;
    if (mark) this._lastSeen = now;
    if (mark && mark.nGid !== this._missed) {
      // The blow under way is his last one there.
      player.oCtrlAutoFight?.ClearLockAutoAttackTarget();
      const isOff = !player.IsMoving() && player.IsCanDoRun() && this._Leave(mark);
      this._until = Math.max(this._until, now + (isOff ? stepAside : glance));
    }
    return now < this._until;
  }

  /** The shortest way out first. */
  private _Leave({ x, y, radius }: SceneEffect): boolean {
    const player = Mgr.mainPlayer!;
    const away = Math.atan2(player.y - y, player.x - x);
    for (let i = 0; i < ways; i++) {
      const angle = away + (i % 2 ? -1 : 1) * Math.ceil(i / 2) * ((2 * Math.PI) / ways);
      const goal = { x: x + (radius + clear) * Math.cos(angle), y: y + (radius + clear) * Math.sin(angle) };
      const cell = ToolMap.PixPt2GridPt(goal.x, -goal.y);
      if (!Mgr.sceneMap.IsGridCanMove(cell.x, cell.y) || SceneEffect.Danger(goal)) continue;
      player.oCtrlAutoPath!.RunToPt(cell, null, true);
      return true;
    }
    return false;
  }
}
