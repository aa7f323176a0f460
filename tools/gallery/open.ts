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
  ask: Ask;
  /** Calls a function in each of the pages; the first is that of `ask`. */
  asks: readonly Ask[];
  close(): Promise<void>;
}

/**
 * Opens the gallery in a browser. With several pages, entries can be shown side by side. `flags` are passed to the
 * browser.
 */
export async function openGallery(
  viewport = { width: 1334, height: 750 },
  { pages = 1, flags = [], hasLands = true }: { pages?: number; flags?: string[]; hasLands?: boolean } = {},
): Promise<GalleryHandle> {
  // The content is read while the browser starts.
  const serverPromise = serveGallery(0, hasLands);
  const browser = await launchBrowser(flags);
  const openPage = async (_: unknown, i: number) => {
    const page = await browser.newPage({ viewport });
    page.setDefaultTimeout(maxWaitMs);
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
    ask: asks[0],
    asks,
    async close() {
      await browser.close();
      (await serverPromise).close();
    },
  };
}
