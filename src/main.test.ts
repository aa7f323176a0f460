/*
 * Checks how a failed start recovers, both in main.ts and in the inline script of index.html.
 * Neither needs a browser: main.ts meets stubbed globals, and `runPageScript` passes fakes to the
 * script as parameters. In both cases `fetch` first rejects and later resolves, fake timers carry
 * the waiting forward, and a mocked `reload` shows when the page would be loaded anew. The last
 * test checks which error events mark the caption.
 */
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
  // Importing the module calls `start`, so the stubs, timers and mocks above must be in place
  // first.
  await import('./main');
  // With attempts that fail at once, `WithRetries` pauses for 500 + 1500 ms, so ten seconds reach
  // well past its last attempt.
  await vi.advanceTimersByTimeAsync(10_000);
  expect(reload).not.toHaveBeenCalled();
  fetchPage.mockImplementation(async () => new Response('page'));
  await vi.advanceTimersByTimeAsync(5000);
  expect(reload).toHaveBeenCalledOnce();
});

/** Runs the script in the page's head. Returns a function that reports an error to it. */
function runPageScript({ document = {}, location = {}, performance = {}, fetch = () => {} }) {
  // The lazy match ends at the first closing tag, and only an opening tag without attributes fits.
  const [, script] = /<script>(.*?)<\/script>/s.exec(readFileSync('index.html', 'utf8'))!;
  const window = { addEventListener: vi.fn() };
  const page = { createElement: () => ({ noModule: true }), querySelector: () => ({}), ...document };
  const names = ['window', 'document', 'location', 'performance', 'fetch'];
  // The parameters shadow the globals of the same names, so the script sees the fakes.
  new Function(...names, script)(window, page, location, performance, fetch);
  return (error: { target?: Partial<HTMLScriptElement>; filename?: string }) =>
    window.addEventListener.mock.lastCall![1]({ target: window, ...error });
}

test.each([
  ['a page', 0],
  ['a reloaded page', 1],
])('%s whose program can’t be fetched is loaded anew once its web server answers', async (_, type) => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const reload = vi.fn();
  const fetchPage = vi.fn(() => Promise.reject(new TypeError('offline')) as Promise<Response>);
  const reportError = runPageScript({
    location: { reload },
    performance: { navigation: { type } },
    fetch: fetchPage,
  });
  reportError({ target: { type: '' } });
  await vi.advanceTimersByTimeAsync(5000);
  expect(fetchPage, 'for a script that an extension of the browser has added').not.toHaveBeenCalled();
  reportError({ target: { type: 'module' } });
  await vi.advanceTimersByTimeAsync(5000);
  expect(reload).not.toHaveBeenCalled();
  fetchPage.mockResolvedValue(new Response('page'));
  await vi.advanceTimersByTimeAsync(5000);
  expect(reload).toHaveBeenCalledOnce();
});

test('only an error in the game’s program counts as a failed start', () => {
  const caption = { className: '' };
  const baseURI = 'https://example.com/game/update/1/';
  const reportError = runPageScript({ document: { baseURI, querySelector: () => caption } });
  const captionAfterErrorIn = (filename: string) => {
    reportError({ filename });
    return caption.className;
  };
  // All three calls share one caption and nothing here clears its class, so the file that counts
  // must come last.
  expect(['', 'https://example.com/game/', `${baseURI}index.js`].map(captionAfterErrorIn)).toEqual(['', '', 'failure']);
});
