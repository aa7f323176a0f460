import { files } from './files';
import { callHost } from './hostLink';

export interface DownloadOptions {
  done: (size: number) => void;
  fail: (reason: string) => void;
  progress?: (received: number, total: number) => void;
  /** Seconds without any data. */
  timeout?: number;
  /** SHA-256 that the file must have. */
  digest?: string;
}

/** Fetches a file into the writable folder: whole, or not at all. An HTTP error is a failure, never a file. */
export function download(
  url: string,
  path: string,
  { done, fail, progress, ...requestOptions }: DownloadOptions,
): void {
  const onWritten = (size: number) => {
    files.noteWritten(path, size);
    done(size);
  };
  callHost('download', [{ url, path, ...requestOptions }], { done: onWritten, fail, progress });
}
