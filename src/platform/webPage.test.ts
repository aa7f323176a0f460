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
