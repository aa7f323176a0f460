import { Mgr } from '#game/main/mgr';
import {
  ReqVacantInfoToGameMessage,
  ReqVacantMopUpToGameMessage,
  ReqVacantOpenToGameMessage,
  type ResVacantInfoToClientMessage,
} from './vacantMessages';

/**
 * The vacant gate: the highest floor that the player has ever cleared, and the highest since the last reset. No screen
 * shows it yet.
 */
export class VacantModMgr {
  maxLayer = 0;
  nowLayer = 0;

  SendReqVacantInfoToGameMessage(): void {
    Mgr.msgMgr.Send(new ReqVacantInfoToGameMessage());
  }

  SendReqVacantOpenToGameMessage(): void {
    Mgr.msgMgr.Send(new ReqVacantOpenToGameMessage());
  }

  SendReqVacantMopUpToGameMessage(): void {
    Mgr.msgMgr.Send(new ReqVacantMopUpToGameMessage());
  }

  RecvResVacantInfoToClientMessage({ vacantInfo }: ResVacantInfoToClientMessage): void {
    this.maxLayer = vacantInfo.maxVacantId;
    this.nowLayer = vacantInfo.nowVacantId;
  }
}
