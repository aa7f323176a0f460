import { Mgr } from '#game/main/mgr';
import { ReqGetVTaskAwardMessage, type ResSendVitalityInfoMessage, type VitalityTaskInfo } from './vitalityMessages';

const claimableState = 1;

/** Vitality, which the player earns with daily activities. No screen shows it yet. */
export class VitalityModMgr {
  _curVitalityValue = 0;
  _historyValue = 0;
  _vitalityTaskInfoList: readonly VitalityTaskInfo[] = [];
  /** Number of rewards that can be claimed. */
  rawardNum = 0;

  Reset(): void {
    this._vitalityTaskInfoList = [];
  }

  RecvResSendVitalityInfoMessage({ vitalityInfo }: ResSendVitalityInfoMessage): void {
    const { value, history, taskInfos } = vitalityInfo;
    this._curVitalityValue = value;
    this._historyValue = history;
    this._vitalityTaskInfoList = taskInfos;
    this.rawardNum = taskInfos.filter(({ state }) => state === claimableState).length;
  }

  SendReqGetVTaskAwardMessage(taskModel: number): void {
    Mgr.msgMgr.Send(new ReqGetVTaskAwardMessage({ taskModel }));
  }
}
