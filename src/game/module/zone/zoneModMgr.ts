export class ZoneModMgr {
  nCurrentZoneType = 0;

  SetCurrentZoneType(type: number): void {
    this.nCurrentZoneType = type;
  }
}
