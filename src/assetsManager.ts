import { download } from '#platform/download';
import { files, isInside } from '#platform/files';
import { httpGet } from '#platform/http';
import { logError } from '#platform/log';
import { post } from '#platform/mailbox';
import { isSigned } from '#platform/signature';

/** What an update brings: every file with its size and digest. */
export interface Manifest {
  version: string;
  files: Record<string, [size: number, digest: string]>;
}

export type UpdateEvent =
  | { kind: 'noLocalManifest' | 'manifestDownloadFailed' | 'manifestParseFailed' | 'newVersion' | 'upToDate' }
  | { kind: 'finished' | 'failed' }
  | { kind: 'progress'; received: number; total: number; message?: string }
  | { kind: 'assetError'; asset: string; message: string };

export const manifestFile = 'project.manifest';
const tempFolder = 'update_temp';

/** The list is trusted for what it signs, or for the road that it came by. */
async function readManifest(text: string, key: string, isSecure: boolean): Promise<Manifest> {
  const { payload, signature } = JSON.parse(text) as { payload: string; signature: string };
  if (key ? !(await isSigned(payload, signature, key)) : !isSecure) throw new Error('the update list is not signed');
  const manifest = JSON.parse(payload) as Manifest;
  const outside = Object.keys(manifest.files).find((path) => !isInside(path));
  if (outside) throw new Error(`the update list names a path outside the folder: ${outside}`);
  return manifest;
}

/** Compares what is installed with what the content server has, and brings over the difference. */
export class AssetsManager {
  maxConcurrent = 16;
  local: Manifest | null = null;
  private remote: Manifest | null = null;
  private remoteText = '';
  private waiting: string[] = [];
  private failures: string[] = [];
  private running = 0;
  private total = 0;
  private readonly received = new Map<string, number>();
  private isReleased = false;

  constructor(
    private readonly storagePath: string,
    private readonly remoteBase: string,
    private readonly key: string,
    private readonly tell: (event: UpdateEvent) => void,
    private readonly compare: (first: string, second: string) => number,
  ) {}

  private emit(event: UpdateEvent): void {
    if (!this.isReleased) this.tell(event);
  }

  /** The list of what is installed, found along the search paths; it was verified when it came. */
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

  checkUpdate(): void {
    if (!this.local) {
      this.emit({ kind: 'noLocalManifest' });
      return;
    }
    httpGet(
      this.remoteBase + manifestFile,
      { timeout: 10 },
      (status, text) => {
        if (status !== 200) {
          this.emit({ kind: 'manifestDownloadFailed' });
          return;
        }
        readManifest(text, this.key, this.remoteBase.startsWith('https:')).then(
          (manifest) => {
            this.remote = manifest;
            this.remoteText = text;
            const isNewer = this.compare(this.local!.version, manifest.version) < 0;
            post(() => this.emit({ kind: isNewer ? 'newVersion' : 'upToDate' }));
          },
          (error) => {
            logError(`update: ${error.message}`);
            post(() => this.emit({ kind: 'manifestParseFailed' }));
          },
        );
      },
      (reason) => {
        logError(`update: ${reason}`);
        this.emit({ kind: 'manifestDownloadFailed' });
      },
    );
  }

  /** Fetches what differs beside the files in use; only a whole update takes their place. */
  update(): void {
    const { local, remote } = this;
    this.waiting = Object.entries(remote!.files)
      .filter(([path, [, digest]]) => local!.files[path]?.[1] !== digest)
      .map(([path]) => path);
    this.total = this.waiting.reduce((sum, path) => sum + remote!.files[path][0], 0);
    this.received.clear();
    // What an earlier update left there could belong to another version.
    files.remove(tempFolder);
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
    const [size, digest] = this.remote!.files[path];
    this.running++;
    const ended = () => {
      this.running--;
      this.next();
    };
    download(this.remoteBase + path.split('/').map(encodeURIComponent).join('/'), `${tempFolder}/${path}`, {
      digest,
      progress: (received) => this.progress(path, received),
      done: () => {
        this.progress(path, size, path);
        ended();
      },
      fail: (message) => {
        this.received.delete(path);
        this.failures.push(path);
        this.emit({ kind: 'assetError', asset: path, message });
        ended();
      },
    });
  }

  private progress(path: string, bytes: number, message?: string): void {
    this.received.set(path, bytes);
    let received = 0;
    for (const part of this.received.values()) received += part;
    this.emit({ kind: 'progress', received, total: this.total, message });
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
    const list = `${tempFolder}/${manifestFile}`;
    const merge = () =>
      files.merge(tempFolder, this.storagePath.replace(/\/+$/, ''), () => this.emit({ kind: 'finished' }), failed);
    files.write(list, this.remoteText, merge, failed);
  }

  release(): void {
    this.isReleased = true;
    this.waiting = [];
  }
}
