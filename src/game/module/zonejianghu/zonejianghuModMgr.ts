import { TimerUtil } from '#engine/utils/timerUtil';
import { Q_temple } from '#game/data/bean/zones';
import { Mgr } from '#game/main/mgr';
import {
  ReqEnterJianghuNextToGameMessage,
  type ResJianghuInfoToClientMessage,
  type ResJianghuResultToClientMessage,
} from './zonejianghuMessages';

const won = 1;
const breath = 500;
/** The story goes up to the fourth floor, and on from there. */
const [storyTask, storyFloor] = [10_089, 4];

/** The tower, floor by floor. */
export class ZonejianghuModMgr {
  /** The highest floor ever cleared. */
  jianghuMaxWave = 0;
  /** Floors cleared today. */
  nowWave = 0;

  RecvResJianghuInfoToClientMessage({ historyMaxStep, nowFinishStep }: ResJianghuInfoToClientMessage): void {
    this.jianghuMaxWave = historyMaxStep;
    this.nowWave = nowFinishStep;
  }

  RecvResJianghuResultToClientMessage({ stepId, result }: ResJianghuResultToClientMessage): void {
    if (stepId === storyFloor && Mgr.task.aCurTaskId === storyTask) this._Leave();
    else if (result === won) Mgr.uiMgr.ShowPanelByType('FubenWinExt').SetInfo(stepId);
    else Mgr.uiMgr.ShowPanelByType('FubenDefeatedExt');
  }

  private _Leave(): void {
    TimerUtil.SetTimeout(Mgr.zone, Mgr.zone.SendReqZoneOutToGameMessage, breath);
  }

  /** On to the next floor, or out after the last. */
  NextWending(floor: number): void {
    if (floor >= Q_temple.GetList().length) {
      this._Leave();
      return;
    }
    this.nowWave++;
    this.SendReqEnterJianghuNextToGameMessage();
  }

  SendReqEnterJianghuNextToGameMessage(): void {
    Mgr.msgMgr.Send(new ReqEnterJianghuNextToGameMessage());
  }
}
