import { TimerUtil } from '#engine/utils/timerUtil';
import { Mgr } from '#game/main/mgr';
import type { Point } from '#platform/point';
import { SettingConstant } from './settingConstant';

/** In cells: how far he goes for his prey, and from where on he returns. */
const reach = 9;
const near = 1;
/** In milliseconds: by then the next beasts have come. */
const lull = 30_000;

const Distance = (a: Point, b: Point) => Math.hypot(a.x - b.x, a.y - b.y);

/**
 * Where he stood when he began to fight by himself: he keeps to it, if that is how he wants it. Who goes with somebody
 * keeps to him.
 */
export class FightPost {
  private _own: Point | null = null;
  private _map = 0;
  private _isWaiting = false;
  private _foundAt = Number.NEGATIVE_INFINITY;

  /** Who waits there for his leader keeps to it in any case. */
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
    return Mgr.team.leaderPlace ?? this._own;
  }

  get isKept(): boolean {
    if (Mgr.team.leaderPlace) return true;
    const isWaiting = this._isWaiting && Mgr.team.followState;
    const isWanted = isWaiting || Mgr.plugset.GetPlugSetInfo().range === SettingConstant._HOOK_RANGE_POINT;
    return isWanted && this._own !== null && this._map === Mgr.sceneMap.nMapId;
  }

  ChoosePrey() {
    const prey = Mgr.sceneObj.GetNearestMonster((monster) => Distance(monster.GetGridPt(), this._spot!) <= reach);
    if (prey) this._foundAt = TimerUtil.GetTimer();
    // In a dungeon time runs, also while his leader stands about.
    const goesAhead = !prey && Mgr.team.leaderPlace && Mgr.zone.IsInZoneMap();
    return goesAhead ? Mgr.sceneObj.GetNearestMonster() : prey;
  }

  /** Whether there has been somebody to fight, and not only far away. */
  get isHunting(): boolean {
    return TimerUtil.GetTimer() - this._foundAt < lull && !!Mgr.sceneObj.GetNearestMonster();
  }

  Return(): void {
    const player = Mgr.mainPlayer!;
    // A gate may have yet to take him.
    const goal = player.oCtrlAutoPath?.targetMapId;
    if (goal && goal !== Mgr.sceneMap.nMapId) return;
    if (Distance(player.GetGridPt(), this._spot!) > near && player.IsCanDoRun())
      player.oCtrlAutoPath?.RunToPt(this._spot!, null, true);
  }
}
