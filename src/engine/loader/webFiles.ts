import { HashMap } from '#engine/common/hashMap';
import { Inflate } from '#engine/net/inflate';
import { Utf8ArrayToStr } from '#engine/net/utf8';
import { Fq } from '#engine/tool/fq';
import { ErrorText, ToolBase } from '#engine/tool/toolBase';
import { TimeTaskMgr } from '#engine/utils/timeTaskMgr';
import { download } from '#platform/download';
import { files, isInside } from '#platform/files';
import { log, logError } from '#platform/log';
import { GameConfig } from '../../gameConfig';
import { ReadVersions, type Versions } from './versionList';

/** Type of its tasks in `TimeTaskMgr`. Other than a scene's tasks, they must survive a map change. */
const fileTask = 2;
const timeoutSeconds = 20;
/** If the server is still creating a file (status 503), the download is repeated after this time, */
const busyRetryMs = 1000;
/** but not longer than this. */
const maxBusyMs = 120_000;
/** Short, since the list is small and everything waits for it. */
const listTimeoutSeconds = 5;
const listFile = 'updatelisthash.res';

/** The sizes of the content server's files. */
const serverSizes = new HashMap<number>();
/** Callbacks of the files that are being downloaded. */
const waiting = new Map<string, (() => void)[]>();
/** What is preloaded and not needed yet: by path, or by the path without extension that several files share. */
const deferred = new Set<string>();
const FilesOf = (url: string) => [url, `${url}.json`, `${url}.png`];
const IsDeferred = (path: string) => deferred.has(path) || deferred.has(path.replace(/\.(json|png)$/, ''));
/** Progress of the current downloads, from 0 to 1. */
const progressOf = new Map<string, number>();
/** When the last data arrived. */
let lastDataAt = 0;
/** Files whose last download got no answer. */
const unanswered = new Set<string>();
/** Requests that wait for the list of versions, since an old copy must not pass for a current one. Null afterwards. */
let untilVersionsKnown: (() => void)[] | null = null;

const StoragePath = (path: string) => GameConfig.downloadPath + path;
const UrlOf = (path: string) => GameConfig.WEB_CDN_URL + path.split('/').map(encodeURIComponent).join('/');
/** Whether the server has refused the file. An overloaded or busy server hasn't. */
const IsRefusal = (reason: string) => /^4(?!08|29)\d\d( [A-Z]|$)/.test(reason);

/** Calls all callbacks, even if one of them throws. */
function CallAll(callbacks: readonly (() => void)[]): void {
  for (const call of callbacks)
    try {
      call();
    } catch (error) {
      Fq.Error(ErrorText('LoadCdnFile callback error:', error));
    }
}

type Fail = (reason: string) => void;

interface Job {
  path: string;
  start(ended: () => void): void;
}

/** Downloads files in their order, several at once. */
class DownloadQueue {
  private readonly _jobs: Job[] = [];
  private _running = 0;

  constructor(private readonly _maxRunning: () => number) {}

  get isIdle(): boolean {
    return !this._running;
  }

  Add(job: Job): void {
    // Pictures come first: their descriptions have loaded already.
    if (job.path.endsWith('.png')) this._jobs.unshift(job);
    else this._jobs.push(job);
    this._Next();
  }

  Take(path: string): Job | undefined {
    const at = this._jobs.findIndex((job) => job.path === path);
    return at < 0 ? undefined : this._jobs.splice(at, 1)[0];
  }

  private _Next(): void {
    while (this._running < this._maxRunning() && this._jobs.length) {
      this._running++;
      this._jobs.shift()!.start(() => {
        this._running--;
        this._Next();
      });
    }
  }
}

/** For files that are needed now. Many at once, since the server may still be creating some of them. */
const urgentQueue = new DownloadQueue(() => 32);
/** For files that can wait, such as music. Fewer at once while others are needed now, to leave them the bandwidth. */
const laterQueue = new DownloadQueue(() => (urgentQueue.isIdle ? 2 : 1));
/** Files that were first requested for later. Requesting them again is no mistake. */
const requestedForLater = new Set<string>();

/** Downloads a file into the download folder. Calls back in any case, also if that fails. */
function Fetch(path: string, callback: () => void, canWait: boolean): void {
  const storagePath = StoragePath(path);
  const isLater = canWait || IsDeferred(path);
  const others = waiting.get(storagePath);
  if (others) {
    others.push(callback);
    const job = isLater ? undefined : laterQueue.Take(path);
    if (job) urgentQueue.Add(job);
    if (!isLater && !requestedForLater.has(storagePath)) logError(`dumplicate url ${storagePath}`);
    return;
  }
  if (!isInside(storagePath)) {
    logError(`a file outside the download folder was asked for: ${path}`);
    callback();
    return;
  }
  waiting.set(storagePath, [callback]);
  if (isLater) requestedForLater.add(storagePath);
  const end = Date.now() + maxBusyMs;
  const start: Job['start'] = (ended) => {
    const Ended = () => {
      const callbacks = waiting.get(storagePath)!;
      waiting.delete(storagePath);
      progressOf.delete(path);
      requestedForLater.delete(storagePath);
      CallAll(callbacks);
      ended();
    };
    const url = UrlOf(path);
    download(url, storagePath, {
      timeout: timeoutSeconds,
      progress: (received, total) => {
        lastDataAt = ToolBase.GetTimer();
        progressOf.set(path, received / Math.max(received, total));
      },
      done: (size) => {
        unanswered.delete(path);
        // The new file is current, even if the list is older.
        if (serverSizes.ContainsKey(path)) serverSizes.Put(path, size);
        Ended();
      },
      fail: (reason) => {
        if (reason.startsWith('503') && Date.now() < end) {
          ended();
          setTimeout(() => urgentQueue.Add({ path, start }), busyRetryMs);
          return;
        }
        if (IsRefusal(reason)) unanswered.delete(path);
        else unanswered.add(path);
        logError(`${url}  down error:${reason}`);
        Ended();
      },
    });
  };
  (isLater ? laterQueue : urgentQueue).Add({ path, start });
}

function Read(bytes: Uint8Array): Versions | null {
  try {
    return ReadVersions(JSON.parse(Utf8ArrayToStr(Inflate(bytes))));
  } catch (error) {
    Fq.Error(`Version Map md5 Error: ${error}`);
    return null;
  }
}

/** Reads the list of the last start, or the one installed with the program. */
function ReadKnown(done: (versions: Versions | null) => void): void {
  if (!files.exists(listFile)) done(null);
  else
    files.readBytes(
      listFile,
      (bytes) => done(Read(bytes)),
      (reason) => {
        Fq.Error(`Version Map md5 Error: ${reason}`);
        done(null);
      },
    );
}

/** Downloads the server's current list; null if that fails. */
function FetchList(done: (bytes: Uint8Array | null) => void): void {
  const fresh = `${listFile}.new`;
  const fail = (reason: string) => {
    logError(`${UrlOf(listFile)}  down error:${reason}`);
    done(null);
  };
  const OnDownloaded = () =>
    files.readBytes(
      fresh,
      (bytes) => {
        files.remove(StoragePath(fresh));
        done(bytes);
      },
      fail,
    );
  download(UrlOf(listFile), StoragePath(fresh), { timeout: listTimeoutSeconds, done: OnDownloaded, fail });
}

/** Removes the copies whose content is no longer the server's; the size alone doesn't always tell. */
function RemoveOutdated(known: Versions | null, current: Versions): void {
  for (const [path, { mark }] of current)
    if (mark && mark !== known?.get(path)?.mark && files.writtenSize(StoragePath(path)) >= 0)
      files.remove(StoragePath(path));
}

/** Files that are downloaded when they are first needed, and again when the server's file has another size. */
export const WebFiles = {
  /** Whether the last download of a file got no answer. A path without extension stands for all files with it. */
  IsLate: (url: string): boolean => FilesOf(url).some((path) => unanswered.has(path)),

  /** Lets the files of a resource wait for others, until `Hasten`. */
  Defer: (url: string): void => void deferred.add(url),

  Hasten(url: string): void {
    if (!deferred.delete(url)) return;
    for (const path of FilesOf(url)) {
      const job = laterQueue.Take(path);
      if (job) urgentQueue.Add(job);
    }
  },

  /** Whether data has arrived within the last second: other answers may be late then. */
  IsReceiving: (): boolean => ToolBase.GetTimer() - lastDataAt < 1000,

  /** How much of some files is on this machine, from 0 to 1. */
  ShareOf(paths: readonly string[]): number {
    const Share = (path: string) =>
      waiting.has(StoragePath(path)) ? (progressOf.get(path) ?? 0) : Number(files.exists(path));
    return GameConfig.isWebMode ? paths.reduce((sum, path) => sum + Share(path), 0) / paths.length : 1;
  },

  /** Whether the server still has to create the file, which takes time. */
  IsUnmade: (path: string): boolean => serverSizes.Get(path) === 0,

  /** Loads the list of versions, at every start. If the server doesn't answer, the last list is used. */
  InitVersion(): void {
    files.addSearchPath(GameConfig.downloadPath, true);
    log(`InitVersion SearchPath --> ${JSON.stringify(files.searchPaths)}`);
    untilVersionsKnown = [];
    ReadKnown((known) =>
      FetchList((bytes) => {
        const current = bytes && Read(bytes);
        if (current) {
          RemoveOutdated(known, current);
          // Written last: after a crash in between, outdated copies would otherwise pass for current ones.
          files.write(StoragePath(listFile), bytes);
        }
        serverSizes.Clear();
        for (const [path, { size }] of current ?? known ?? []) serverSizes.Put(path, size);
        const callbacks = untilVersionsKnown!;
        untilVersionsKnown = null;
        CallAll(callbacks);
      }),
    );
  },

  /** Removes an unreadable copy, so that it is downloaded again. False if there was none in the download folder. */
  Discard(path: string): boolean {
    const isKept = GameConfig.isWebMode && files.writtenSize(StoragePath(path)) >= 0;
    if (isKept) files.remove(StoragePath(path));
    return isKept;
  },

  /** As `LoadCdnFile`, but if `read` reports that the copy is unreadable, it is downloaded once more before `fail`. */
  ReadCdnFile(path: string, read: (unreadable: Fail) => void, fail: Fail): void {
    const GiveUp: Fail = (reason) => {
      WebFiles.Discard(path);
      fail(reason);
    };
    const Again: Fail = (reason) => {
      if (WebFiles.Discard(path)) WebFiles.LoadCdnFile(path, () => read(GiveUp));
      else fail(reason);
    };
    WebFiles.LoadCdnFile(path, () => read(Again));
  },

  /** Downloads files one after the other, before they are needed. */
  PreloadFiles([path, ...others]: readonly string[], done = () => {}): void {
    if (path) WebFiles.LoadCdnFile(path, () => WebFiles.PreloadFiles(others, done), true);
    else done();
  },

  /** Calls back when the local copy is current, or can't be updated; at once if there is nothing to check. */
  LoadCdnFile(path: string, callback: () => void, isLater = false): void {
    if (!GameConfig.isWebMode) callback();
    else if (untilVersionsKnown) untilVersionsKnown.push(() => WebFiles.LoadCdnFile(path, callback, isLater));
    else if (!files.exists(path)) Fetch(path, callback, isLater);
    else if (!serverSizes.Get(path)) callback();
    else
      TimeTaskMgr.AddTask(
        TimeTaskMgr.SINGLE_PRIORITY,
        () => {
          if (files.size(path) === serverSizes.Get(path)) callback();
          else Fetch(path, callback, isLater);
        },
        null,
        null,
        0,
        fileTask,
      );
  },
};
