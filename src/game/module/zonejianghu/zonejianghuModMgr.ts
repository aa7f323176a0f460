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
const none = -1;
/** So many floors lie in one hall; its stairs are in this cell, and one is there after so many milliseconds. */
const [floorsOfHall, stairs, climb] = [4, { x: 54, y: 41 }, 3000];
/** The story goes up to the fourth floor, and on from there. */
const [storyTask, storyFloor] = [10_089, 4];

/** The tower, floor by floor. */
export class ZonejianghuModMgr {
  /** The highest floor ever cleared. */
  jianghuMaxWave = 0;
  /** Floors cleared today. */
  nowWave = 0;
  /** Once a day, what has been climbed before. */
  canSweep = false;
  /** On the way to the next guard. */
  private _zoneTimerNum = none;

  RecvResJianghuInfoToClientMessage(message: ResJianghuInfoToClientMessage): void {
    const { sweepNums, historyMaxStep, nowFinishStep } = message;
    this.jianghuMaxWave = historyMaxStep;
    this.nowWave = nowFinishStep;
    this.canSweep = !sweepNums && nowFinishStep < historyMaxStep;
    Mgr.zone.towerMark.Changed();
    const { battleZoneBackGroundPanel: hall } = Mgr.zone;
    if (hall && Mgr.uiMgr.IsPanelShow(hall)) hall.wendingPanel?.UpdateData(sweepNums, historyMaxStep, nowFinishStep);
  }

  RecvResJianghuResultToClientMessage({ stepId, result }: ResJianghuResultToClientMessage): void {
    if (stepId === storyFloor && Mgr.task.aCurTaskId === storyTask) this._Leave();
    else if (result === won) Mgr.zone.TellVictory(() => this._ShowVictory(stepId));
    else Mgr.uiMgr.ShowPanelByType('FubenDefeatedExt');
  }

  /** Who has lost his line meanwhile stands outside. */
  private _ShowVictory(floor: number): void {
    if (Mgr.zone.IsInZoneMap()) Mgr.uiMgr.ShowPanelByType('FubenWinExt').SetInfo(floor);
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
    if (this.nowWave % floorsOfHall === 0) {
      this.SendReqEnterJianghuNextToGameMessage();
      return;
    }
    Mgr.mainPlayer?.oCtrlAutoPath?.RunToPt(stairs);
    this._zoneTimerNum = TimerUtil.SetTimeout(this, this.SendReqEnterJianghuNextToGameMessage, climb);
  }

  Reset(): void {
    TimerUtil.ClearTimeout(this._zoneTimerNum);
  }

  /** Who has left the tower doesn't climb on. */
  OnMapChanged(): void {
    TimerUtil.ClearTimeout(this._zoneTimerNum);
    this._zoneTimerNum = none;
  }

  SendReqEnterJianghuNextToGameMessage(): void {
    Mgr.msgMgr.Send(new ReqEnterJianghuNextToGameMessage());
  }
}
