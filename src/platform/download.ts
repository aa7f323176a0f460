import { files } from './files';
import { service } from './hostLink';
import { post } from './mailbox';

export interface DownloadOptions {
  done: (size: number) => void;
  fail: (reason: string) => void;
  progress?: (received: number, total: number) => void;
  /** Seconds without a byte. */
  timeout?: number;
  /** SHA-256 that the file must have. */
  digest?: string;
}

/** Fetches a file into the writable folder: whole, or not at all. */
export function download(url: string, path: string, { done, fail, progress, ...wanted }: DownloadOptions): void {
  run({ url, path, ...wanted }, progress)
    .then((size) => {
      files.noteWritten(path, size);
      post(() => done(size));
    })
    .catch((error) => post(() => fail(String(error.message))));
}

async function run(wanted: { url: string; path: string }, progress: DownloadOptions['progress']): Promise<number> {
  const answer = await service('POST', 'download', {}, JSON.stringify(wanted));
  const reader = answer.body!.pipeThrough(new TextDecoderStream()).getReader();
  let rest = '';
  for (;;) {
    const { done, value } = await reader.read();
    if (done) throw new Error(`the host broke off ${wanted.url}`);
    const lines = (rest + value).split('\n');
    rest = lines.pop()!;
    for (const line of lines) {
      const { size, failure, received, total } = JSON.parse(line);
      if (failure !== undefined) throw new Error(failure);
      if (size !== undefined) return size;
      if (progress) post(() => progress(received, total));
    }
  }
}
