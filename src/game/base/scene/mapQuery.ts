import { MMapGrid } from '#engine/scene/mapGrid';
import type { Cell } from '#engine/scene/pathFinder';
import { ZoneOf } from '#game/data/mapKinds';
import { Mgr } from '#game/main/mgr';
import { Draw } from '#platform/draw';
import type { Point } from '#platform/point';
import { GetTranferListByMapId, SearchRoad } from './mapRoad';

/** Bits that a cell can have besides its type. */
export const EnumExtraGridType = {
  GRID_PLAYER_BLOCK: 0x1,
  GRID_MONSTER_BLOCK: 0x2,
  GRID_NO_PKVALUE: 0x4,
  GRID_NO_DEADDROP_BODY: 0x8,
  GRID_NO_DEADDROP_BAG: 0x10,
  GRID_NO_USE_REMEMBER: 0x20,
  GRID_NO_USE_GROUNDMAGIC: 0x40,
  GRID_NO_USE_MIAOYIN: 0x80,
  GRID_NO_REVIVE: 0x100,
  GRID_NO_RIDING: 0x200,
  GRID_NO_AUTOFIGHT: 0x400,
  GRID_CITYAREA: 0x800,
  GRID_MINE: 0x1000,
  GRID_SHOW_TRANS: 0x2000,
  GRID_QUESTIONA: 0x4000,
  GRID_QUESTIONB: 0x8000,
  GRID_MONSTERCITY: 0x10000,
  GRID_CITYEXP5: 0x80000,
  GRID_CITYEXP10: 0x100000,
  GRID_CITYEXP15: 0x200000,
} as const;

const cellSize = 50;
const freeCellColor = 0x00ff00;
const blockedCellColor = 0xff0000;
const cellOpacity = 80;

/** Answers questions about the current map. Cells count from its upper left corner. */
export const MapQuery = {
  bShowGridState: false,

  IsGridCanMove: (x: number, y: number): boolean => MMapGrid.GridIsWork(x, y),
  IsInWater: (x: number, y: number): boolean => MMapGrid.GridIsWater(x, y),
  IsInWaterless: (x: number, y: number): boolean => MMapGrid.GridIsWaterless(x, y),
  IsGridSafe: (x: number, y: number): boolean => Mgr.sceneMap.bMapSelf || MMapGrid.GridIsSafeable(x, y),
  IsGridCover: (x: number, y: number): boolean => MMapGrid.GridIsCov(x, y),
  GetExtraGridType: (x: number, y: number): number => MMapGrid.GetExtraType(x, y),
  IsGridNotAddPkValueArea: (x: number, y: number): boolean =>
    (MMapGrid.GetExtraType(x, y) & EnumExtraGridType.GRID_NO_PKVALUE) !== 0,
  GetGridWidth: (): number => MMapGrid.GetGridWidth(),
  GetGridHeight: (): number => MMapGrid.GetGridHeight(),
  IsSameConnectType: (a: Point, b: Point): boolean => MMapGrid.IsSameConnectType(a, b),

  /** All cells of a path, from the first on. Null if the target isn't allowed, empty if it can't be reached. */
  FindPath: (begin: Point, end: Point, avoided?: readonly Point[]): Cell[] | null =>
    MMapGrid.FindPaths(begin, end, avoided),
  /** The straight line, up to `distance` cells long. */
  FindFlyPath: (begin: Point, end: Point, distance?: number): Cell[] => MMapGrid.FindFlyPath(begin, end, distance),

  GetTranferListByMapId,
  SearchRoad,

  /** Returns the dungeon's type, a value of `EnumZoneType`; 0 if the map belongs to no dungeon. */
  GetZoneTypeByMapId: (mapId: number): number => ZoneOf(mapId)?.q_zone_type ?? 0,
  GetZoneModelIdByMapId: (mapId: number): number => ZoneOf(mapId)?.q_id ?? 0,

  CalcDistanceByPoint: (a: Point, b: Point): number => Math.hypot(a.x - b.x, a.y - b.y),

  /** The point of the line that is `des` before its end. */
  CalcPointByDes(start: Point, end: Point, des: number): Point {
    const length = Math.hypot(end.x - start.x, end.y - start.y);
    if (!length) return { x: end.x, y: end.y };
    const CoordinateBeforeEnd = (from: number, to: number) => {
      const part = (Math.trunc(Math.abs(to - from)) / length) * des;
      return to > from ? to - part : to + part;
    };
    return { x: CoordinateBeforeEnd(start.x, end.x), y: CoordinateBeforeEnd(start.y, end.y) };
  },

  /** For developers: colours free and blocked cells, or removes the colours. */
  DebugShowGrid(): void {
    const map = Mgr.sceneMap;
    const { oDebugLayer } = Mgr.sceneLayer;
    map.bShowGridState = !map.bShowGridState;
    if (!map.bShowGridState) {
      for (const drawnCells of [...oDebugLayer.children]) drawnCells.destroy();
      return;
    }
    const cells = new Draw();
    for (let x = 0; x < map.GetGridWidth(); x++)
      for (let y = 0; y < map.GetGridHeight(); y++) {
        const fill = map.IsGridCanMove(x, y) ? freeCellColor : blockedCellColor;
        cells.rect(x * cellSize, -(y + 1) * cellSize, cellSize, cellSize, { fill, opacity: cellOpacity });
      }
    oDebugLayer.addChild(cells);
  },
};
