import { TimerUtil } from '#engine/utils/timerUtil';
import { Q_temple } from '#game/data/bean/zones';
import { Mgr } from '#game/main/mgr';
import { EnumZoneType } from '#game/module/zone/enumZoneType';
import {
  ReqEnterJianghuNextToGameMessage,
  type ResJianghuInfoToClientMessage,
  type ResJianghuResultToClientMessage,
} from './zonejianghuMessages';

const victoryResult = 1;
const leaveDelayMs = 500;
const noTimer = -1;
/**
 * Each map of the tower has four floors. Between them the player runs to the stairs, and enters the next floor after
 * this time.
 */
const floorsPerMap = 4;
const stairsCell = { x: 54, y: 41 };
const climbDelayMs = 3000;
/** After this floor the player leaves the tower, so that this step of the main quest goes on. */
const towerQuestId = 10_089;
const towerQuestFloor = 4;

/** The tower (问鼎江湖): the floors that the player has cleared, and the way from one floor to the next. */
export class ZonejianghuModMgr {
  /** The highest floor ever cleared. */
  jianghuMaxWave = 0;
  /** Floors cleared today. */
  nowWave = 0;
  /** True if the player can still sweep today: this clears again the floors that were cleared before. */
  canSweep = false;
  /** Timer that enters the next floor. */
  private _zoneTimerNum = noTimer;

  RecvResJianghuInfoToClientMessage(message: ResJianghuInfoToClientMessage): void {
    const { sweepNums, historyMaxStep, nowFinishStep } = message;
    this.jianghuMaxWave = historyMaxStep;
    this.nowWave = nowFinishStep;
    this.canSweep = !sweepNums && nowFinishStep < historyMaxStep;
    Mgr.zone.towerMark.Changed();
    const { battleZoneBackGroundPanel: dungeonWindow } = Mgr.zone;
    if (dungeonWindow && Mgr.uiMgr.IsPanelShow(dungeonWindow))
      dungeonWindow.wendingPanel?.UpdateData(sweepNums, historyMaxStep, nowFinishStep);
  }

  RecvResJianghuResultToClientMessage({ stepId, result }: ResJianghuResultToClientMessage): void {
    if (stepId === towerQuestFloor && Mgr.task.aCurTaskId === towerQuestId) this._LeaveAfterDelay();
    else if (result === victoryResult) Mgr.zone.OnVictory(stepId, stepId > this.jianghuMaxWave);
    else Mgr.zone.ShowDefeat();
  }

  private _LeaveAfterDelay(): void {
    TimerUtil.SetTimeout(Mgr.zone, Mgr.zone.SendReqZoneOutToGameMessage, leaveDelayMs);
  }

  /** Enters the next floor, or leaves the tower after the last one. */
  NextWending(floor: number): void {
    if (floor >= Q_temple.GetList().length) {
      this._LeaveAfterDelay();
      return;
    }
    this.nowWave = floor;
    if (floor % floorsPerMap === 0) {
      this.SendReqEnterJianghuNextToGameMessage();
      return;
    }
    Mgr.mainPlayer?.oCtrlAutoPath?.RunToPt(stairsCell);
    this._zoneTimerNum = TimerUtil.SetTimeout(this, this.SendReqEnterJianghuNextToGameMessage, climbDelayMs);
  }

  Reset(): void {
    TimerUtil.ClearTimeout(this._zoneTimerNum);
  }

  /** Outside the tower no next floor is entered. After a reconnection there the player climbs on. */
  OnMapChanged(): void {
    if (Mgr.sceneMap.ZoneType === EnumZoneType.TYPE_WD) return;
    TimerUtil.ClearTimeout(this._zoneTimerNum);
    this._zoneTimerNum = noTimer;
  }

  SendReqEnterJianghuNextToGameMessage(): void {
    Mgr.msgMgr.Send(new ReqEnterJianghuNextToGameMessage());
  }
}
