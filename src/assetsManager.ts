import { post } from '#platform/callbackQueue';
import { download } from '#platform/download';
import { files, isInside } from '#platform/files';
import { httpGet } from '#platform/http';
import { logError } from '#platform/log';
import { isSigned } from '#platform/signature';

/** What an installed client is made of: every file with its size and its SHA-256. */
export interface Manifest {
  version: string;
  /** Holds the files on the content server, and ends with a slash. Without it they lie beside the manifest. */
  folder?: string;
  /** The oldest version of the host that can run this program. */
  needsHost?: number;
  files: Record<string, [size: number, digest: string]>;
}

export type UpdateEvent =
  | { kind: 'manifestDownloadFailed' | 'manifestParseFailed' | 'newVersion' | 'upToDate' | 'hostTooOld' }
  | { kind: 'finished' | 'failed' }
  | { kind: 'progress'; received: number; total: number; message?: string }
  | { kind: 'assetError'; asset: string; message: string };

export interface UpdateSource {
  /** Where the content server keeps the manifest and its files. */
  url: string;
  /** The publisher's key. */
  key: string;
  hostVersion: number;
}

export const manifestFile = 'project.manifest';
/** Where an update gathers until it is whole. */
export const tempFolder = 'update_temp';

/** The manifest is trusted for its signature; without a key, for the road that it came by. */
async function readManifest(text: string, { url, key }: UpdateSource): Promise<Manifest> {
  const { payload, signature } = JSON.parse(text) as { payload: string; signature: string };
  if (key ? !(await isSigned(payload, signature, key)) : !url.startsWith('https:'))
    throw new Error('nobody vouches for the manifest');
  const manifest = JSON.parse(payload) as Manifest;
  if (typeof manifest.version !== 'string') throw new Error('the manifest has no version');
  if (manifest.folder && !isInside(manifest.folder))
    throw new Error(`the manifest names the folder ${manifest.folder}`);
  for (const [path, [size, digest]] of Object.entries(manifest.files)) {
    if (!isInside(path)) throw new Error(`the manifest names a path outside the folder: ${path}`);
    if (!(size >= 0) || !/^[0-9a-f]{64}$/.test(digest)) throw new Error(`the manifest has no digest for ${path}`);
  }
  return manifest;
}

/** Compares what is installed with what the content server has, and brings over the difference. */
export class AssetsManager {
  /** In seconds. */
  static manifestTimeout = 10;
  maxConcurrent = 16;
  local: Manifest | null = null;
  private remote!: Manifest;
  private remoteText = '';
  private waiting: string[] = [];
  private failures: string[] = [];
  private running = 0;
  private total = 0;
  private received = 0;
  /** Of the files that are on their way. */
  private readonly parts = new Map<string, number>();
  private isReleased = false;

  constructor(
    private readonly storageFolder: string,
    private readonly source: UpdateSource,
    private readonly tell: (event: UpdateEvent) => void,
    private readonly compare: (first: string, second: string) => number,
  ) {}

  private emit(event: UpdateEvent): void {
    if (!this.isReleased) this.tell(event);
  }

  /** The manifest of what is installed, found along the search paths; it was checked when it came. */
  loadLocalManifest(done: (manifest: Manifest | null) => void): void {
    files.readText(manifestFile, (text) => {
      try {
        this.local = JSON.parse(JSON.parse(text).payload);
      } catch {
        this.local = null;
      }
      done(this.local);
    });
  }

  /** Needs the local manifest. */
  checkUpdate(): void {
    const { source } = this;
    const failed = (kind: 'manifestDownloadFailed' | 'manifestParseFailed', reason: string) => {
      logError(`update: ${source.url}${manifestFile}: ${reason}`);
      this.emit({ kind });
    };
    httpGet(
      source.url + manifestFile,
      { timeout: AssetsManager.manifestTimeout },
      (status, text) => {
        if (status !== 200) failed('manifestDownloadFailed', String(status));
        else
          readManifest(text, source).then(
            (manifest) =>
              post(() => {
                this.remote = manifest;
                this.remoteText = text;
                const isNewer = this.compare(this.local!.version, manifest.version) < 0;
                const canRun = source.hostVersion >= (manifest.needsHost ?? 0);
                this.emit({ kind: !isNewer ? 'upToDate' : canRun ? 'newVersion' : 'hostTooOld' });
              }),
            (error) => post(() => failed('manifestParseFailed', error.message)),
          );
      },
      (reason) => failed('manifestDownloadFailed', reason),
    );
  }

  /** Gathers what differs beside the files in use; only a whole update takes their place. */
  update(): void {
    const isChanged = (path: string) => this.local!.files[path]?.[1] !== this.remote.files[path][1];
    const paths = Object.keys(this.remote.files);
    this.waiting = paths.filter(isChanged);
    this.total = this.waiting.reduce((sum, path) => sum + this.remote.files[path][0], 0);
    this.received = 0;
    // An update that was broken off goes on from there: a file that has its digest already is not fetched again. What
    // only the broken one would have brought has to go.
    for (const path of paths)
      if (!isChanged(path) && files.writtenSize(`${tempFolder}/${path}`) >= 0) files.remove(`${tempFolder}/${path}`);
    this.next();
  }

  downloadFailedAssets(): void {
    this.waiting = this.failures;
    this.failures = [];
    this.next();
  }

  private next(): void {
    while (this.running < this.maxConcurrent && this.waiting.length) this.fetch(this.waiting.shift()!);
    if (this.running === 0 && !this.isReleased) this.ended();
  }

  private fetch(path: string): void {
    const { folder = '', files } = this.remote;
    const [size, digest] = files[path];
    const url = this.source.url + folder + path.split('/').map(encodeURIComponent).join('/');
    this.running++;
    const ended = () => {
      this.running--;
      this.next();
    };
    download(url, `${tempFolder}/${path}`, {
      digest,
      progress: (received) => this.progress(path, received),
      done: () => {
        this.progress(path, size, path);
        this.parts.delete(path);
        ended();
      },
      fail: (message) => {
        this.progress(path, 0);
        this.failures.push(path);
        this.emit({ kind: 'assetError', asset: path, message });
        ended();
      },
    });
  }

  private progress(path: string, bytes: number, message?: string): void {
    this.received += bytes - (this.parts.get(path) ?? 0);
    this.parts.set(path, bytes);
    this.emit({ kind: 'progress', received: this.received, total: this.total, message });
  }

  private ended(): void {
    if (this.failures.length) {
      this.emit({ kind: 'failed' });
      return;
    }
    const failed = (reason: string) => {
      logError(`update: ${reason}`);
      this.emit({ kind: 'failed' });
    };
    const merge = () => files.merge(tempFolder, this.storageFolder, () => this.emit({ kind: 'finished' }), failed);
    files.write(`${tempFolder}/${manifestFile}`, this.remoteText, merge, failed);
  }

  /** Tells nothing more, and begins no further downloads. */
  release(): void {
    this.isReleased = true;
    this.waiting = [];
  }
}
