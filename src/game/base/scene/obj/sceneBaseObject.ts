import { DisplayNode } from '#engine/common/displayNode';
import { ToolMap } from '#engine/common/toolMap';
import type { Long } from '#engine/net/long';
import { ToolBase } from '#engine/tool/toolBase';
import { TimerUtil } from '#engine/utils/timerUtil';
import { Mgr } from '#game/main/mgr';
import type { BuffInfo } from '#game/module/buff/buffMessages';
import type { Point, Rect } from '#platform/point';
import { OrderAt } from '../mapOrder';

/** Fields that records of all kinds can have. The object manager writes `objinfotype` and `sceneobjgid`. */
export interface SceneRecord {
  objinfotype?: number;
  sceneobjgid?: number;
  x?: number;
  y?: number;
  speed?: number;
  buffs?: BuffInfo[] | null;
}

/** Base class of all objects on a map. The node's y is the map's y, negated. */
export class SceneBaseObject extends DisplayNode {
  /** `oSid` as a number, by which the scene finds the object; 0 while it has none. */
  nGid!: number;
  oSid!: Long | null;
  sBaseName!: string;
  /** Where it can be touched, around its foot point, y downward. */
  oBoundingBox!: Rect;
  /** The cell that the server last named. */
  oServPt!: Point;
  bNonMouseHit!: boolean;
  bMouseIn!: boolean;
  /** When it removes itself; 0 for never. */
  nDelayDelTime!: number;
  bCahce!: boolean;

  override Init(): void {
    super.Init();
    this.name = 'SceneBaseObject';
    this.nGid = 0;
    this.oSid = null;
    this.sBaseName = '';
    this.oBoundingBox = { x: -30, y: -100, width: 60, height: 100 };
    this.oServPt = { x: 0, y: 0 };
    this.bNonMouseHit = false;
    this.bMouseIn = false;
    this.nDelayDelTime = 0;
    this.bCahce = false;
  }

  override Dispose(): void {
    this.oSid = null;
    super.Dispose();
  }

  override OnRecycle(): void {
    this.bCahce = true;
    this.nGid = 0;
    this.nDelayDelTime = 0;
    this.removeFromParent();
  }

  override OnRevert(): void {
    this.bCahce = false;
  }

  OnFrame(curTime: number): void {
    if (this.nDelayDelTime && curTime > this.nDelayDelTime) Mgr.sceneObj.DeleteObject(this.nGid);
  }

  /** A subclass takes what it needs of the record first, and calls this last. */
  SetDataWithBean(_record: SceneRecord): void {
    this.CalcZOrder();
  }

  /** `worldPt` in map pixels. */
  CheckLocalBounding(worldPt: Point): boolean {
    return ToolBase.IsContainsPoint(this.oBoundingBox, this._ToLocal(worldPt));
  }

  /** From the foot point, y downward. */
  protected _ToLocal({ x, y }: Point): Point {
    return { x: x - this.x, y: y + this.y };
  }

  GetServPt(): Point {
    return { x: this.oServPt.x, y: this.oServPt.y };
  }

  SetServPt({ x, y }: Point): void {
    this.oServPt.x = x;
    this.oServPt.y = y;
  }

  GetGridPt(): Point {
    return ToolMap.PixPt2GridPt(this.x, -this.y);
  }

  SetGridPt({ x, y }: Point): void {
    const centre = ToolMap.GridPt2PixPt(x, y, true);
    this.setPosition(centre.x, -centre.y);
  }

  OnMouseIn(): void {
    this.bMouseIn = true;
  }

  OnMouseOut(): void {
    this.bMouseIn = false;
  }

  SetDelayDel(ms: number): void {
    this.nDelayDelTime = ms > 0 ? TimerUtil.GetTimer() + ms : 0;
  }

  /** Objects lower on the map are drawn over those above them. */
  CalcZOrder(): void {
    const order = OrderAt(this.GetGridPt());
    if (order !== this.z) this.z = order;
  }
}
