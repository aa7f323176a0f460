import { DelArrayElement } from '#engine/common/arrayUtil';
import { JxObjectPool } from '#engine/common/jxObjectPool';
import { Fq } from '#engine/tool/fq';
import { TimerUtil } from '#engine/utils/timerUtil';
import { logError } from '#platform/log';
import { type BulkItem, kinds, LoadResIterator, PathOf } from './kinds';
import { IsDisposed, type LoadArgs, LoadCell, type LoadOwner } from './loadCell';
import { LoadType, ResCache } from './resCache';
import { WebFiles } from './webFiles';

export const LoadPriority_Prior = 1;
export const LoadPriority_Common = 2;
export const LoadPriority_Preload = 3;

const failuresAllowed = 3;
const sweepInterval = 5;
/** Milliseconds until what had no answer is asked for again. */
const latePause = 2000;

/** A clip that is playing for one owner cannot serve another. */
interface Clip {
  IsPlaying(): number;
  CloneNode(): Clip;
}

type Request<Url> = (url: Url, target?: LoadOwner, priority?: number, args?: LoadArgs) => LoadCell;

const RequestOf =
  (type: number): Request<string> =>
  (url, target, priority, args) =>
    LoadMgr._Request(type, url, target, priority, args);

/** The one way to every picture, file, animation, atlas and sound: by priority, each url fetched once, kept by owners. */
export const LoadMgr = {
  _oCachePool: new JxObjectPool(30, LoadCell),
  _priorList: [] as LoadCell[],
  _commonList: [] as LoadCell[],
  _preList: [] as LoadCell[],
  _loadingList: [] as LoadCell[],
  /** The urls of the list before. */
  _loadingUrls: new Set<LoadCell['sUrl']>(),
  _loadErrLimit: new Map<string, number>(),
  _iCurLoadCount: 0,
  isHurried: false,
  /** Fetches that have come to nothing. */
  failures: 0,
  _resCache: new ResCache(),
  OpenAuto: false as number | false,

  Init() {
    LoadMgr.StartAutoRelease();
    Fq.Log('LoadMgr Init');
    return LoadMgr;
  },

  InitVersion: WebFiles.InitVersion,
  LoadCdnFile: WebFiles.LoadCdnFile,
  Foresee: WebFiles.Foresee,
  IsUnmade: WebFiles.IsUnmade,

  /**
   * All requests call back on their owner: at once, inside the request, when the cache has it, else when it has come. One
   * whose owner is disposed while it waits is dropped without a word; once it is being fetched, it calls back all the same.
   * The cell that they return is the request's only as long as that waits.
   */
  LoadImage: RequestOf(LoadType.Image),
  LoadBinary: RequestOf(LoadType.Binary),
  /** By the path without extension, like an atlas. */
  LoadAnimation: RequestOf(LoadType.Animation),
  LoadTexture: RequestOf(LoadType.Texture),
  LoadSound: RequestOf(LoadType.Sound),
  LoadBulk: ((url, target, priority, args) =>
    LoadMgr._Request(LoadType.Bulk, [url].flat().map(PathOf), target, priority, args)) as Request<
    BulkItem | BulkItem[]
  >,

  _Request(type: number, url: string | string[], target: LoadOwner, priority?: number, args?: LoadArgs): LoadCell {
    const cell = LoadMgr._oCachePool.Pop();
    cell.iType = type;
    cell.sUrl = url;
    cell.oTarget = target;
    cell.iPriority = priority;
    cell.args = args ?? null;
    if (LoadMgr._FromCache(cell)) return cell;
    const queue = LoadMgr._QueueOf(priority);
    queue.push(cell);
    // Whoever is fetching the url will come to it.
    if (LoadMgr._loadingUrls.has(url)) {
      if (queue !== LoadMgr._preList) WebFiles.Hasten(url as string);
      return cell;
    }
    LoadMgr._iCurLoadCount++;
    LoadMgr._LoadNext();
    return cell;
  },

  _QueueOf(priority: number | undefined): LoadCell[] {
    if (priority === LoadPriority_Prior) return LoadMgr._priorList;
    return priority === LoadPriority_Common ? LoadMgr._commonList : LoadMgr._preList;
  },

  /** Completes and puts back a request that the cache can answer. */
  _FromCache(cell: LoadCell): boolean {
    const { sUrl: url, oTarget } = cell;
    let data: unknown;
    if (Array.isArray(url)) {
      if (!LoadMgr._resCache.HasAll(url)) return false;
      data = url.map((one) => LoadMgr._resCache.Get(one, oTarget));
    } else {
      data = LoadMgr._resCache.Get(url!, oTarget);
      if (data === undefined) return false;
      if (cell.iType === LoadType.Sound && (data as Clip).IsPlaying() > 0) data = (data as Clip).CloneNode();
    }
    cell.Complete(data);
    LoadMgr._oCachePool.Push(cell);
    return true;
  },

  /** While somebody waits for the rest, what will only be needed in a while stays behind; a sound is soon too late. */
  Hurry(isHurried: boolean): void {
    LoadMgr.isHurried = isHurried;
    for (let left = isHurried ? 0 : LoadMgr._preList.length; left > 0; left--) {
      LoadMgr._iCurLoadCount++;
      LoadMgr._LoadNext();
    }
  },

  /** The most urgent request whose url nobody is fetching. */
  _PopLoadList(): LoadCell | null {
    for (const queue of [LoadMgr._priorList, LoadMgr._commonList, LoadMgr._preList]) {
      const isLate = LoadMgr.isHurried && queue === LoadMgr._preList;
      const at = queue.findIndex(
        ({ sUrl, iType }) => !LoadMgr._loadingUrls.has(sUrl) && (!isLate || iType === LoadType.Sound),
      );
      if (at >= 0) return queue.splice(at, 1)[0];
    }
    return null;
  },

  /** One chain: it passes at once through all that needs no fetching, and goes on when a fetch has ended. */
  _LoadNext(): void {
    for (;;) {
      const cell = LoadMgr._PopLoadList();
      if (!cell) {
        LoadMgr._iCurLoadCount--;
        return;
      }
      if (cell.TargetIsDispose()) {
        LoadMgr._oCachePool.Push(cell);
        continue;
      }
      let isWaiting = false;
      let isEnded = false;
      const Ended = () => {
        isEnded = true;
        if (isWaiting) LoadMgr._LoadNext();
      };
      if (cell.iType === LoadType.Bulk) LoadMgr._LoadBulk(cell, Ended);
      else LoadMgr._LoadOne(cell, Ended);
      if (isEnded) continue;
      isWaiting = true;
      return;
    }
  },

  _LoadOne(cell: LoadCell, ended: () => void): void {
    if (LoadMgr._FromCache(cell)) {
      ended();
      return;
    }
    const url = cell.sUrl as string;
    const { word, fetch } = kinds[cell.iType];
    if (!LoadMgr._CheckLoadLimit(url)) {
      cell.Error();
      logError(`Error ${word} Limit! URL:${url}`);
      LoadMgr._oCachePool.Push(cell);
      ended();
      return;
    }
    LoadMgr._loadingList.push(cell);
    LoadMgr._loadingUrls.add(url);
    if (LoadMgr._QueueOf(cell.iPriority) === LoadMgr._preList && !cell.args?.isAwaited?.()) WebFiles.Defer(url);
    const Return = () => {
      WebFiles.Hasten(url);
      DelArrayElement(LoadMgr._loadingList, cell);
      LoadMgr._loadingUrls.delete(url);
      LoadMgr._oCachePool.Push(cell);
      ended();
    };
    fetch(
      url,
      cell.args,
      (data) => {
        if (cell.IsCache()) LoadMgr._resCache.Add(url, cell.oTarget, data, cell.iType);
        cell.Complete(data);
        Return();
      },
      (line) => {
        LoadMgr.failures++;
        if (WebFiles.IsLate(url) && cell.IsPatient()) LoadMgr._AskAgain(cell);
        else LoadMgr._Failed(cell, url);
        logError(line);
        Return();
      },
    );
  },

  /** As long as somebody wants it: what had no answer today would otherwise stay away for good. */
  _AskAgain({ iType, sUrl, oTarget, iPriority, args }: LoadCell): void {
    TimerUtil.SetTimeout(
      null,
      () => {
        if (!IsDisposed(oTarget)) LoadMgr._Request(iType, sUrl!, oTarget, iPriority, args ?? undefined);
      },
      latePause,
    );
  },

  _Failed(cell: LoadCell, url: string): void {
    LoadMgr._AddLoadLimit(url);
    LoadMgr._resCache.Release(url, cell.oTarget);
    cell.Error();
  },

  /** All files of the list at once; one that fails leaves its place empty. */
  _LoadBulk(cell: LoadCell, ended: () => void): void {
    const urls = cell.sUrl as string[];
    const results: unknown[] = new Array(urls.length);
    let done = 0;
    const Arrived = (data: unknown, index: number) => {
      results[index] = data;
      cell.Progress(data, index, urls.length, ++done);
      if (done < urls.length) return;
      cell.Complete(results);
      LoadMgr._oCachePool.Push(cell);
      ended();
    };
    urls.forEach((url, index) => {
      const cached = LoadMgr._resCache.Get(url, cell.oTarget);
      if (cached !== undefined) Arrived(cached, index);
      else if (!LoadMgr._CheckLoadLimit(url)) {
        logError(`Error LoadBulk Limit! Index:${index} URL:${url}`);
        Arrived(undefined, index);
      } else
        LoadResIterator(
          url,
          index,
          (data) => {
            if (cell.IsCache()) LoadMgr._resCache.Add(url, cell.oTarget, data, LoadType.Bulk);
            Arrived(data, index);
          },
          () => {
            LoadMgr._Failed(cell, url);
            Arrived(undefined, index);
          },
        );
    });
  },

  /** What had no answer is not the file's fault: it may be asked for again and again. */
  _AddLoadLimit(url: string): void {
    if (!WebFiles.IsLate(url)) LoadMgr._loadErrLimit.set(url, (LoadMgr._loadErrLimit.get(url) ?? 0) + 1);
  },

  /** The player wants it tried once more, whatever has failed how often. */
  ForgetFailures(): void {
    LoadMgr._loadErrLimit.clear();
  },

  _CheckLoadLimit: (url: string): boolean => (LoadMgr._loadErrLimit.get(url) ?? 0) <= failuresAllowed,

  /** Takes back a request that is known to wait still. */
  Unload(cell: LoadCell | null | undefined): boolean {
    if (!cell || !DelArrayElement(LoadMgr._QueueOf(cell.iPriority), cell)) return false;
    LoadMgr._oCachePool.Push(cell);
    return true;
  },

  ReleaseCacheRes(url: string, target: LoadOwner, force?: boolean): void {
    LoadMgr._resCache.Release(url, target, force);
  },

  ReleaseAllCacheRes(): void {
    LoadMgr._resCache.ReleaseAll();
  },

  StartAutoRelease(): void {
    if (LoadMgr.OpenAuto === false)
      LoadMgr.OpenAuto = TimerUtil.TimeUpdate(() => LoadMgr._resCache.Sweep(), null, sweepInterval);
  },

  StopAutoRelease(): void {
    if (LoadMgr.OpenAuto !== false) TimerUtil.ClearTimeUpdate(LoadMgr.OpenAuto);
    LoadMgr.OpenAuto = false;
  },

  GetCacheState: (): string => LoadMgr._resCache.State(),
};
