import { MGameDefine } from '#engine/common/mGameDefine';
import { ToolMap } from '#engine/common/toolMap';
import { Fq } from '#engine/tool/fq';
import { TimerUtil } from '#engine/utils/timerUtil';
import { log } from '#platform/log';
import type { Point } from '#platform/point';
import { VisitLineCells } from './cellLine';
import { type GridMark, GridMarks } from './gridMarks';
import { EnumSceneGridType } from './gridType';
import { ReadMapFile } from './mapFile';
import { type Cell, PathFinder } from './pathFinder';
import { NumberRegions } from './regions';
import { IsBoxedIn, NearestFree, NearestReachable } from './targets';

const { BARRIER, WORK, FLY, COV, SAFE, USTOP, WATER, WATERLESS } = EnumSceneGridType;
const maxFlyCells = 8;
/** A path avoids exits that are farther than this from its goal. */
const maxExitToGoalCells = 4;
const emptyBytes = new Uint8Array(0);

const BitOf = (plane: Uint8Array, cell: number) => ((plane[cell >> 3] ?? 0) >> (7 - (cell & 7))) & 1;

/** The cells of the current map: their types, connected areas and paths. */
export const MMapGrid = {
  /** Makes everything walkable from the next map on, for development. */
  NO_BLOCK: false,
  nWidth: 0,
  nHeight: 0,
  nCurMapResId: 0,
  nGridWMax: 0,
  nGridHMax: 0,
  /** Types of the cells, row by row from the top, as in the other arrays. */
  aGrids: emptyBytes,
  /** Cells that the game blocks (`WORK`) or covers (`COV`) for a while. */
  aGridsDynamic: emptyBytes,
  aConnectType: new Int32Array(0) as Int32Array,
  aObjListGrids: new GridMarks(),
  oAstarGrid: new PathFinder(0, 0, emptyBytes),

  Init() {
    return MMapGrid;
  },

  LoadMap(id: number, w: number, h: number, bdata: Uint8Array): boolean {
    const file = ReadMapFile(bdata);
    for (let i = 0; i < file.soundAreaCount; i++) Fq.Log(`此地图有音效：${file.id}`);
    const begin = TimerUtil.GetTimer();
    const columns = Math.ceil(w / MGameDefine.GRID_WIDTH);
    const rows = Math.ceil(h / MGameDefine.GRID_HEIGHT);
    const cells = columns * rows;
    const types = new Uint8Array(cells);
    const walkable = new Uint8Array(cells);
    for (let i = 0; i < cells; i++) {
      walkable[i] = MMapGrid.NO_BLOCK ? 1 : BitOf(file.walkableBits, i);
      const effect = file.effectBytes[i] ?? 0;
      types[i] =
        (walkable[i] && WORK) |
        FLY |
        (BitOf(file.coverBits, i) && COV) |
        (BitOf(file.safeBits, i) && SAFE) |
        (effect & 1 && WATER) |
        (effect & 2 && WATERLESS);
    }
    MMapGrid.nCurMapResId = id;
    MMapGrid.nWidth = w;
    MMapGrid.nHeight = h;
    MMapGrid.nGridWMax = columns;
    MMapGrid.nGridHMax = rows;
    MMapGrid.aGrids = types;
    MMapGrid.aGridsDynamic = new Uint8Array(cells);
    MMapGrid.aObjListGrids.Clear();
    MMapGrid.aConnectType = NumberRegions(walkable, columns);
    MMapGrid.oAstarGrid = new PathFinder(columns, rows, walkable);
    log(`decode map data cost:${TimerUtil.GetTimer() - begin}`);
    return true;
  },

  Clear(): void {
    MMapGrid.nCurMapResId = MMapGrid.nWidth = MMapGrid.nHeight = MMapGrid.nGridWMax = MMapGrid.nGridHMax = 0;
    MMapGrid.aGrids = MMapGrid.aGridsDynamic = emptyBytes;
    MMapGrid.aObjListGrids.Clear();
    MMapGrid.aConnectType = new Int32Array(0);
    MMapGrid.oAstarGrid = new PathFinder(0, 0, emptyBytes);
  },

  IsClear: (): boolean => MMapGrid.nCurMapResId === 0,
  GetGridWidth: (): number => MMapGrid.nGridWMax,
  GetGridHeight: (): number => MMapGrid.nGridHMax,
  GetGridData: (): Uint8Array => MMapGrid.aGrids,

  /** Index of a cell in the arrays; -1 outside the grid. */
  IndexOf(x: number, y: number): number {
    const { nGridWMax, nGridHMax } = MMapGrid;
    return x >= 0 && y >= 0 && x < nGridWMax && y < nGridHMax ? y * nGridWMax + x : -1;
  },

  Type: (x: number, y: number): number => MMapGrid.aGrids[MMapGrid.IndexOf(x, y)] ?? BARRIER,
  TypeDy: (x: number, y: number): number => MMapGrid.aGridsDynamic[MMapGrid.IndexOf(x, y)] ?? BARRIER,
  /** Always 0: no map has extra types. */
  TypeEx: (_x: number, _y: number): number => 0,
  GetExtraType: (_x: number, _y: number): number => 0,

  GridTypeIsWork: (t: number): boolean => (t & WORK) !== 0,
  GridTypeIsFly: (t: number): boolean => (t & FLY) !== 0,
  GridTypeIsCov: (t: number): boolean => (t & COV) !== 0,
  GridTypeIsWorkDy: (t: number): boolean => (t & WORK) === 0,
  GridTypeIsStop: (t: number): boolean => (t & USTOP) === 0,

  GridIsWork(x: number, y: number, isCheckObj = true): boolean {
    const cell = MMapGrid.IndexOf(x, y);
    if (cell < 0 || !(MMapGrid.aGrids[cell] & WORK) || MMapGrid.aGridsDynamic[cell] & WORK) return false;
    return !isCheckObj || MMapGrid.aObjListGrids.IsFree(cell);
  },

  IsGridCanMove: (x: number, y: number): boolean => MMapGrid.GridIsWork(x, y),
  GetG: (x: number, y: number): number => (MMapGrid.GridIsWork(x, y) ? 1 : 0),
  GridIsFly: (x: number, y: number): boolean => (MMapGrid.Type(x, y) & FLY) !== 0,
  GridIsCov: (x: number, y: number): boolean => ((MMapGrid.Type(x, y) | MMapGrid.TypeDy(x, y)) & COV) !== 0,
  GridIsWater: (x: number, y: number): boolean => (MMapGrid.Type(x, y) & WATER) !== 0,
  GridIsWaterless: (x: number, y: number): boolean => (MMapGrid.Type(x, y) & WATERLESS) !== 0,
  GridIsSafeable: (x: number, y: number): boolean => (MMapGrid.Type(x, y) & SAFE) !== 0,
  GridIsStop: (x: number, y: number): boolean => (MMapGrid.Type(x, y) & USTOP) === 0,
  /** Whether the map or an object blocks the cell. Ignores what the game blocks for a while. */
  GridIsBAR: (x: number, y: number, isCheckObj = true): boolean =>
    (MMapGrid.Type(x, y) & WORK) === 0 || (isCheckObj && !MMapGrid.CanMarkIsWalk(x, y)),

  // Cells that the game blocks or covers for a while, and objects on cells. Areas and paths ignore both.

  _SetDynamic(x: number, y: number, bit: number, isOn: boolean): void {
    const cell = MMapGrid.IndexOf(x, y);
    if (cell < 0) return;
    if (isOn) MMapGrid.aGridsDynamic[cell] |= bit;
    else MMapGrid.aGridsDynamic[cell] &= ~bit;
  },

  SetDyBlock: (x: number, y: number, b: boolean): void => MMapGrid._SetDynamic(x, y, WORK, b),
  SetDyCoving: (x: number, y: number, b: boolean): void => MMapGrid._SetDynamic(x, y, COV, b),
  ClearDyAllMark: (): void => void MMapGrid.aGridsDynamic.fill(0),

  GetMark: (x: number, y: number): readonly GridMark[] | null => MMapGrid.aObjListGrids.Get(MMapGrid.IndexOf(x, y)),
  CanMarkIsWalk: (x: number, y: number): boolean => MMapGrid.aObjListGrids.IsFree(MMapGrid.IndexOf(x, y)),

  AddMark(x: number, y: number, check: GridMark): void {
    const cell = MMapGrid.IndexOf(x, y);
    if (cell >= 0) MMapGrid.aObjListGrids.Add(cell, check);
  },

  RemoveMark: (x: number, y: number, check: GridMark): void =>
    MMapGrid.aObjListGrids.Remove(MMapGrid.IndexOf(x, y), check),

  SetMark(oldx: number, oldy: number, newx: number, newy: number, check: GridMark): void {
    MMapGrid.RemoveMark(oldx, oldy, check);
    MMapGrid.AddMark(newx, newy, check);
  },

  /** `type` has bits: 1 players, 2 monsters, 4 NPCs, 8 pets. */
  CheckMarkHaveObjcet: (x: number, y: number, exceptDead = true, type = 0): boolean =>
    MMapGrid.aObjListGrids.HasObject(MMapGrid.IndexOf(x, y), exceptDead, type),

  GridIsTrans: (x: number, y: number): boolean => MMapGrid.aObjListGrids.HasExit(MMapGrid.IndexOf(x, y)),

  GridIsWorkWithTrans(x: number, y: number, goalX: number, goalY: number, isCheckObj = true): boolean {
    const isFar = Math.abs(x - goalX) > maxExitToGoalCells || Math.abs(y - goalY) > maxExitToGoalCells;
    return !(isFar && MMapGrid.GridIsTrans(x, y)) && MMapGrid.GridIsWork(x, y, isCheckObj);
  },

  /** The number of the connected area around the cell: 0 for a blocked cell, -1 outside the grid. */
  RegionOf: (x: number, y: number): number => MMapGrid.aConnectType[MMapGrid.IndexOf(x, y)] ?? -1,

  IsSameConnectType(start: Point, end: Point): boolean {
    const region = MMapGrid.RegionOf(start.x, start.y);
    return region >= 0 && region === MMapGrid.RegionOf(end.x, end.y);
  },

  FixBlockPoint: (start: Point, end: Point): Point => NearestReachable(MMapGrid, start, end),
  FixBlockPoint2: (end: Point): Point => NearestFree(MMapGrid, end),
  TestTargetBound: (pt: Point, expt: Point): boolean => IsBoxedIn(MMapGrid, pt, expt),

  /**
   * A path to the end, or to a cell near it that can be reached. Null for invalid cells, empty if there is no path. It
   * crosses `avoided` cells only if there is no other.
   */
  FindPaths(start: Point, end: Point, avoided: readonly Point[] = []): Cell[] | null {
    if (MMapGrid.IndexOf(start.x, start.y) < 0 || MMapGrid.IndexOf(end.x, end.y) < 0) return null;
    const target = MMapGrid.FixBlockPoint(start, end);
    if (MMapGrid.TestTargetBound(target, start)) return null;
    const path = MMapGrid.AstarFindPath(start.x, start.y, target.x, target.y, avoided);
    return path.length ? path : MMapGrid.AstarFindPath(start.x, start.y, target.x, target.y);
  },

  AstarFindPath(sx: number, sy: number, ex: number, ey: number, avoided?: readonly Point[]): Cell[] {
    const startRegion = MMapGrid.RegionOf(sx, sy);
    // From a blocked cell, every area can be reached; from all others, only their own.
    if (startRegion < 0 || (startRegion > 0 && startRegion !== MMapGrid.RegionOf(ex, ey))) return [];
    return MMapGrid.oAstarGrid.FindPath(sx, sy, ex, ey, avoided);
  },

  /** The cells of the straight line, up to the given distance and the edge of the map. */
  FindFlyPath(start: Point, end: Point, distance = 0): Cell[] {
    const line: Cell[] = [];
    const farthest = distance || maxFlyCells;
    VisitLineCells(start, end, (x, y) => {
      const isOpen = ToolMap.CalcDistance(start, { x, y }) <= farthest && MMapGrid.GridIsFly(x, y);
      if (isOpen) line.push([x, y]);
      return isOpen;
    });
    return line;
  },
};
