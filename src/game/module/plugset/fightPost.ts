import { TimerUtil } from '#engine/utils/timerUtil';
import { Mgr } from '#game/main/mgr';
import type { Point } from '#platform/point';
import { SettingConstant } from './settingConstant';

/** Auto-fight attacks monsters within this distance of the place. */
const reachCells = 9;
/** Farther away, the player returns to it. */
const nearCells = 1;
const respawnMs = 30_000;

const Distance = (a: Point, b: Point) => Math.hypot(a.x - b.x, a.y - b.y);

/** The place where auto-fight stays: beside the captain, or, if the settings say so, where it began. */
export class FightPost {
  private _own: Point | null = null;
  private _map = 0;
  private _isWaiting = false;
  private _foundAt = Number.NEGATIVE_INFINITY;

  /** `isWaiting` is true while the captain is on another map: then the player stays whatever the settings say. */
  Take(isWaiting = false): void {
    this._isWaiting = isWaiting;
    this._own = Mgr.mainPlayer?.GetGridPt() ?? null;
    this._map = Mgr.sceneMap.nMapId;
  }

  Leave(): void {
    this._own = null;
    this._foundAt = Number.NEGATIVE_INFINITY;
  }

  private get _spot(): Point | null {
    return Mgr.team.captainPlace ?? this._own;
  }

  get isKept(): boolean {
    if (Mgr.team.captainPlace) return true;
    const isWaiting = this._isWaiting && Mgr.team.followState;
    const isWanted = isWaiting || Mgr.plugset.GetPlugSetInfo().range === SettingConstant._HOOK_RANGE_POINT;
    return isWanted && this._own !== null && this._map === Mgr.sceneMap.nMapId;
  }

  ChoosePrey() {
    const prey = Mgr.sceneObj.GetNearestMonster((monster) => Distance(monster.GetGridPt(), this._spot!) <= reachCells);
    if (prey) this._foundAt = TimerUtil.GetTimer();
    // A dungeon's time runs, so the player fights on while the captain stands.
    const goesAhead = !prey && Mgr.team.captainPlace && Mgr.zone.IsInZoneMap();
    return goesAhead ? Mgr.sceneObj.GetNearestMonster() : prey;
  }

  /** True if auto-fight has found a monster lately, and more are in sight. */
  get isHunting(): boolean {
    return TimerUtil.GetTimer() - this._foundAt < respawnMs && !!Mgr.sceneObj.GetNearestMonster();
  }

  Return(): void {
    const player = Mgr.mainPlayer!;
    // The player may stand in an exit, and is about to leave.
    const goal = player.oCtrlAutoPath?.targetMapId;
    if (goal && goal !== Mgr.sceneMap.nMapId) return;
    if (Distance(player.GetGridPt(), this._spot!) > nearCells && player.IsCanDoRun())
      player.oCtrlAutoPath?.RunToPt(this._spot!, null, true);
  }
}
