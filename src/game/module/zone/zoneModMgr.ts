import { Mgr } from '#game/main/mgr';

export class ZoneModMgr {
  nCurrentZoneType = 0;

  SetCurrentZoneType(type: number): void {
    this.nCurrentZoneType = type;
  }

  /** Whether the current map is a dungeon, of whatever kind. */
  IsInZoneMap(): boolean {
    return Mgr.sceneMap.ZoneType !== 0;
  }
}
