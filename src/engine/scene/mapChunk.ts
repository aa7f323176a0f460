import { LoadMgr, LoadPriority_Common, LoadPriority_OutOfView } from '#engine/loader/loadMgr';
import { Fq } from '#engine/tool/fq';
import { ToolBase } from '#engine/tool/toolBase';
import type { Node } from '#platform/node';
import type { Point } from '#platform/point';
import { Sprite } from '#platform/sprite';
import { SpriteFrame } from '#platform/spriteFrame';
import type { Texture } from '#platform/texture';
import { winSize } from '#platform/winSize';
import { type CellRect, SnakeTras } from './chunkOrder';
import { MapBackdrop } from './mapBackdrop';

/** The key of a chunk is its column times this, plus its row. */
const keysPerColumn = 10000;
/** How often far chunks are removed. */
const sweepIntervalSeconds = 5;
/** A share of the chunk's size. Chunks are loaded when they are this near to the view. */
const loadMarginShare = 0.25;

/** One square of the map's picture. The loader keeps the picture until this, its owner, is disposed. */
class Chunk {
  bDispose = false;
  /** The server has no such picture. */
  isMissing = false;
  private sprite: Sprite | null = null;

  constructor(
    readonly column: number,
    readonly row: number,
  ) {}

  get isLoading(): boolean {
    return !this.sprite && !this.isMissing;
  }

  get url(): string {
    return `${MMapChunk.sImgPath}/jx_${this.column}_${this.row}.jpg`;
  }

  OnChunkLoaded(texture: Texture): void {
    if (MMapChunk.IsInView(this)) this._Show(texture);
    else MMapChunk._chunksToShow.push(() => this._Show(texture));
  }

  private _Show(texture: Texture): void {
    if (this.bDispose) return;
    const { nChunkWidth, nChunkHeight, oShowLayer } = MMapChunk;
    this.sprite = new Sprite(new SpriteFrame(texture));
    this.sprite.setAnchor(0, 1);
    this.sprite.setPosition(this.column * nChunkWidth, -this.row * nChunkHeight);
    oShowLayer.addChild(this.sprite);
  }

  Dispose(): void {
    this.bDispose = true;
    this.sprite?.destroy();
    this.sprite = null;
  }
}

/** The picture of the current map. Only the chunks around the view are loaded, the nearest first. */
export const MMapChunk = {
  /** Nothing is loaded until it is known where the player will stand. */
  bLoadChunkLock: true,
  /** A web client shows a veil and a light as well. */
  isWeb: false,
  nCurMapResId: 0,
  nBgWidth: 0,
  nBgHeight: 0,
  nChunkWidth: 1024,
  nChunkHeight: 1024,
  nMaxWidthNum: 0,
  nMaxHeightNum: 0,
  sImgPath: '',
  oShowLayer: null as unknown as Node,
  oTopLayer: null as unknown as Node,
  oChunkMaps: new Map<number, Chunk>(),
  /**
   * Show the loaded chunks out of view, one a frame: the graphics card gets a picture when it is first drawn, and
   * several at once would stop the game for a moment.
   */
  _chunksToShow: [] as (() => void)[],
  /** The player, or a point that is looked at, in the scene's coordinates. */
  oLookTarget: null as Point | null,
  oThumbnails: null as Texture | null,
  oFootLight: null as Texture | null,
  oBackdrop: new MapBackdrop(),
  /** The chunks around the view when they were last requested. */
  oLastLookSceneRect: { minX: 0, minY: 0, maxX: -1, maxY: -1 } as CellRect,
  nScreenW: 0,
  nScreenH: 0,
  nChunkRemoveTime: 0,
  bDoRemove: false,
  /** The camera's last position on the map. */
  oCameraPos: { x: 0, y: 0 } as Point,

  Init(showLayer: Node, topLayer: Node) {
    MMapChunk.oShowLayer = showLayer;
    MMapChunk.oTopLayer = topLayer;
    return MMapChunk;
  },

  ChangeMap(mapResId: number, width: number, height: number, chunkWidth: number, chunkHeight: number): void {
    MMapChunk.nCurMapResId = mapResId;
    MMapChunk.nBgWidth = width;
    MMapChunk.nBgHeight = height;
    MMapChunk.nChunkWidth = chunkWidth;
    MMapChunk.nChunkHeight = chunkHeight;
    MMapChunk.sImgPath = ToolBase.GetResURL(`map/${mapResId}/chunks`);
    MMapChunk.nMaxWidthNum = MMapChunk.nMaxHeightNum = 0;
    MMapChunk.nScreenW = 0;
    if (!MMapChunk.CheckParam()) {
      Fq.Error('CBigimage init error!!!');
      return;
    }
    MMapChunk.nMaxWidthNum = Math.ceil(width / chunkWidth);
    MMapChunk.nMaxHeightNum = Math.ceil(height / chunkHeight);
    MMapChunk.DrawBackground();
  },

  CheckParam(): boolean {
    const { nBgWidth, nBgHeight, sImgPath, nChunkWidth, nChunkHeight } = MMapChunk;
    Fq.Log(`MapChunk CheckParam:${nBgWidth} ${nBgHeight} ${sImgPath} ${nChunkWidth} ${nChunkHeight}`);
    return nChunkWidth > 0 && nChunkHeight > 0 && nChunkWidth <= nBgWidth && nChunkHeight <= nBgHeight;
  },

  DrawBackground(): void {
    const { oThumbnails, oFootLight, oBackdrop, oShowLayer, oTopLayer, nBgWidth, nBgHeight, isWeb } = MMapChunk;
    if (oThumbnails) oBackdrop.ShowThumbnail(oThumbnails, oShowLayer, nBgWidth, nBgHeight);
    if (isWeb && oThumbnails) oBackdrop.ShowVeil(oThumbnails, oTopLayer, nBgWidth, nBgHeight);
    if (isWeb && oFootLight) oBackdrop.ShowFootLight(oFootLight, oShowLayer);
  },

  Clear(): void {
    for (const chunk of MMapChunk.oChunkMaps.values()) chunk.Dispose();
    MMapChunk.oChunkMaps.clear();
    MMapChunk._chunksToShow = [];
    MMapChunk.oBackdrop.Clear();
    MMapChunk.SetThumbnails(null);
    MMapChunk.SetFootLight(null);
    MMapChunk.nCurMapResId = MMapChunk.nBgWidth = MMapChunk.nBgHeight = 0;
    MMapChunk.nChunkWidth = MMapChunk.nChunkHeight = MMapChunk.nMaxWidthNum = MMapChunk.nMaxHeightNum = 0;
    MMapChunk.bLoadChunkLock = true;
  },

  IsClear: (): boolean => MMapChunk.nCurMapResId === 0,

  SetLookTarget(target: Point | null): void {
    MMapChunk.oLookTarget = target;
  },

  /** Retained until the map is left, since others show it, too. */
  SetThumbnails(texture: Texture | null): void {
    texture?.retain();
    MMapChunk.oThumbnails?.release();
    MMapChunk.oThumbnails = texture;
  },

  SetFootLight(texture: Texture | null): void {
    texture?.retain();
    MMapChunk.oFootLight?.release();
    MMapChunk.oFootLight = texture;
  },

  OnFrame(): void {
    const { oLookTarget: target, nBgWidth, nBgHeight } = MMapChunk;
    if (!target || MMapChunk.bLoadChunkLock || !MMapChunk.nMaxWidthNum) return;
    MMapChunk._chunksToShow.shift()?.();
    const now = ToolBase.GetTimer();
    if (now / 1000 > MMapChunk.nChunkRemoveTime) {
      MMapChunk.bDoRemove = true;
      MMapChunk.nChunkRemoveTime = now / 1000 + sweepIntervalSeconds;
    }
    MMapChunk.oBackdrop.MoveLightTo(target, now);
    // The camera's position. It stops at the map's borders.
    const halfWidth = winSize.width / 2;
    const halfHeight = winSize.height / 2;
    MMapChunk.UpdateChunksMove(
      Math.min(Math.max(target.x, halfWidth), nBgWidth - halfWidth),
      Math.min(Math.max(-target.y, halfHeight), nBgHeight - halfHeight),
    );
  },

  UpdateChunksMove(x: number, y: number): void {
    MMapChunk.oCameraPos = { x, y };
    const { nChunkWidth: width, nChunkHeight: height, oLastLookSceneRect: last } = MMapChunk;
    const loadDistanceX = winSize.width / 2 + width * loadMarginShare;
    const loadDistanceY = winSize.height / 2 + height * loadMarginShare;
    const minX = Math.trunc((x - loadDistanceX) / width);
    const minY = Math.trunc((y - loadDistanceY) / height);
    const maxX = Math.trunc((x + loadDistanceX) / width);
    const maxY = Math.trunc((y + loadDistanceY) / height);
    const isResized = winSize.width !== MMapChunk.nScreenW || winSize.height !== MMapChunk.nScreenH;
    if (!isResized && minX === last.minX && minY === last.minY && maxX === last.maxX && maxY === last.maxY) return;
    MMapChunk.nScreenW = winSize.width;
    MMapChunk.nScreenH = winSize.height;
    MMapChunk.oLastLookSceneRect = { minX, minY, maxX, maxY };
    const column = Math.trunc(x / width);
    const row = Math.trunc(y / height);
    if (MMapChunk.bDoRemove) MMapChunk.RemoveFarChunks(column, row, maxX - minX, maxY - minY + 1);
    SnakeTras(column, row, MMapChunk.oLastLookSceneRect, MMapChunk.LoadOneChunk);
  },

  /** Keeps the chunks next to the view, since the player may turn back. */
  RemoveFarChunks(column: number, row: number, columns: number, rows: number): void {
    MMapChunk.bDoRemove = false;
    for (const [key, chunk] of MMapChunk.oChunkMaps) {
      if (Math.abs(chunk.column - column) <= columns && Math.abs(chunk.row - row) <= rows) continue;
      chunk.Dispose();
      MMapChunk.oChunkMaps.delete(key);
    }
  },

  LoadOneChunk(column: number, row: number): void {
    const { oChunkMaps, nMaxWidthNum, nMaxHeightNum } = MMapChunk;
    const key = column * keysPerColumn + row;
    if (column < 0 || row < 0 || column >= nMaxWidthNum || row >= nMaxHeightNum) return;
    // The server may have got a missing chunk meanwhile.
    if (oChunkMaps.get(key)?.isMissing === false) return;
    const chunk = new Chunk(column, row);
    const priority = MMapChunk.IsInView(chunk) ? LoadPriority_Common : LoadPriority_OutOfView;
    // Before the request, which may call back at once.
    oChunkMaps.set(key, chunk);
    LoadMgr.LoadImage(chunk.url, chunk, priority, {
      complete: chunk.OnChunkLoaded,
      retry: true,
      error() {
        chunk.isMissing = true;
      },
    });
  },

  IsInView({ column, row }: Chunk): boolean {
    const { oCameraPos, nChunkWidth, nChunkHeight } = MMapChunk;
    return (
      Math.abs((column + 0.5) * nChunkWidth - oCameraPos.x) < (winSize.width + nChunkWidth) / 2 &&
      Math.abs((row + 0.5) * nChunkHeight - oCameraPos.y) < (winSize.height + nChunkHeight) / 2
    );
  },

  _LoadingInView: (): Chunk[] =>
    [...MMapChunk.oChunkMaps.values()].filter((chunk) => chunk.isLoading && MMapChunk.IsInView(chunk)),

  /** Loads the chunks first that have come into the view since they were requested: the window may have grown. */
  LoadView(): void {
    for (const { url } of MMapChunk._LoadingInView()) LoadMgr.LoadIntoView(url);
  },

  /** Whether all chunks in the view have loaded. */
  IsViewLoaded: (): boolean =>
    (MMapChunk.oChunkMaps.size > 0 || !MMapChunk.nMaxWidthNum) && !MMapChunk._LoadingInView().length,
};
