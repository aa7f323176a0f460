import { HashMap } from '#engine/common/hashMap';
import { Inflate } from '#engine/net/inflate';
import { Utf8ArrayToStr } from '#engine/net/utf8';
import { Fq } from '#engine/tool/fq';
import { TimeTaskMgr } from '#engine/utils/timeTaskMgr';
import { download } from '#platform/download';
import { files, isInside } from '#platform/files';
import { log, logError } from '#platform/log';
import { GameConfig } from '../../gameConfig';

/** Not a scene's task: a map change must not drop it, or a load would never be answered. */
const fileTask = 2;
const tasksAtOnce = 8;
const timeout = 20;
/** The list is small, and everything waits for it. */
const listTimeout = 5;
const listFile = 'updatelisthash.res';

type Tree = { [name: string]: Tree | string | number };

const version = new HashMap<string | number>();
const waiting = new Map<string, (() => void)[]>();
const queue: (() => void)[] = [];
let running = 0;
/** What was asked for before the list had come: an old copy must not pass for a current one. */
let untilListed: (() => void)[] | null = null;

function AddVersions(tree: Tree, folder: string): void {
  for (const [name, value] of Object.entries(tree))
    if (typeof value === 'object' && value) AddVersions(value, `${folder}${name}/`);
    else version.Put(folder + name, value as string | number);
}

const StoragePath = (path: string) => GameConfig.downloadPath + path;

function Next(): void {
  while (running < tasksAtOnce && queue.length) {
    running++;
    queue.shift()!();
  }
}

/** Fetches one file into the download folder; whoever waits for it goes on, whether it came or not. */
function Fetch(path: string, callback: () => void): void {
  const storagePath = StoragePath(path);
  const others = waiting.get(storagePath);
  if (others) {
    others.push(callback);
    return;
  }
  if (!isInside(storagePath)) {
    logError(`a file outside the download folder was asked for: ${path}`);
    callback();
    return;
  }
  waiting.set(storagePath, [callback]);
  const Ended = () => {
    running--;
    const callbacks = waiting.get(storagePath) ?? [];
    waiting.delete(storagePath);
    for (const call of callbacks) call();
    Next();
  };
  queue.push(() => {
    const url = GameConfig.WEB_CDN_URL + path.split('/').map(encodeURIComponent).join('/');
    download(url, storagePath, {
      timeout: path === listFile ? listTimeout : timeout,
      done: Ended,
      fail: (reason) => {
        Fq.Error(`${url}  down error:${reason}`);
        Ended();
      },
    });
  });
  Next();
}

/** The micro-client's files: each is fetched when it is first needed, and again when the server's has another size. */
export const WebFiles = {
  InitVersion(): void {
    files.addSearchPath(GameConfig.downloadPath.replace(/\/$/, ''), true);
    log(`InitVersion SearchPath --> ${JSON.stringify(files.searchPaths)}`);
    untilListed = [];
    const Listed = () => {
      const calls = untilListed ?? [];
      untilListed = null;
      for (const call of calls) call();
    };
    // It tells what is current, so it is fetched at every start; the last one serves while there is no server.
    Fetch(listFile, () =>
      files.readBytes(
        listFile,
        (bytes) => {
          try {
            AddVersions(JSON.parse(Utf8ArrayToStr(Inflate(bytes))), '');
          } catch (error) {
            Fq.Error(`Version Map md5 Error: ${error}`);
          }
          Listed();
        },
        (reason) => {
          Fq.Error(`Version Map md5 Error: ${reason}`);
          Listed();
        },
      ),
    );
  },

  /** Calls back once the local copy is as good as it gets: at once where nothing has to be looked at. */
  LoadCdnFile(path: string, callback: () => void): void {
    if (!GameConfig.isWebMode) callback();
    else if (untilListed) untilListed.push(() => WebFiles.LoadCdnFile(path, callback));
    else if (!files.exists(path)) Fetch(path, callback);
    else if (!version.Get(path)) callback();
    else
      TimeTaskMgr.AddTask(
        TimeTaskMgr.SINGLE_PRIORITY,
        () => {
          if (files.size(path) === Number(version.Get(path))) callback();
          else Fetch(path, callback);
        },
        null,
        null,
        0,
        fileTask,
      );
  },

  /** For tests and developers. */
  _version: version,
};
