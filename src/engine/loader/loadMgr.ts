import { DelArrayElement } from '#engine/common/arrayUtil';
import { JxObjectPool } from '#engine/common/jxObjectPool';
import { Fq } from '#engine/tool/fq';
import { TimerUtil } from '#engine/utils/timerUtil';
import { assign } from '#platform/assign';
import { logError } from '#platform/log';
import { type BulkItem, BulkItemPath, fileLoaders, LoadBulkItem } from './kinds';
import { type LoadArgs, LoadCell, type LoadOwner } from './loadCell';
import { LoadType, ResCache } from './resCache';
import { WebFiles } from './webFiles';

export const LoadPriority_Prior = 1;
export const LoadPriority_Common = 2;
export const LoadPriority_Preload = 3;
/** For what is outside the view: as common, but it waits like preloading while the player waits for the view. */
export const LoadPriority_OutOfView = 4;

/** A file that has failed this often isn't fetched again. */
const maxFailures = 4;
const sweepIntervalSeconds = 5;

/** A cached sound. While it plays for one owner, others get a clone. */
interface CachedSound {
  IsPlaying(): number;
  CloneNode(): CachedSound;
}

/** Requests a resource for its owner `target`, see `LoadMgr.LoadImage`. */
type Request<Url> = (url: Url, target?: LoadOwner, priority?: number, args?: LoadArgs) => LoadCell;

const CreateRequest =
  (type: number): Request<string> =>
  (url, target, priority, args) =>
    LoadMgr._Request(type, url, target, priority, args);

/**
 * Loads pictures, files, animations, atlases and sounds by priority, and caches them until all their owners are
 * disposed. While a url is being fetched, other requests for it wait for the result; only `LoadBulk` fetches it again.
 */
export const LoadMgr = {
  /** Requests that have ended, for reuse. */
  _oCachePool: new JxObjectPool(30, LoadCell),
  // The queues of waiting requests, the oldest first. `_QueueOf` returns the one of a priority.
  _priorList: [] as LoadCell[],
  _commonList: [] as LoadCell[],
  _outOfViewList: [] as LoadCell[],
  _preList: [] as LoadCell[],
  /** The requests whose files are being fetched, except those of `LoadBulk`. */
  _loadingList: [] as LoadCell[],
  /** The urls of `_loadingList`. */
  _loadingUrls: new Set<LoadCell['sUrl']>(),
  /** Urls that the server hasn't answered. Requests that may be repeated wait for the next attempt. */
  _pausedUrls: new Set<LoadCell['sUrl']>(),
  /** How often each url has failed, see `maxFailures`. */
  _loadErrLimit: new Map<string, number>(),
  /** Number of load chains that are running, see `_LoadNext`. There is no limit. */
  _iCurLoadCount: 0,
  isPreloadPaused: false,
  isOutOfViewPaused: false,
  /** Number of failed fetches, without those of `LoadBulk`. */
  failureCount: 0,
  _resCache: new ResCache(),
  /** Key of the timer that releases unused resources; false if it doesn't run. */
  OpenAuto: false as number | false,

  Init() {
    LoadMgr.StartAutoRelease();
    Fq.Log('LoadMgr Init');
    return LoadMgr;
  },

  InitVersion: WebFiles.InitVersion,
  LoadCdnFile: WebFiles.LoadCdnFile,
  PreloadFiles: WebFiles.PreloadFiles,

  /**
   * All requests call back on their owner: within the call if the resource is cached, otherwise when it has loaded. A
   * queued request whose owner is disposed is dropped without a callback; once it is being fetched, it calls back all
   * the same. The returned cell may only be used while the request is queued.
   */
  LoadImage: CreateRequest(LoadType.Image),
  LoadBinary: CreateRequest(LoadType.Binary),
  /** The url has no extension, as that of an atlas (`LoadTexture`): both have a description and a picture. */
  LoadAnimation: CreateRequest(LoadType.Animation),
  LoadTexture: CreateRequest(LoadType.Texture),
  LoadSound: CreateRequest(LoadType.Sound),
  /**
   * Loads several files. Calls back with an error for each fetch that fails, and once with all results when the last
   * has ended. The game itself doesn't use it, since its tables come in a single file.
   */
  LoadBulk: ((url, target, priority, args) =>
    LoadMgr._Request(LoadType.Bulk, [url].flat().map(BulkItemPath), target, priority, args)) as Request<
    BulkItem | BulkItem[]
  >,

  /** Completes the request from the cache, or puts it into its queue, and starts a load chain if none will serve it. */
  _Request(type: number, url: string | string[], target: LoadOwner, priority?: number, args?: LoadArgs): LoadCell {
    const cell = LoadMgr._oCachePool.Pop();
    cell.iType = type;
    cell.sUrl = url;
    cell.oTarget = target;
    cell.iPriority = priority;
    cell.args = args ?? null;
    if (LoadMgr._CompleteFromCache(cell)) return cell;
    const queue = LoadMgr._QueueOf(priority);
    queue.push(cell);
    // The chain that is fetching the url goes on until no request is left, so this one needs no chain of its own.
    if (LoadMgr._loadingUrls.has(url)) {
      if (queue !== LoadMgr._preList) WebFiles.PrioritizeDownload(url as string);
      return cell;
    }
    LoadMgr._iCurLoadCount++;
    LoadMgr._LoadNext();
    return cell;
  },

  _QueueOf(priority: number | undefined): LoadCell[] {
    if (priority === LoadPriority_Prior) return LoadMgr._priorList;
    if (priority === LoadPriority_OutOfView) return LoadMgr._outOfViewList;
    return priority === LoadPriority_Common ? LoadMgr._commonList : LoadMgr._preList;
  },

  /** Completes the request and returns its cell to the pool. Returns false if the cache lacks something it needs. */
  _CompleteFromCache(cell: LoadCell): boolean {
    const { sUrl: url, oTarget } = cell;
    let data: unknown;
    if (Array.isArray(url)) {
      if (!LoadMgr._resCache.HasAll(url)) return false;
      data = url.map((one) => LoadMgr._resCache.Acquire(one, oTarget));
    } else {
      data = LoadMgr._resCache.Acquire(url!, oTarget);
      if (data === undefined) return false;
      if (cell.iType === LoadType.Sound && (data as CachedSound).IsPlaying() > 0)
        data = (data as CachedSound).CloneNode();
    }
    cell.Complete(data);
    LoadMgr._oCachePool.Push(cell);
    return true;
  },

  /**
   * Pauses preloading while the player waits for other resources, or resumes it. What is out of view can stay paused
   * for longer. Sounds go on: all are requested with this priority, also those that are to be heard now.
   */
  PausePreload(isPaused: boolean, isOutOfViewPaused = isPaused): void {
    assign(LoadMgr, { isPreloadPaused: isPaused, isOutOfViewPaused });
    const { _outOfViewList, _preList } = LoadMgr;
    // The load chains of paused requests have ended, so each request gets a new one.
    for (let left = isPaused ? 0 : _outOfViewList.length + _preList.length; left > 0; left--) {
      LoadMgr._iCurLoadCount++;
      LoadMgr._LoadNext();
    }
  },

  /** Called when a resource comes into view that may have been requested with `LoadPriority_OutOfView`. */
  LoadIntoView(url: string): void {
    for (const cell of LoadMgr._outOfViewList.filter(({ sUrl }) => sUrl === url)) {
      // A callback of the one before may have completed it.
      if (!DelArrayElement(LoadMgr._outOfViewList, cell)) continue;
      cell.iPriority = LoadPriority_Common;
      LoadMgr._commonList.push(cell);
      LoadMgr._iCurLoadCount++;
      LoadMgr._LoadNext();
    }
  },

  /** Removes the most urgent request whose url isn't being fetched yet from its queue, and returns it. */
  _PopLoadList(): LoadCell | null {
    const { _priorList, _commonList, _outOfViewList, _preList } = LoadMgr;
    for (const queue of [_priorList, _commonList, _outOfViewList, _preList]) {
      const isPaused =
        (LoadMgr.isPreloadPaused && queue === _preList) || (LoadMgr.isOutOfViewPaused && queue === _outOfViewList);
      const at = queue.findIndex(
        (cell) =>
          !LoadMgr._loadingUrls.has(cell.sUrl) &&
          (!isPaused || cell.iType === LoadType.Sound) &&
          !(LoadMgr._pausedUrls.has(cell.sUrl) && cell.IsRetryWanted()),
      );
      if (at >= 0) return queue.splice(at, 1)[0];
    }
    return null;
  },

  /**
   * Runs a load chain: loads the most urgent request, and the next one when that has ended, until none is left. A new
   * request starts a chain unless its url is being fetched, so several run at the same time. Requests wait only for
   * another fetch of their url, for its next attempt if the server hasn't answered, or while preloading is paused.
   */
  _LoadNext(): void {
    // Requests that end within the call are followed by the next turn of the loop, the others by a call from `OnEnded`.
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
      let isWithinCall = true;
      let isEnded = false;
      const OnEnded = () => {
        isEnded = true;
        if (!isWithinCall) LoadMgr._LoadNext();
      };
      if (cell.iType === LoadType.Bulk) LoadMgr._LoadBulk(cell, OnEnded);
      else LoadMgr._LoadFile(cell, OnEnded);
      isWithinCall = false;
      if (!isEnded) return;
    }
  },

  /** Loads a single file. Calls `ended` when the request is over, also if it has failed. */
  _LoadFile(cell: LoadCell, ended: () => void): void {
    // An earlier request may have loaded it meanwhile.
    if (LoadMgr._CompleteFromCache(cell)) {
      ended();
      return;
    }
    const url = cell.sUrl as string;
    const { logName, fetch } = fileLoaders[cell.iType];
    if (!LoadMgr._CheckLoadLimit(url)) {
      cell.Error();
      logError(`Error ${logName} Limit! URL:${url}`);
      LoadMgr._oCachePool.Push(cell);
      ended();
      return;
    }
    LoadMgr._loadingList.push(cell);
    LoadMgr._loadingUrls.add(url);
    if (LoadMgr._QueueOf(cell.iPriority) === LoadMgr._preList && !cell.args?.isNeededNow?.())
      WebFiles.DeferDownload(url);
    const EndRequest = () => {
      // Ends the deferral.
      WebFiles.PrioritizeDownload(url);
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
        EndRequest();
      },
      (line) => {
        LoadMgr.failureCount++;
        if (WebFiles.IsUnanswered(url) && cell.IsRetryWanted()) LoadMgr._RequestLater(cell);
        else LoadMgr._OnFileFailed(cell, url);
        logError(line);
        EndRequest();
      },
    );
  },

  /** Repeats a request that the server hasn't answered. All requests for its url wait for this attempt. */
  _RequestLater({ iType, sUrl, oTarget, iPriority, args }: LoadCell): void {
    LoadMgr._pausedUrls.add(sUrl);
    LoadMgr._Request(iType, sUrl!, oTarget, iPriority, args ?? undefined);
    const TryAgain = () => {
      LoadMgr._pausedUrls.delete(sUrl);
      LoadMgr._iCurLoadCount++;
      LoadMgr._LoadNext();
    };
    TimerUtil.SetTimeout(null, TryAgain, WebFiles.RetryDelayMs(sUrl as string));
  },

  /** Counts the failure, and calls back with an error. */
  _OnFileFailed(cell: LoadCell, url: string): void {
    LoadMgr._AddLoadLimit(url);
    cell.Error();
  },

  /**
   * Loads all files of a list at the same time. The result of a file that fails is undefined, also if it has failed too
   * often before: then it isn't fetched, and there is no error callback.
   */
  _LoadBulk(cell: LoadCell, ended: () => void): void {
    const urls = cell.sUrl as string[];
    const results: unknown[] = new Array(urls.length);
    let done = 0;
    const OnLoaded = (data: unknown, index: number) => {
      results[index] = data;
      cell.Progress(data, index, urls.length, ++done);
      if (done < urls.length) return;
      cell.Complete(results);
      LoadMgr._oCachePool.Push(cell);
      ended();
    };
    urls.forEach((url, index) => {
      const cached = LoadMgr._resCache.Acquire(url, cell.oTarget);
      if (cached !== undefined) OnLoaded(cached, index);
      else if (!LoadMgr._CheckLoadLimit(url)) {
        logError(`Error LoadBulk Limit! Index:${index} URL:${url}`);
        OnLoaded(undefined, index);
      } else
        LoadBulkItem(
          url,
          index,
          (data) => {
            if (cell.IsCache()) LoadMgr._resCache.Add(url, cell.oTarget, data, LoadType.Bulk);
            OnLoaded(data, index);
          },
          () => {
            LoadMgr._OnFileFailed(cell, url);
            OnLoaded(undefined, index);
          },
        );
    });
  },

  /** Counts a failure of the file, except if the server hasn't answered: then it may be requested without limit. */
  _AddLoadLimit(url: string): void {
    if (!WebFiles.IsUnanswered(url)) LoadMgr._loadErrLimit.set(url, (LoadMgr._loadErrLimit.get(url) ?? 0) + 1);
  },

  /**
   * Lets files be requested again that have failed too often. Called at each map change, and before another attempt to
   * load what the game can't do without.
   */
  ForgetFailures(): void {
    LoadMgr._loadErrLimit.clear();
  },

  /** Returns false if the file has failed too often to be fetched again. */
  _CheckLoadLimit: (url: string): boolean => (LoadMgr._loadErrLimit.get(url) ?? 0) < maxFailures,

  /**
   * Cancels a request that is still queued. Returns false if it is being loaded, and then does nothing. After a request
   * has ended, its cell may already serve another one, which this would cancel.
   */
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
      LoadMgr.OpenAuto = TimerUtil.TimeUpdate(() => LoadMgr._resCache.ReleaseUnused(), null, sweepIntervalSeconds);
  },

  StopAutoRelease(): void {
    if (LoadMgr.OpenAuto !== false) TimerUtil.ClearTimeUpdate(LoadMgr.OpenAuto);
    LoadMgr.OpenAuto = false;
  },

  GetCacheState: (): string => LoadMgr._resCache.Describe(),
};
