/** Grows when pages come to need something of the host that older hosts lack: updates replace the page, never the host. */
export const hostVersion = 1;

/** What the host tells a page as soon as it is connected. */
export interface StartValues {
  hostVersion: number;
  /** Servers, addresses and modes: those that came with the program, and those of this start. */
  settings: Record<string, any>;
  storage: Record<string, string>;
  /** Sizes of the files in the writable folder, and of those installed with the program. */
  files: Record<string, number>;
  program: Record<string, number>;
  /** The version of the page's program. */
  version: string;
}

export interface OutsideRequest {
  url: string;
  method?: 'GET' | 'POST';
  body?: string;
  /** The body's content type. */
  type?: string;
  /** Seconds for the whole answer. */
  timeout?: number;
}

export interface DownloadRequest {
  url: string;
  path: string;
  /** Seconds without any data. */
  timeout?: number;
  /** SHA-256 that the file must have, in hexadecimal digits. */
  digest?: string;
}

/**
 * What a page may ask of the host, and what it is answered. An updated page runs on the host that was installed before
 * it: services are only added, and a page copes without a new one.
 */
export interface HostServices {
  store(key: string, value: string | null): void;
  /** Writes the content of the request to a file in the writable folder. Returns its size in bytes. */
  write(path: string): number;
  remove(path: string): void;
  createFolder(path: string): void;
  /**
   * Moves the files of one folder over those of another. Returns the sizes of all files in the writable folder, by
   * path.
   */
  merge(from: string, into: string): Record<string, number>;
  searchIn(folders: readonly string[]): void;
  request(what: OutsideRequest): { status: number; text: string };
  /** Answers the size. */
  download(what: DownloadRequest): number;
  /**
   * Writes a fault of the page to the log, and sends it to the publisher if there is an address for it. With `isLogOnly`
   * it isn't sent.
   */
  report(fault: string, isLogOnly?: boolean): void;
}

/**
 * Messages are sent as JSON text. A binary message is an id of 32 bits, lowest byte first, and the bytes for the socket
 * with that id. With id 0 it is a request with content: the length of its JSON text in 32 bits, the text, and the
 * content.
 */
export type ToHost =
  | { id: number; ask: keyof HostServices; with: unknown[] }
  | { id: number; connect: [address: string, port: number, timeout: number] }
  | { id: number; close: true };

export type ToPage =
  | { id: number; answer: unknown }
  | { id: number; failure: string }
  | { id: number; progress: [received: number, total: number] }
  | { id: number; event: 'connect' | 'disconnect' | 'error'; reason?: string }
  /** The server has taken this many bytes. */
  | { id: number; taken: number };

/** A page sends at most this much before the server has taken it; the rest waits in the page. */
export const maxBytesUnderway = 1 << 20;
