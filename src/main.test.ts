import '#platform/headless';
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
