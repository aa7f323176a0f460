import { TimerUtil } from '#engine/utils/timerUtil';
import { Mgr } from '#game/main/mgr';
import type { Point } from '#platform/point';
import { SettingConstant } from './settingConstant';

/** Monsters farther than this from the spot aren't attacked. */
const maxMonsterDistanceCells = 9;
/** Without a monster to attack, a player farther away than this returns to the spot. */
const maxIdleDistanceCells = 1;
/** Monsters respawn within this time. If none was found for longer, the place counts as empty. */
const maxRespawnMs = 30_000;

const Distance = (a: Point, b: Point) => Math.hypot(a.x - b.x, a.y - b.y);

/**
 * The place to which auto-fight is bound: the captain's position for a player who follows a captain, otherwise the
 * place where auto-fight began, if the settings ask for it.
 */
export class AutoFightSpot {
  private _startCell: Point | null = null;
  private _mapId = 0;
  private _isWaitingForCaptain = false;
  private _lastMonsterSeenMs = Number.NEGATIVE_INFINITY;

  /**
   * Sets the spot to where the player stands. If the player waits there for the captain, auto-fight is bound to it
   * whatever the settings say.
   */
  BindToPlayerPosition(isWaitingForCaptain = false): void {
    this._isWaitingForCaptain = isWaitingForCaptain;
    this._startCell = Mgr.mainPlayer?.GetGridPt() ?? null;
    this._mapId = Mgr.sceneMap.nMapId;
  }

  /** Moves the place where auto-fight began to where the player stands, if auto-fight has one. */
  MoveToPlayer(): void {
    if (this._startCell) this.BindToPlayerPosition(this._isWaitingForCaptain);
  }

  Clear(): void {
    this._startCell = null;
    this._lastMonsterSeenMs = Number.NEGATIVE_INFINITY;
  }

  private get _spot(): Point | null {
    return Mgr.team.captainPlace ?? this._startCell;
  }

  /** True if auto-fight must stay near the spot. */
  get isBoundToSpot(): boolean {
    if (Mgr.team.captainPlace) return true;
    const isWaiting = this._isWaitingForCaptain && Mgr.team.followState;
    // The time in a dungeon is limited, and its monsters don't respawn.
    const isFixed = Mgr.plugset.GetPlugSetInfo().range === SettingConstant._HOOK_RANGE_POINT && !Mgr.zone.IsInZoneMap();
    return (isWaiting || isFixed) && this._startCell !== null && this._mapId === Mgr.sceneMap.nMapId;
  }

  /** Returns the monster to attack next, or nothing if there is none near the spot. */
  ChooseMonster() {
    const nearMonster = Mgr.sceneObj.GetNearestMonster(
      (monster) => Distance(monster.GetGridPt(), this._spot!) <= maxMonsterDistanceCells,
    );
    if (nearMonster) this._lastMonsterSeenMs = TimerUtil.GetTimer();
    // The time in a dungeon is limited, so a player attacks on even while the captain stands still.
    const mayLeaveSpot = !nearMonster && Mgr.team.captainPlace && Mgr.zone.IsInZoneMap();
    return mayLeaveSpot ? Mgr.sceneObj.GetNearestMonster() : nearMonster;
  }

  /** True if there are monsters on the map, and one was near the spot in the last 30 seconds. */
  get hasMonsters(): boolean {
    return TimerUtil.GetTimer() - this._lastMonsterSeenMs < maxRespawnMs && !!Mgr.sceneObj.GetNearestMonster();
  }

  ReturnToSpot(): void {
    const player = Mgr.mainPlayer!;
    // The player is on the way to another map, and may still have to walk through the exit.
    const goal = player.oCtrlAutoPath?.targetMapId;
    if (goal && goal !== Mgr.sceneMap.nMapId) return;
    if (Distance(player.GetGridPt(), this._spot!) > maxIdleDistanceCells && player.IsCanDoRun())
      player.oCtrlAutoPath?.RunToPt(this._spot!, null, true);
  }
}
