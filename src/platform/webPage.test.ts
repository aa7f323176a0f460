import { expect, test, vi } from 'vitest';

test('a page without a network is loaded anew when its web server answers', async () => {
  vi.useFakeTimers();
  const reload = vi.fn();
  const href = 'https://example.com/game/';
  vi.stubGlobal('document', { querySelector: () => ({ href: `${href}update/1/` }) });
  vi.stubGlobal('location', { href, reload });
  const { webPage } = await import('./webPage');
  const fetchPage = vi.spyOn(globalThis, 'fetch').mockRejectedValue(new TypeError('offline'));
  void webPage!.reload();
  await vi.advanceTimersByTimeAsync(5000);
  expect([fetchPage.mock.calls.length > 1, reload.mock.calls.length]).toEqual([true, 0]);
  fetchPage.mockResolvedValue(new Response('page'));
  await vi.advanceTimersByTimeAsync(5000);
  expect(reload).toHaveBeenCalledOnce();
});

test('a start whose web server stops answering fails, so that it can be tried again', async () => {
  const { webPage } = await import('./webPage');
  vi.spyOn(globalThis, 'fetch').mockImplementation(
    (_, options) =>
      new Promise((_, fail) => options?.signal?.addEventListener('abort', () => fail(options.signal!.reason))),
  );
  const onFailed = vi.fn();
  webPage!.open().catch(onFailed);
  await vi.advanceTimersByTimeAsync(60_000);
  expect(onFailed).toHaveBeenCalledOnce();
});

test('a file that waits on a slow connection while others arrive isn’t given up', async () => {
  const { webPage } = await import('./webPage');
  const picture = new ReadableStream({
    async pull(stream) {
      await new Promise((done) => setTimeout(done, 5000));
      stream.enqueue(new Uint8Array(1));
    },
  });
  vi.spyOn(globalThis, 'fetch').mockImplementation(async (url, options) => {
    if (url === 'picture') return new Response(picture);
    return new Promise((done, fail) => {
      options!.signal!.addEventListener('abort', () => fail(options!.signal!.reason));
      setTimeout(() => done(new Response('music')), 60_000);
    });
  });
  const download = (url: string) => webPage!.call('download', [{ url, path: url, timeout: 20 }], () => {});
  void download('picture');
  const size = download('music');
  await vi.advanceTimersByTimeAsync(60_000);
  expect(await size).toBe('music'.length);
});
