import '#platform/headless';
import { readFileSync } from 'node:fs';
import { expect, onTestFinished, test, vi } from 'vitest';

test('a page that can’t start without a network is loaded anew once its web server answers', async () => {
  vi.useFakeTimers();
  const reload = vi.fn();
  const href = 'https://example.com/game/';
  vi.stubGlobal('location', { href, reload });
  vi.stubGlobal('document', {
    querySelector: () => ({ href: `${href}update/1/` }),
    createElement: () => ({}),
    addEventListener() {},
    body: { replaceChildren() {} },
  });
  // Only without a network is a page loaded anew more than once.
  vi.spyOn(performance, 'getEntriesByType').mockReturnValue([{ type: 'reload' } as never]);
  vi.spyOn(console, 'error').mockImplementation(() => {});
  onTestFinished(() => void vi.useRealTimers().unstubAllGlobals().restoreAllMocks());
  const fetchPage = vi.spyOn(globalThis, 'fetch').mockRejectedValue(new TypeError('offline'));
  await import('./main');
  await vi.advanceTimersByTimeAsync(10_000);
  expect(reload).not.toHaveBeenCalled();
  fetchPage.mockImplementation(async () => new Response('page'));
  await vi.advanceTimersByTimeAsync(5000);
  expect(reload).toHaveBeenCalledOnce();
});

test.each([
  ['a page', 0],
  ['a reloaded page', 1],
])('%s whose program can’t be fetched is loaded anew once its web server answers', async (_, type) => {
  vi.useFakeTimers();
  const reload = vi.fn();
  let onError = (_event: { target: Partial<HTMLScriptElement> }) => {};
  const window = { addEventListener: (_: string, call: typeof onError) => void (onError = call) };
  const document = { createElement: () => ({ noModule: true }), querySelector: () => ({}) };
  const fetchPage = vi.fn(() => Promise.reject(new TypeError('offline')) as Promise<Response>);
  onTestFinished(() => void vi.useRealTimers());
  const [, script] = /<script>(.*?)<\/script>/s.exec(readFileSync('index.html', 'utf8'))!;
  new Function('window', 'document', 'location', 'performance', 'fetch', script)(
    window,
    document,
    { reload },
    { navigation: { type } },
    fetchPage,
  );
  onError({ target: { tagName: 'SCRIPT', type: '' } });
  await vi.advanceTimersByTimeAsync(5000);
  expect(fetchPage, 'for a script that an extension of the browser has added').not.toHaveBeenCalled();
  onError({ target: { tagName: 'SCRIPT', type: 'module' } });
  await vi.advanceTimersByTimeAsync(5000);
  expect(reload).not.toHaveBeenCalled();
  fetchPage.mockResolvedValue(new Response('page'));
  await vi.advanceTimersByTimeAsync(5000);
  expect(reload).toHaveBeenCalledOnce();
});
