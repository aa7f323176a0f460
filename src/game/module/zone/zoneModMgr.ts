import { Mgr } from '#game/main/mgr';
import { ReqZoneEnterToGameMessage } from './zoneMessages';

export class ZoneModMgr {
  nCurrentZoneType = 0;

  SetCurrentZoneType(type: number): void {
    this.nCurrentZoneType = type;
  }

  /** Whether the current map is a dungeon, of whatever kind. */
  IsInZoneMap(): boolean {
    return Mgr.sceneMap.ZoneType !== 0;
  }

  SendReqZoneEnterToGameMessage(zoneModelid: number): void {
    Mgr.msgMgr.Send(new ReqZoneEnterToGameMessage({ zoneModelid }));
  }
}
