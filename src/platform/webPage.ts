import type { DownloadRequest, HostServices, OutsideRequest, StartValues } from './hostProtocol';

type Progress = (received: number, total: number) => void;
type Services = {
  [Name in keyof HostServices]?: (
    progress: Progress,
    ...args: Parameters<HostServices[Name]>
  ) => ReturnType<HostServices[Name]> | Promise<ReturnType<HostServices[Name]>>;
};

/** A later answer would reload the page while the player types the password. */
const maxVersionCheckMs = 3000;
/** A new file that isn't read within this time stays only in the browser's cache. */
const maxUnreadMs = 30_000;
/** Before the page is loaded anew, its web server must answer within this time. */
const reloadCheckSeconds = 10;
const reloadRetryMs = 1000;

/** The browser's storage for pages; null where it is blocked, as cookies are. */
export function browserStorage(name: 'localStorage' | 'sessionStorage'): Storage | null {
  try {
    return globalThis[name] ?? null;
  } catch {
    return null;
  }
}

/** The folder of all content if it isn't beside the page, but on a content server of another name. */
export function outsideContentUrl({ CDN_URL, WEB_CDN_URL }: Record<string, any>): string | undefined {
  return WEB_CDN_URL && new URL(WEB_CDN_URL).origin !== new URL(CDN_URL).origin ? WEB_CDN_URL : undefined;
}

/** Fetches a file. An error that the browser has cached isn't returned: it would outlast the server's failure. */
async function fetchCached(url: string, options: RequestInit): Promise<Response> {
  const answer = await fetch(url, options);
  return answer.ok || options.cache !== 'force-cache' ? answer : fetch(url, { ...options, cache: 'reload' });
}

interface FetchOptions {
  cache: RequestCache;
  /** Seconds without any data, of this file or a download. */
  timeout?: number | undefined;
  progress?: Progress;
}

/**
 * When a download has last received data. On a slow connection, a file may wait for long behind others. Files that are
 * only read again don't count: they come from the browser's cache, also without a network.
 */
let lastDownloadAt = 0;

/** Fetches a whole file. Throws an error if the server refuses it or stops sending. */
async function fetchFully(url: string, { cache, timeout = 30, progress }: FetchOptions): Promise<Blob> {
  const controller = new AbortController();
  let lastDataAt = performance.now();
  const abortIfSilent = () => {
    const remainingMs = Math.max(lastDataAt, lastDownloadAt) + timeout * 1000 - performance.now();
    if (remainingMs > 0) timer = setTimeout(abortIfSilent, remainingMs);
    else controller.abort(new Error('timeout'));
  };
  let timer = setTimeout(abortIfSilent, timeout * 1000);
  try {
    const answer = await fetchCached(url, { cache, signal: controller.signal });
    if (!answer.ok) throw new Error(`${answer.status} ${answer.statusText}`.trim());
    const total = Number(answer.headers.get('content-length'));
    const reader = answer.body!.getReader();
    const parts: BlobPart[] = [];
    let received = 0;
    for (let part = await reader.read(); !part.done; part = await reader.read()) {
      lastDataAt = performance.now();
      parts.push(part.value);
      received += part.value.length;
      progress?.(received, total);
    }
    return new Blob(parts);
  } finally {
    clearTimeout(timer);
  }
}

const readJson = async (url: string) => JSON.parse(await (await fetchFully(url, { cache: 'default' })).text());

/**
 * A reloaded page came from the web server, whatever was in the browser's cache. If the browser doesn't tell, the page
 * counts as reloaded: otherwise it might be reloaded without end.
 */
const isReloaded = () =>
  performance.getEntriesByType('navigation').every((entry) => (entry as PerformanceNavigationTiming).type === 'reload');

/** Returns a signal that aborts a request after this time. Browsers of 2022 lack `AbortSignal.timeout`. */
function timeoutSignal(milliseconds: number): AbortSignal {
  const controller = new AbortController();
  setTimeout(() => controller.abort(new Error('timeout')), milliseconds);
  return controller.signal;
}

async function request({ url, type, timeout = 10, ...options }: OutsideRequest) {
  const headers: HeadersInit = type ? { 'content-type': type } : {};
  const answer = await fetch(url, { ...options, headers, signal: timeoutSignal(timeout * 1000) });
  return { status: answer.status, text: await answer.text() };
}

/**
 * A page from a web server, which has no host beside it: the browser itself keeps its values, and its cache the
 * downloaded files. Program, content and relay have their addresses below that of the page, unless the settings name
 * others.
 */
class WebPage {
  /** The addresses of downloaded files, by their paths in the writable folder that a host would have. */
  private readonly urls = new Map<string, string>();
  /** Digests of the installed content, by which the server names the same files: they outlast a new version. */
  private digests = new Map<string, string>();
  /** New files, for their first reader: some browsers' caches don't have them yet, or never will. */
  private readonly unreadFiles = new Map<string, Blob>();
  /** The cache may have a damaged copy of these. */
  private readonly removedPaths = new Set<string>();
  /** Other pages of the same server have values of their own. */
  private readonly keyStart = `${this.below('').pathname} `;
  private contentUrl = this.below('files/').href;
  private reportUrl = '';

  constructor(readonly programUrl: string) {}

  private below(path: string): URL {
    return new URL(path || '.', location.href);
  }

  async open(): Promise<StartValues> {
    if (!isReloaded()) void this.isOutdated().then((isOutdated) => isOutdated && location.reload());
    const [settings, { payload }] = await Promise.all(
      ['settings.json', 'project.manifest'].map((file) => readJson(this.programUrl + file)),
    );
    const { version, files } = JSON.parse(payload) as { version: string; files: Record<string, [number, string]> };
    this.reportUrl = settings.REPORT_URL ?? '';
    this.contentUrl = outsideContentUrl(settings) ?? this.contentUrl;
    if (settings.isListInstalled)
      for (const [path, [, digest]] of Object.entries(files))
        if (path.startsWith('res/')) this.digests.set(path, digest);
    return {
      hostVersion: 0,
      // Nothing is installed: the server's page is always the current one.
      settings: { RELAY_URL: this.relayUrl, ...settings, isNative: false, WEB_CDN_URL: this.contentUrl },
      storage: this.savedValues(),
      files: {},
      program: Object.fromEntries(Object.entries(files).map(([path, [size]]) => [path, size])),
      version,
    };
  }

  private savedValues(): Record<string, string> {
    const own = Object.entries({ ...browserStorage('localStorage') }).filter(([key]) => key.startsWith(this.keyStart));
    return Object.fromEntries(own.map(([key, value]) => [key.slice(this.keyStart.length), value]));
  }

  private readonly services: Services = {
    store: (_, key, value) => {
      const storage = browserStorage('localStorage');
      if (value === null) storage?.removeItem(this.keyStart + key);
      else storage?.setItem(this.keyStart + key, value);
    },
    remove: (_, path) => {
      if (this.urls.delete(path)) this.removedPaths.add(path);
    },
    searchIn() {},
    request: (_, what) => request(what),
    download: (progress, what) => this.download(what, progress),
    report: async (_, fault, isLogOnly) => {
      if (this.reportUrl && !isLogOnly)
        await fetch(this.reportUrl, { method: 'POST', mode: 'no-cors', keepalive: true, body: fault });
    },
  };

  async call<Name extends keyof HostServices>(
    name: Name,
    args: Parameters<HostServices[Name]>,
    progress: Progress,
  ): Promise<ReturnType<HostServices[Name]>> {
    const service = this.services[name];
    if (!service) throw new Error(`only a host can ${name}`);
    return service(progress, ...args);
  }

  /** Fetches a file into the browser's cache, from which it is read after the first time. */
  private async download({ url, path, digest, timeout }: DownloadRequest, progress: Progress): Promise<number> {
    // An address with a digest never gets another content.
    const cache = this.removedPaths.delete(path) ? 'reload' : digest ? 'force-cache' : 'no-cache';
    const file = await fetchFully(url, {
      cache,
      timeout,
      progress(received, total) {
        lastDownloadAt = performance.now();
        progress(received, total);
      },
    });
    this.urls.set(path, url);
    this.unreadFiles.set(url, file);
    setTimeout(() => this.unreadFiles.delete(url), maxUnreadMs);
    return file.size;
  }

  urlOfInstalled(path: string): string {
    const digest = this.digests.get(path);
    return digest ? `${this.contentUrl}${digest}${path.slice(path.lastIndexOf('.'))}` : this.programUrl + path;
  }

  urlOfDownloaded(path: string): string {
    return this.urls.get(path)!;
  }

  async read(url: string): Promise<Response> {
    const file = this.unreadFiles.get(url);
    this.unreadFiles.delete(url);
    // Whatever the server says of caching: an outdated file is downloaded again before it is read.
    return new Response(file ?? (await fetchFully(url, { cache: 'force-cache' })));
  }

  private get relayUrl(): string {
    const url = this.below('relay');
    url.protocol = url.protocol.replace('http', 'ws');
    return url.href;
  }

  /** True if the web server has a newer version of the page by now. */
  async isOutdated(): Promise<boolean> {
    const page = await fetch(location.href, { cache: 'no-cache', signal: timeoutSignal(maxVersionCheckMs) })
      .then((answer) => answer.text())
      .catch(() => '');
    const [, folder] = /<base href="([^"]+)"/.exec(page) ?? [];
    // The folder's name is the version, a date of fixed length.
    return !!folder && this.below(folder).href > this.programUrl;
  }

  private isServerThere(): Promise<boolean> {
    return fetchFully(location.href, { cache: 'no-cache', timeout: reloadCheckSeconds }).then(
      () => true,
      () => false,
    );
  }

  /**
   * Loads the page anew as soon as the web server answers. A phone that wakes has no network for a moment: the browser
   * would replace the game by an error, which an app on the home screen has no button to leave.
   */
  async reload(): Promise<void> {
    while (!(await this.isServerThere())) await new Promise((done) => setTimeout(done, reloadRetryMs));
    location.reload();
  }

  /** Loads the page anew after a failed start. If the network wasn't the cause, it does so only once. */
  async retryStart(): Promise<void> {
    if (!isReloaded() || !(await this.isServerThere())) await this.reload();
  }
}

const base = globalThis.document?.querySelector('base');

/** Null beside a host. Only a web server's page has its program in another folder. */
export const webPage = base ? new WebPage(base.href) : null;

/** Reads a file at its address from `files.urlOf`. */
export const fetchFile = (url: string): Promise<Response> => webPage?.read(url) ?? fetch(url);
