import { post } from '#platform/callbackQueue';
import { download } from '#platform/download';
import { files, isInside } from '#platform/files';
import { httpGet } from '#platform/http';
import { logError } from '#platform/log';
import { isSigned } from '#platform/signature';

/** The list of an installed client's files, with their sizes and SHA-256 digests. */
export interface Manifest {
  version: string;
  /** The folder with the files on the content server, ending with a slash. Without it they are beside the manifest. */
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
  /** The address of the manifest and its files. */
  url: string;
  /** The publisher's public key. */
  key: string;
  hostVersion: number;
}

export const manifestFile = 'project.manifest';
/** Downloaded files stay in this folder until the update is complete. */
export const tempFolder = 'update_temp';

/** Checks and parses a manifest. Without a key, only one that came over HTTPS is trusted. */
async function readManifest(text: string, { url, key }: UpdateSource): Promise<Manifest> {
  // While the publisher changes the key, the old and the new one have both signed it.
  const { payload, signatures } = JSON.parse(text) as { payload: string; signatures: string[] };
  const isTrusted = key
    ? (await Promise.all(signatures.map((signature) => isSigned(payload, signature, key)))).includes(true)
    : url.startsWith('https:');
  if (!isTrusted) throw new Error('the manifest is neither signed nor from HTTPS');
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

/** Updates an installed client: compares its manifest with the content server's, and downloads what differs. */
export class AssetsManager {
  /** In seconds. */
  static manifestTimeoutSeconds = 10;
  maxConcurrentDownloads = 16;
  localManifest: Manifest | null = null;
  private remoteManifest!: Manifest;
  private remoteManifestText = '';
  private waitingPaths: string[] = [];
  private failedPaths: string[] = [];
  private activeDownloads = 0;
  private totalBytes = 0;
  private receivedBytes = 0;
  /** Received bytes of each file that is being downloaded. */
  private readonly receivedByPath = new Map<string, number>();
  private isReleased = false;

  constructor(
    private readonly storageFolder: string,
    private readonly source: UpdateSource,
    private readonly onEvent: (event: UpdateEvent) => void,
    private readonly compareVersions: (first: string, second: string) => number,
  ) {}

  private emit(event: UpdateEvent): void {
    if (!this.isReleased) this.onEvent(event);
  }

  /** Loads the manifest of the installed files. Its signature was checked when it was downloaded. */
  loadLocalManifest(done: (manifest: Manifest | null) => void): void {
    files.readText(manifestFile, (text) => {
      try {
        this.localManifest = JSON.parse(JSON.parse(text).payload);
      } catch {
        this.localManifest = null;
      }
      done(this.localManifest);
    });
  }

  /** Compares the versions. The local manifest must be loaded. */
  checkUpdate(): void {
    const { source } = this;
    const reportFailure = (kind: 'manifestDownloadFailed' | 'manifestParseFailed', reason: string) => {
      logError(`update: ${source.url}${manifestFile}: ${reason}`);
      this.emit({ kind });
    };
    httpGet(
      source.url + manifestFile,
      { timeout: AssetsManager.manifestTimeoutSeconds },
      (status, text) => {
        if (status !== 200) reportFailure('manifestDownloadFailed', String(status));
        else
          readManifest(text, source).then(
            (manifest) =>
              post(() => {
                this.remoteManifest = manifest;
                this.remoteManifestText = text;
                const isNewer = this.compareVersions(this.localManifest!.version, manifest.version) < 0;
                const canRun = source.hostVersion >= (manifest.needsHost ?? 0);
                this.emit({ kind: !isNewer ? 'upToDate' : canRun ? 'newVersion' : 'hostTooOld' });
              }),
            (error) => post(() => reportFailure('manifestParseFailed', error.message)),
          );
      },
      (reason) => reportFailure('manifestDownloadFailed', reason),
    );
  }

  /**
   * Downloads the changed files into a temporary folder. They replace the installed ones only when all are complete.
   */
  update(): void {
    const isChanged = (path: string) => this.localManifest!.files[path]?.[1] !== this.remoteManifest.files[path][1];
    const paths = Object.keys(this.remoteManifest.files);
    this.waitingPaths = paths.filter(isChanged);
    this.totalBytes = this.waitingPaths.reduce((sum, path) => sum + this.remoteManifest.files[path][0], 0);
    this.receivedBytes = 0;
    // Continues an interrupted update: files with the right digest aren't downloaded again. Files that only the
    // interrupted update contained are deleted.
    for (const path of paths)
      if (!isChanged(path) && files.writtenSize(`${tempFolder}/${path}`) >= 0) files.remove(`${tempFolder}/${path}`);
    this.startDownloads();
  }

  downloadFailedAssets(): void {
    this.waitingPaths = this.failedPaths;
    this.failedPaths = [];
    this.startDownloads();
  }

  private startDownloads(): void {
    while (this.activeDownloads < this.maxConcurrentDownloads && this.waitingPaths.length)
      this.downloadFile(this.waitingPaths.shift()!);
    if (this.activeDownloads === 0 && !this.isReleased) this.finishUpdate();
  }

  private downloadFile(path: string): void {
    const { folder = '', files } = this.remoteManifest;
    const [size, digest] = files[path];
    const url = this.source.url + folder + path.split('/').map(encodeURIComponent).join('/');
    this.activeDownloads++;
    const onDownloadEnded = () => {
      this.activeDownloads--;
      this.startDownloads();
    };
    download(url, `${tempFolder}/${path}`, {
      digest,
      progress: (received) => this.setReceived(path, received),
      done: () => {
        this.setReceived(path, size, path);
        this.receivedByPath.delete(path);
        onDownloadEnded();
      },
      fail: (message) => {
        this.setReceived(path, 0);
        this.failedPaths.push(path);
        this.emit({ kind: 'assetError', asset: path, message });
        onDownloadEnded();
      },
    });
  }

  private setReceived(path: string, bytes: number, message?: string): void {
    this.receivedBytes += bytes - (this.receivedByPath.get(path) ?? 0);
    this.receivedByPath.set(path, bytes);
    this.emit({ kind: 'progress', received: this.receivedBytes, total: this.totalBytes, message });
  }

  private finishUpdate(): void {
    if (this.failedPaths.length) {
      this.emit({ kind: 'failed' });
      return;
    }
    const reportFailure = (reason: string) => {
      logError(`update: ${reason}`);
      this.emit({ kind: 'failed' });
    };
    const mergeFiles = () =>
      files.merge(tempFolder, this.storageFolder, () => this.emit({ kind: 'finished' }), reportFailure);
    files.write(`${tempFolder}/${manifestFile}`, this.remoteManifestText, mergeFiles, reportFailure);
  }

  /** Stops: no more events, and no further downloads. */
  release(): void {
    this.isReleased = true;
    this.waitingPaths = [];
  }
}
