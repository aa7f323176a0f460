import type { Page } from 'playwright-core';
import { maxWaitMs } from '../../test/timeouts.ts';
import { launchBrowser } from '../browser.ts';
import { serveGallery } from './server.ts';

/** Calls a function of the gallery in its page. */
export type Ask = (
  call: 'countObjects' | 'entryNames' | 'show' | 'findLeaks' | 'measureOpening',
  ...args: (string | number)[]
) => Promise<any>;

export interface GalleryHandle {
  page: Page;
  pages: readonly Page[];
  ask: Ask;
  /** Calls a function in each of the pages; the first is that of `ask`. */
  asks: readonly Ask[];
  close(): Promise<void>;
}

interface GalleryOptions {
  pages?: number;
  flags?: string[];
  hasLands?: boolean;
  /** Serves another gallery, such as that of an older commit. */
  server?: ReturnType<typeof serveGallery>;
  /** Runs in each page before the gallery. */
  initScript?: string;
}

/**
 * Opens the gallery in a browser. With several pages, entries can be shown side by side. `flags` are passed to the
 * browser.
 */
export async function openGallery(
  viewport = { width: 1334, height: 750 },
  { pages = 1, flags = [], hasLands = true, server, initScript }: GalleryOptions = {},
): Promise<GalleryHandle> {
  // The content is read while the browser starts.
  const serverPromise = server ?? serveGallery(0, hasLands);
  const browser = await launchBrowser(flags);
  const openPage = async (_: unknown, i: number) => {
    const page = await browser.newPage({ viewport });
    page.setDefaultTimeout(maxWaitMs);
    if (initScript) await page.addInitScript(initScript);
    page.on('pageerror', (error) => console.error(error.stack));
    page.on('console', (message) => message.type() === 'error' && console.error(message.text()));
    await page.goto((await serverPromise).address + (i ? 'beside' : ''));
    await page.waitForFunction('window.gallery', undefined, { timeout: 0 });
    return page;
  };
  const openedPages = await Promise.all(Array.from({ length: pages }, openPage));
  const asks = openedPages.map(
    (page): Ask =>
      (call, ...args) =>
        page.evaluate(`gallery.${call}(...${JSON.stringify(args)})`),
  );
  return {
    page: openedPages[0],
    pages: openedPages,
    ask: asks[0],
    asks,
    async close() {
      await browser.close();
      (await serverPromise).close();
    },
  };
}
