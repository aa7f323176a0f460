import { HashMap } from '#engine/common/hashMap';
import { Inflate } from '#engine/net/inflate';
import { Utf8ArrayToStr } from '#engine/net/utf8';
import { Fq } from '#engine/tool/fq';
import { ErrorText } from '#engine/tool/toolBase';
import { TimeTaskMgr } from '#engine/utils/timeTaskMgr';
import { download } from '#platform/download';
import { files, isInside } from '#platform/files';
import { log, logError } from '#platform/log';
import { GameConfig } from '../../gameConfig';
import { ReadVersions, type Versions } from './versionList';

/** Type of its tasks in `TimeTaskMgr`. Other than a scene's tasks, they must survive a map change. */
const fileTaskType = 2;
const timeoutSeconds = 20;
/** While the server is still creating a file (status 503), its download is repeated for this long. */
const maxBusyMs = 120_000;
/** The pause after a failed download. It doubles while the server is overloaded, or that would never recover. */
const firstRetryPauseMs = 2000;
/** Short, since the list is small and everything waits for it. */
const listTimeoutSeconds = 5;
const listFile = 'updatelisthash.res';
/** The list that comes with the program if `GameConfig.isListInstalled`. */
const installedListFile = 'contentlist.res';

/** The sizes of the content server's files. */
const serverSizes = new HashMap<number>();
/** Their SHA-256 digests, by which the server names them; empty unless `GameConfig.isListInstalled`. */
const serverDigests = new Map<string, string>();
/** Callbacks for the files that are being downloaded, by storage path. */
const downloadCallbacks = new Map<string, (() => void)[]>();
/** What is preloaded and not needed yet: by path, or by the path without extension that several files share. */
const deferredUrls = new Set<string>();
const FilesOf = (url: string) => [url, `${url}.json`, `${url}.png`];
const IsDeferred = (path: string) => deferredUrls.has(path) || deferredUrls.has(path.replace(/\.(json|png)$/, ''));
/** Progress of the current downloads, from 0 to 1. */
const downloadProgress = new Map<string, number>();
/** Files that the server has neither sent nor refused, and how often in a row it was busy or overloaded. */
const busyCounts = new Map<string, number>();
/** Requests that wait for the list of versions, since an old copy must not pass for a current one. Null afterwards. */
let versionCallbacks: (() => void)[] | null = null;

const StoragePath = (path: string) => GameConfig.downloadPath + path;
const UrlOf = (path: string) => GameConfig.WEB_CDN_URL + path.split('/').map(encodeURIComponent).join('/');
/** Whether the server has refused the file. An overloaded or busy server hasn't. */
const IsRefusal = (reason: string) => /^4(?!08|29)\d\d( [A-Z]|$)/.test(reason);
const IsBusy = (reason: string) => /^(408|429|5\d\d)( [A-Z]|$)/.test(reason);
/** Without an answer the count begins anew: a lost network burdens no server. */
const NoteUnanswered = (path: string, reason = '') =>
  void busyCounts.set(path, IsBusy(reason) ? (busyCounts.get(path) ?? 0) + 1 : 0);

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

interface DownloadJob {
  path: string;
  start(ended: () => void): void;
}

/** Downloads files in their order, several at once. */
class DownloadQueue {
  private readonly _jobs: DownloadJob[] = [];
  private _runningCount = 0;

  constructor(private readonly _getMaxRunning: () => number) {}

  get isIdle(): boolean {
    return !this._runningCount;
  }

  Add(job: DownloadJob): void {
    if (job.path.endsWith('.png')) {
      // A picture comes right behind its description, or first if that isn't waiting any more.
      const description = job.path.replace(/png$/, 'json');
      this._jobs.splice(this._jobs.findIndex(({ path }) => path === description) + 1, 0, job);
    } else this._jobs.push(job);
    this._StartJobs();
  }

  RemoveJob(path: string): DownloadJob | undefined {
    const at = this._jobs.findIndex((job) => job.path === path);
    return at < 0 ? undefined : this._jobs.splice(at, 1)[0];
  }

  private _StartJobs(): void {
    while (this._runningCount < this._getMaxRunning() && this._jobs.length) {
      this._runningCount++;
      this._jobs.shift()!.start(() => {
        this._runningCount--;
        this._StartJobs();
      });
    }
  }
}

const maxLaterDownloads = 2;
/** For files that are needed now. */
const urgentQueue = new DownloadQueue(() => GameConfig.maxDownloads - maxLaterDownloads);
/** For files that can wait, such as music. Fewer at once while others are needed now, to leave them the bandwidth. */
const laterQueue = new DownloadQueue(() => (urgentQueue.isIdle ? maxLaterDownloads : 1));
/**
 * Storage paths of pending downloads whose first request could wait. Another request for them isn't logged as a
 * duplicate.
 */
const requestedForLater = new Set<string>();

/** Downloads a file into the download folder. Calls back in any case, also if that fails. */
function DownloadFile(path: string, callback: () => void, canWait: boolean): void {
  const storagePath = StoragePath(path);
  const isLater = canWait || IsDeferred(path);
  const pendingCallbacks = downloadCallbacks.get(storagePath);
  if (pendingCallbacks) {
    pendingCallbacks.push(callback);
    const job = isLater ? undefined : laterQueue.RemoveJob(path);
    if (job) urgentQueue.Add(job);
    if (!isLater && !requestedForLater.has(storagePath)) logError(`dumplicate url ${storagePath}`);
    return;
  }
  if (!isInside(storagePath)) {
    logError(`a file outside the download folder was asked for: ${path}`);
    callback();
    return;
  }
  if (GameConfig.isListInstalled && !serverDigests.has(path)) {
    logError(`the server's list has no ${path}`);
    // An empty list couldn't be read, and says nothing of the file.
    if (serverDigests.size) busyCounts.delete(path);
    else NoteUnanswered(path);
    callback();
    return;
  }
  downloadCallbacks.set(storagePath, [callback]);
  if (isLater) requestedForLater.add(storagePath);
  // The date jumps ahead while a phone sleeps.
  const busyDeadline = performance.now() + maxBusyMs;
  const start: DownloadJob['start'] = (ended) => {
    const OnEnded = () => {
      const callbacks = downloadCallbacks.get(storagePath)!;
      downloadCallbacks.delete(storagePath);
      downloadProgress.delete(path);
      requestedForLater.delete(storagePath);
      CallAll(callbacks);
      ended();
    };
    const digest = serverDigests.get(path);
    const url = UrlOf(digest ? digest + path.slice(path.lastIndexOf('.')) : path);
    download(url, storagePath, {
      timeout: timeoutSeconds,
      digest,
      progress: (received, total) => void downloadProgress.set(path, received / Math.max(received, total)),
      done: (size) => {
        busyCounts.delete(path);
        // The new file is current, even if the list is older.
        if (serverSizes.ContainsKey(path)) serverSizes.Put(path, size);
        OnEnded();
      },
      fail: (reason) => {
        if (IsRefusal(reason)) busyCounts.delete(path);
        else NoteUnanswered(path, reason);
        if (reason.startsWith('503') && performance.now() < busyDeadline) {
          ended();
          setTimeout(() => urgentQueue.Add({ path, start }), WebFiles.RetryDelayMs(path));
          return;
        }
        logError(`${url}  down error:${reason}`);
        OnEnded();
      },
    });
  };
  (isLater ? laterQueue : urgentQueue).Add({ path, start });
}

/** Downloads a file that is missing or has another size than in the list of versions. Calls back in any case. */
function UpdateFile(path: string, callback: () => void, canWait: boolean): void {
  if (!files.exists(path)) DownloadFile(path, callback, canWait);
  else if (!serverSizes.Get(path)) callback();
  else
    TimeTaskMgr.AddTask(
      TimeTaskMgr.SINGLE_PRIORITY,
      () => {
        if (files.size(path) === serverSizes.Get(path)) callback();
        else DownloadFile(path, callback, canWait);
      },
      null,
      null,
      0,
      fileTaskType,
    );
}

function ParseVersions(bytes: Uint8Array): Versions | null {
  try {
    return ReadVersions(JSON.parse(Utf8ArrayToStr(Inflate(bytes))));
  } catch (error) {
    Fq.Error(`Version Map md5 Error: ${error}`);
    return null;
  }
}

/** Reads the list of the last start, or the one installed with the program. */
function ReadSavedVersions(done: (versions: Versions | null) => void): void {
  if (!files.exists(listFile)) done(null);
  else
    files.readBytes(
      listFile,
      (bytes) => done(ParseVersions(bytes)),
      (reason) => {
        Fq.Error(`Version Map md5 Error: ${reason}`);
        done(null);
      },
    );
}

/** Reads the list that came with the program; null if there is none. */
const ReadInstalledVersions = (done: (bytes: Uint8Array | null) => void) =>
  files.readBytes(installedListFile, done, (reason) => {
    logError(reason);
    done(null);
  });

/** Downloads the server's current list; null if that fails. */
function DownloadVersions(done: (bytes: Uint8Array | null) => void): void {
  const newListFile = `${listFile}.new`;
  const fail = (reason: string) => {
    logError(`${UrlOf(listFile)}  down error:${reason}`);
    done(null);
  };
  const OnDownloaded = () =>
    files.readBytes(
      newListFile,
      (bytes) => {
        files.remove(StoragePath(newListFile));
        done(bytes);
      },
      fail,
    );
  download(UrlOf(listFile), StoragePath(newListFile), { timeout: listTimeoutSeconds, done: OnDownloaded, fail });
}

/** Removes the copies whose content is no longer the server's; the size alone doesn't always tell. */
function RemoveOutdated(known: Versions | null, current: Versions): void {
  for (const [path, { contentMark }] of current)
    if (contentMark && contentMark !== known?.get(path)?.contentMark && files.writtenSize(StoragePath(path)) >= 0)
      files.remove(StoragePath(path));
}

/** Files that are downloaded when they are first needed, and again when the server's file has another size. */
export const WebFiles = {
  /** Whether the last download of a file got no answer. A path without extension stands for all files with it. */
  IsUnanswered: (url: string): boolean => FilesOf(url).some((path) => busyCounts.has(path)),

  /** Whether there is a copy of the file, or the content server lists it. */
  IsKnown: (path: string): boolean => files.exists(path) || serverSizes.ContainsKey(path),

  /** The pause before the next attempt to download such a file. It is random, so that clients don't return together. */
  RetryDelayMs(url: string): number {
    const busyCount = Math.max(1, ...FilesOf(url).map((path) => busyCounts.get(path) ?? 0));
    return Math.min(GameConfig.maxRetryPauseMs, firstRetryPauseMs * 2 ** (busyCount - 1)) * (0.5 + Math.random() / 2);
  },

  /** Lets the files of a resource wait for others, until `PrioritizeDownload`. */
  DeferDownload: (url: string): void => void deferredUrls.add(url),

  PrioritizeDownload(url: string): void {
    if (!deferredUrls.delete(url)) return;
    for (const path of FilesOf(url)) {
      const job = laterQueue.RemoveJob(path);
      if (job) urgentQueue.Add(job);
    }
  },

  /** How much of some files is on this machine, from 0 to 1. */
  DownloadedShare(paths: readonly string[]): number {
    const Share = (path: string) =>
      downloadCallbacks.has(StoragePath(path)) ? (downloadProgress.get(path) ?? 0) : Number(files.exists(path));
    return GameConfig.isWebMode ? paths.reduce((sum, path) => sum + Share(path), 0) / paths.length : 1;
  },

  /**
   * Loads the list of versions, at every start, and again if there was none. If there is no current one, the list of
   * the last start is used.
   */
  InitVersion(): void {
    files.addSearchPath(GameConfig.downloadPath, true);
    log(`InitVersion SearchPath --> ${JSON.stringify(files.searchPaths)}`);
    versionCallbacks = [];
    const ReadCurrent = GameConfig.isListInstalled ? ReadInstalledVersions : DownloadVersions;
    ReadSavedVersions((known) =>
      ReadCurrent((bytes) => {
        const current = bytes && ParseVersions(bytes);
        if (current) {
          // Files with digests are also checked when they are read, so that a lost list costs no copies.
          if (known || !GameConfig.isListInstalled) RemoveOutdated(known, current);
          // Written last: after a crash in between, outdated copies would otherwise pass for current ones.
          files.write(StoragePath(listFile), bytes);
        }
        serverSizes.Clear();
        serverDigests.clear();
        for (const [path, { size, contentMark }] of current ?? known ?? []) {
          serverSizes.Put(path, size);
          if (!GameConfig.isListInstalled) continue;
          serverDigests.set(path, contentMark);
          files.expectDigest(StoragePath(path), contentMark);
        }
        const callbacks = versionCallbacks!;
        versionCallbacks = null;
        CallAll(callbacks);
      }),
    );
  },

  /** Removes an unreadable copy, so that it is downloaded again. False if there was none in the download folder. */
  RemoveCopy(path: string): boolean {
    const hasCopy = GameConfig.isWebMode && files.writtenSize(StoragePath(path)) >= 0;
    if (hasCopy) files.remove(StoragePath(path));
    return hasCopy;
  },

  /** As `LoadCdnFile`, but if `read` reports that the copy is unreadable, it is downloaded once more before `fail`. */
  ReadCdnFile(path: string, read: (unreadable: Fail) => void, fail: Fail, canWait = false): void {
    const GiveUp: Fail = (reason) => {
      WebFiles.RemoveCopy(path);
      fail(reason);
    };
    const DownloadAgain: Fail = (reason) => {
      if (WebFiles.RemoveCopy(path)) WebFiles.LoadCdnFile(path, () => read(GiveUp), canWait);
      else fail(reason);
    };
    WebFiles.LoadCdnFile(path, () => read(DownloadAgain), canWait);
  },

  /** Downloads files one after the other, before they are needed. */
  PreloadFiles([path, ...others]: readonly string[], done = () => {}): void {
    if (path) WebFiles.LoadCdnFile(path, () => WebFiles.PreloadFiles(others, done), true);
    else done();
  },

  /** Calls back when the local copy is current, or can't be updated; at once if there is nothing to check. */
  LoadCdnFile(path: string, callback: () => void, canWait = false): void {
    if (!GameConfig.isWebMode) {
      callback();
      return;
    }
    // A web server's page may have failed to fetch its list, without which no file can be downloaded.
    if (!versionCallbacks && GameConfig.isListInstalled && !serverDigests.size) WebFiles.InitVersion();
    if (versionCallbacks) versionCallbacks.push(() => UpdateFile(path, callback, canWait));
    else UpdateFile(path, callback, canWait);
  },
};
