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

/** Not a scene's task: a map change must not drop it, or a load would never be answered. */
const fileTask = 2;
const timeout = 20;
/** Milliseconds until a server that is still at work on a file is asked again, and how long that may go on. */
const workPause = 1000;
const longestWork = 120_000;
/** The list is small, and everything waits for it. */
const listTimeout = 5;
const listFile = 'updatelisthash.res';

/** The sizes that the content server's files have. */
const version = new HashMap<number>();
const waiting = new Map<string, (() => void)[]>();
/** What is loaded before anybody waits for it: by path, or by the one without extension that several files share. */
const deferred = new Set<string>();
const FilesOf = (url: string) => [url, `${url}.json`, `${url}.png`];
const IsDeferred = (path: string) => deferred.has(path) || deferred.has(path.replace(/\.(json|png)$/, ''));
/** From 0 to 1, of what is on its way. */
const arrived = new Map<string, number>();
/** When something of it came last. */
let heard = 0;
/** What had no answer at its last download. */
const late = new Set<string>();
/** What was asked for before the list had come: an old copy must not pass for a current one. */
let untilListed: (() => void)[] | null = null;

const StoragePath = (path: string) => GameConfig.downloadPath + path;
const UrlOf = (path: string) => GameConfig.WEB_CDN_URL + path.split('/').map(encodeURIComponent).join('/');
/** The server has refused it; one that is overloaded or still at work has not. */
const IsRefusal = (reason: string) => /^4(?!08|29)\d\d( [A-Z]|$)/.test(reason);

/** One that fails doesn't keep the others waiting. */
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

/** Downloads in their order, some at once. */
class Line {
  private readonly _jobs: Job[] = [];
  private _running = 0;

  constructor(private readonly _atOnce: () => number) {}

  get isIdle(): boolean {
    return !this._running;
  }

  Add(job: Job): void {
    // A picture whose description has come: what has begun is finished first.
    if (job.path.endsWith('.png')) this._jobs.unshift(job);
    else this._jobs.push(job);
    this._Next();
  }

  Take(path: string): Job | undefined {
    const at = this._jobs.findIndex((job) => job.path === path);
    return at < 0 ? undefined : this._jobs.splice(at, 1)[0];
  }

  private _Next(): void {
    while (this._running < this._atOnce() && this._jobs.length) {
      this._running++;
      this._jobs.shift()!.start(() => {
        this._running--;
        this._Next();
      });
    }
  }
}

/** Many: a server that is still at work on one keeps it waiting, and none of the others. */
const awaited = new Line(() => 32);
/** For what can wait: music, and what will be needed in a while. A thin line belongs to whoever waits. */
const later = new Line(() => (awaited.isIdle ? 2 : 1));
/** What goes, or went, by the line for later: somebody may soon be waiting for it after all. */
const foreseen = new Set<string>();

/** Fetches one file into the download folder; whoever waits for it goes on, whether it came or not. */
function Fetch(path: string, callback: () => void, isForeseen: boolean): void {
  const storagePath = StoragePath(path);
  const isLater = isForeseen || IsDeferred(path);
  const others = waiting.get(storagePath);
  if (others) {
    others.push(callback);
    const job = isLater ? undefined : later.Take(path);
    if (job) awaited.Add(job);
    if (!isLater && !foreseen.has(storagePath)) logError(`dumplicate url ${storagePath}`);
    return;
  }
  if (!isInside(storagePath)) {
    logError(`a file outside the download folder was asked for: ${path}`);
    callback();
    return;
  }
  waiting.set(storagePath, [callback]);
  if (isLater) foreseen.add(storagePath);
  const end = Date.now() + longestWork;
  const start: Job['start'] = (ended) => {
    const Ended = () => {
      const callbacks = waiting.get(storagePath)!;
      waiting.delete(storagePath);
      arrived.delete(path);
      foreseen.delete(storagePath);
      CallAll(callbacks);
      ended();
    };
    const url = UrlOf(path);
    download(url, storagePath, {
      timeout,
      progress: (received, total) => {
        heard = ToolBase.GetTimer();
        arrived.set(path, received / Math.max(received, total));
      },
      done: (size) => {
        late.delete(path);
        // What has just come is current, however old the list is.
        if (version.ContainsKey(path)) version.Put(path, size);
        Ended();
      },
      fail: (reason) => {
        if (reason.startsWith('503') && Date.now() < end) {
          ended();
          setTimeout(() => awaited.Add({ path, start }), workPause);
          return;
        }
        if (IsRefusal(reason)) late.delete(path);
        else late.add(path);
        logError(`${url}  down error:${reason}`);
        Ended();
      },
    });
  };
  (isLater ? later : awaited).Add({ path, start });
}

function Read(bytes: Uint8Array): Versions | null {
  try {
    return ReadVersions(JSON.parse(Utf8ArrayToStr(Inflate(bytes))));
  } catch (error) {
    Fq.Error(`Version Map md5 Error: ${error}`);
    return null;
  }
}

/** The list of the last start, or the one that came with the program. */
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

/** The server's list as it is now; null while there is no server. */
function FetchList(done: (bytes: Uint8Array | null) => void): void {
  const fresh = `${listFile}.new`;
  const fail = (reason: string) => {
    logError(`${UrlOf(listFile)}  down error:${reason}`);
    done(null);
  };
  const Came = () =>
    files.readBytes(
      fresh,
      (bytes) => {
        files.remove(StoragePath(fresh));
        done(bytes);
      },
      fail,
    );
  download(UrlOf(listFile), StoragePath(fresh), { timeout: listTimeout, done: Came, fail });
}

/** Removes the copies whose content is no longer the server's; the size alone doesn't always tell. */
function RemoveOutdated(known: Versions | null, current: Versions): void {
  for (const [path, { mark }] of current)
    if (mark && mark !== known?.get(path)?.mark && files.writtenSize(StoragePath(path)) >= 0)
      files.remove(StoragePath(path));
}

/** The micro-client's files: each is fetched when it is first needed, and again when the server's has another size. */
export const WebFiles = {
  /** Whether a file, or one of those that share a path without extension, has had no answer yet. */
  IsLate: (url: string): boolean => FilesOf(url).some((path) => late.has(path)),

  /** Its files go by the line for later, until somebody waits for them. */
  Defer: (url: string): void => void deferred.add(url),

  Hasten(url: string): void {
    if (!deferred.delete(url)) return;
    for (const path of FilesOf(url)) {
      const job = later.Take(path);
      if (job) awaited.Add(job);
    }
  },

  /** The line is busy: whatever else it carries is late. */
  IsReceiving: (): boolean => ToolBase.GetTimer() - heard < 1000,

  /** How much of some files is on this machine, from 0 to 1. */
  ShareOf(paths: readonly string[]): number {
    const Share = (path: string) =>
      waiting.has(StoragePath(path)) ? (arrived.get(path) ?? 0) : Number(files.exists(path));
    return GameConfig.isWebMode ? paths.reduce((sum, path) => sum + Share(path), 0) / paths.length : 1;
  },

  /** Its server has yet to make it, and others wait for the same machine. */
  IsUnmade: (path: string): boolean => version.Get(path) === 0,

  /** It tells what is current, so it is fetched at every start; the last one serves while there is no server. */
  InitVersion(): void {
    files.addSearchPath(GameConfig.downloadPath, true);
    log(`InitVersion SearchPath --> ${JSON.stringify(files.searchPaths)}`);
    untilListed = [];
    ReadKnown((known) =>
      FetchList((bytes) => {
        const current = bytes && Read(bytes);
        if (current) {
          RemoveOutdated(known, current);
          // Only now, or after a breakdown in between the old copies would pass for new ones.
          files.write(StoragePath(listFile), bytes);
        }
        version.Clear();
        for (const [path, { size }] of current ?? known ?? []) version.Put(path, size);
        const callbacks = untilListed!;
        untilListed = null;
        CallAll(callbacks);
      }),
    );
  },

  /** What can't be read is as good as missing: it will be fetched again. Tells whether there was a copy of ours. */
  Discard(path: string): boolean {
    const isKept = GameConfig.isWebMode && files.writtenSize(StoragePath(path)) >= 0;
    if (isKept) files.remove(StoragePath(path));
    return isKept;
  },

  /** As `LoadCdnFile`, for whoever can say that the copy is unreadable: he gets another, once, before he has to give up. */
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

  /** Has files on the machine before they are needed, one after the other. */
  Foresee([path, ...others]: readonly string[], done = () => {}): void {
    if (path) WebFiles.LoadCdnFile(path, () => WebFiles.Foresee(others, done), true);
    else done();
  },

  /** Calls back once the local copy is as good as it gets: at once where nothing has to be looked at. */
  LoadCdnFile(path: string, callback: () => void, isLater = false): void {
    if (!GameConfig.isWebMode) callback();
    else if (untilListed) untilListed.push(() => WebFiles.LoadCdnFile(path, callback, isLater));
    else if (!files.exists(path)) Fetch(path, callback, isLater);
    else if (!version.Get(path)) callback();
    else
      TimeTaskMgr.AddTask(
        TimeTaskMgr.SINGLE_PRIORITY,
        () => {
          if (files.size(path) === version.Get(path)) callback();
          else Fetch(path, callback, isLater);
        },
        null,
        null,
        0,
        fileTask,
      );
  },
};
