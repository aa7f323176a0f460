import { ToolMap } from '#engine/common/toolMap';
import { MMapGrid } from '#engine/scene/mapGrid';
import { ToolBase } from '#engine/tool/toolBase';
import { SceneObjectInfoType } from '#game/data/sceneObjectType';
import { Mgr } from '#game/main/mgr';
import { assign } from '#platform/assign';
import type { Point } from '#platform/point';
import type { SceneRecord } from './obj/sceneBaseObject';
import type { SceneFightObject } from './obj/sceneFightObject';
import { SceneObjUtil } from './sceneObjUtil';

/** Robots that don't move wait for so many seconds. */
const noMoveSeconds = 999_999;
const maxStepCells = 5;

/** Moves one object at random, as a player might. */
export class RobotControl {
  /** The second after which it may act again. */
  nWait = 0;
  /** Tells if the object from the pool has become another figure since. */
  readonly nGid: number;

  constructor(
    readonly oAo: SceneFightObject,
    readonly bStupid: boolean,
  ) {
    this.nGid = oAo.nGid;
    this._StartWait(ToolBase.GetTimerS());
  }

  private _StartWait(now: number): void {
    this.nWait = now + (this.bStupid ? noMoveSeconds : ToolBase.RamdonRangeInt(2, 5));
  }

  UpdateAI(): void {
    const now = ToolBase.GetTimerS();
    if (now <= this.nWait) return;
    this._StartWait(now);
    const { oAo } = this;
    if (oAo.nGid !== this.nGid || oAo.IsMoving() || oAo.IsDeadState()) return;
    const direction = ToolBase.RamdonRangeInt(1, 99_999) % 8;
    const steps = (ToolBase.RamdonRangeInt(1, 100) % maxStepCells) + 1;
    const cell = ToolMap.CalcEndPtByDir(oAo.GetGridPt(), direction, steps);
    if (cell.x > 0 && cell.y > 0 && cell.x < MMapGrid.GetGridWidth() && cell.y < MMapGrid.GetGridHeight())
      oAo.oCtrlAutoPath?.RunToPt(cell);
  }
}

/** For developers: fills the map with figures that only this client knows. */
export const RobotMgr = {
  bAi: true,
  aList: [] as RobotControl[],

  Init() {
    return RobotMgr;
  },

  OnFrame(): void {
    if (RobotMgr.bAi) RobotMgr.UpdateAI();
  },

  UpdateAI(): void {
    for (const robot of RobotMgr.aList) robot.UpdateAI();
  },

  /** Creates one, whatever the argument. */
  CreateRobotPlayer(_num = 1): void {
    const record = SceneObjUtil.SimCreateSceneObjInfo(SceneObjectInfoType.PLAYER);
    RobotMgr._Create(assign(record, { name: `机器人${record.sid}` }), false);
  },

  /** Creates one, whatever the argument. */
  CreateRobotMonster(_num = 1): void {
    const record = SceneObjUtil.SimCreateSceneObjInfo(SceneObjectInfoType.MONSTER);
    const monster = {
      monsterName: `机器怪:${record.sid}`,
      monsterModelId: 2016,
      level: 5,
      maxHp: 100,
      maxMp: 100,
      hp: ToolBase.RamdonRangeInt(0, 100),
      mp: ToolBase.RamdonRangeInt(0, 100),
    };
    RobotMgr._Create(Object.assign(record, monster), true);
  },

  /** Creates it on the local player's spot. */
  _Create(record: SceneRecord, isStupid: boolean): void {
    if (!Mgr.mainPlayer) return;
    record.x = Mgr.mainPlayer.x;
    record.y = -Mgr.mainPlayer.y;
    Mgr.sceneObj.CreateObject(record);
    const object = Mgr.sceneObj.FindObject<SceneFightObject>(record.sceneobjgid!);
    if (object) RobotMgr.Add(object, isStupid);
  },

  Add(o: SceneFightObject, stupid = false): void {
    RobotMgr.aList.push(new RobotControl(o, stupid));
  },

  /** All robots slide to a point of the map, in its pixels. */
  DownHillMonster({ x, y }: Point): void {
    // The move rule keeps the points and changes them, so each robot needs its own.
    for (const { oAo } of RobotMgr.aList)
      oAo.SetDownHillWay([
        { x: oAo.x, y: -oAo.y },
        { x, y },
      ]);
  },

  ClearAll(): void {
    const robots = RobotMgr.aList;
    RobotMgr.aList = [];
    for (const { nGid } of robots) Mgr.sceneObj.DeleteObject(nGid);
  },
};
