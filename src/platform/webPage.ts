import type { DownloadRequest, HostServices, OutsideRequest, StartValues } from './hostProtocol';

type Progress = (received: number, total: number) => void;
type Services = {
  [Name in keyof HostServices]?: (
    progress: Progress,
    ...args: Parameters<HostServices[Name]>
  ) => ReturnType<HostServices[Name]> | Promise<ReturnType<HostServices[Name]>>;
};

/** A new file that isn't read within this time stays only in the browser's cache. */
const maxUnreadMs = 30_000;

const readJson = async (url: string) => (await fetch(url)).json();

async function request({ url, type, timeout = 10, ...options }: OutsideRequest) {
  const headers: HeadersInit = type ? { 'content-type': type } : {};
  const answer = await fetch(url, { ...options, headers, signal: AbortSignal.timeout(timeout * 1000) });
  return { status: answer.status, text: await answer.text() };
}

/**
 * A page from a web server, which has no host beside it: the browser itself keeps its values, and its cache the
 * downloaded files. Program, content and relay have their addresses below that of the page.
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
  private reportUrl = '';

  constructor(readonly programUrl: string) {}

  private below(path: string): URL {
    return new URL(path || '.', location.href);
  }

  async open(): Promise<StartValues> {
    const [settings, { payload }] = await Promise.all(
      ['settings.json', 'project.manifest'].map((file) => readJson(this.programUrl + file)),
    );
    const { version, files } = JSON.parse(payload) as { version: string; files: Record<string, [number, string]> };
    this.reportUrl = settings.REPORT_URL ?? '';
    if (settings.isListInstalled)
      for (const [path, [, digest]] of Object.entries(files))
        if (path.startsWith('res/')) this.digests.set(path, digest);
    return {
      hostVersion: 0,
      // Nothing is installed: the server's page is always the current one.
      settings: { ...settings, isNative: false, WEB_CDN_URL: this.below('files/').href },
      storage: this.savedValues(),
      files: {},
      program: Object.fromEntries(Object.entries(files).map(([path, [size]]) => [path, size])),
      version,
    };
  }

  private savedValues(): Record<string, string> {
    const own = Object.entries({ ...localStorage }).filter(([key]) => key.startsWith(this.keyStart));
    return Object.fromEntries(own.map(([key, value]) => [key.slice(this.keyStart.length), value]));
  }

  private readonly services: Services = {
    store: (_, key, value) => {
      if (value === null) localStorage.removeItem(this.keyStart + key);
      else localStorage.setItem(this.keyStart + key, value);
    },
    remove: (_, path) => {
      if (this.urls.delete(path)) this.removedPaths.add(path);
    },
    searchIn() {},
    request: (_, what) => request(what),
    download: (progress, what) => this.download(what, progress),
    report: (_, fault) => {
      if (this.reportUrl) void fetch(this.reportUrl, { method: 'POST', mode: 'no-cors', keepalive: true, body: fault });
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
  private async download({ url, path, digest, timeout = 30 }: DownloadRequest, progress: Progress): Promise<number> {
    const controller = new AbortController();
    const startTimer = () => setTimeout(() => controller.abort(new Error('timeout')), timeout * 1000);
    let timer = startTimer();
    try {
      // An address with a digest never gets another content.
      const cache = this.removedPaths.delete(path) ? 'reload' : digest ? 'force-cache' : 'no-cache';
      const answer = await fetch(url, { cache, signal: controller.signal });
      if (!answer.ok) throw new Error(`${answer.status} ${answer.statusText}`.trim());
      const total = Number(answer.headers.get('content-length'));
      const reader = answer.body!.getReader();
      const parts: BlobPart[] = [];
      let received = 0;
      for (let part = await reader.read(); !part.done; part = await reader.read()) {
        clearTimeout(timer);
        timer = startTimer();
        parts.push(part.value);
        received += part.value.length;
        progress(received, total);
      }
      this.urls.set(path, url);
      this.unreadFiles.set(url, new Blob(parts));
      setTimeout(() => this.unreadFiles.delete(url), maxUnreadMs);
      return received;
    } finally {
      clearTimeout(timer);
    }
  }

  urlOfInstalled(path: string): string {
    const digest = this.digests.get(path);
    return digest ? this.below(`files/${digest}${path.slice(path.lastIndexOf('.'))}`).href : this.programUrl + path;
  }

  urlOfDownloaded(path: string): string {
    return this.urls.get(path)!;
  }

  async read(url: string): Promise<Response> {
    const file = this.unreadFiles.get(url);
    this.unreadFiles.delete(url);
    // Whatever the server says of caching: an outdated file is downloaded again before it is read.
    return file ? new Response(file) : fetch(url, { cache: 'force-cache' });
  }

  /** The relay, which leads to a game server if it knows its address. */
  relayUrl(address: string, port: number): string {
    const url = this.below('relay');
    url.protocol = url.protocol.replace('http', 'ws');
    url.search = String(new URLSearchParams({ token: `${address}:${port}` }));
    return url.href;
  }

  async reloadIfOutdated(): Promise<void> {
    const page = await fetch(location.href, { cache: 'no-cache' }).then(
      (answer) => answer.text(),
      () => '',
    );
    const [, folder] = /<base href="([^"]+)"/.exec(page) ?? [];
    if (folder && this.below(folder).href !== this.programUrl) location.reload();
  }
}

const base = globalThis.document?.querySelector('base');

/** Null beside a host. Only a web server's page has its program in another folder. */
export const webPage = base ? new WebPage(base.href) : null;

/** Reads a file at its address from `files.urlOf`. */
export const fetchFile = (url: string): Promise<Response> => webPage?.read(url) ?? fetch(url);
