import { Mgr } from '#game/main/mgr';
import { ReqGetVTaskAwardMessage, type ResSendVitalityInfoMessage, type VitalityTaskInfo } from './vitalityMessages';

const waiting = 1;

/** What was done today counts; no screen shows it yet. */
export class VitalityModMgr {
  _curVitalityValue = 0;
  _historyValue = 0;
  _vitalityTaskInfoList: readonly VitalityTaskInfo[] = [];
  /** How many awards wait. */
  rawardNum = 0;

  Reset(): void {
    this._curVitalityValue = this._historyValue = this.rawardNum = 0;
    this._vitalityTaskInfoList = [];
  }

  RecvResSendVitalityInfoMessage({ vitalityInfo }: ResSendVitalityInfoMessage): void {
    const { value, history, taskInfos } = vitalityInfo;
    this._curVitalityValue = value;
    this._historyValue = history;
    this._vitalityTaskInfoList = taskInfos;
    this.rawardNum = taskInfos.filter(({ state }) => state === waiting).length;
  }

  SendReqGetVTaskAwardMessage(taskModel: number): void {
    Mgr.msgMgr.Send(new ReqGetVTaskAwardMessage({ taskModel }));
  }
}
